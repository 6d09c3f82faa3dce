/*
 * Shows one picture, cut into up to nine pieces so that it can be stretched without distorting its
 * corners. The picture is either loaded by this view from a path or address, or found by name
 * among the resources of this view and its parents. Both ways end in show(), which replaces the
 * pieces, updates the view's size and places the sprite again. Sizes passed to show() are layout
 * units before scaling, while width() and height() are scaled pixels.
 */
#include "ui/widgets/native/UIImage2D.h"

#include "content/ResourceController.h"
#include "runtime/base/Amount.h"
#include "shell/QXUtility.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIMask2D.h"

namespace {
const ViewType<UIImage2D> image2d{"image2d"};
}

// --- Picture ---

void UIImage2D::setFileName(const std::string& name) {
    // A repeated request is ignored for a path, or while files are still loading. Otherwise the
    // same name is drawn again, at the view's current size.
    if (name == _imagename && _loaderTable.contains(name) &&
        (isPicturePath(name) || !isLoadResourcesCompleted()))
        return;
    if (isPicturePath(name)) return loadImage(name, pictureUrl(name));
    stopLoading();
    _imagename = name;
    if (!name.empty() && !getResourceOwner(name))
        QXUtility::Assert(false, "[UIImage2D] neither this view nor a parent has loaded the picture " + name);
    // Undoes the adaptation and the scale that show() applies again, so the view keeps its size.
    // With 2 pixels per unit and a scale of 0.5, a width of 100 pixels gives 100 / 2 / 0.5 = 100
    // units.
    show({getAntiAdaptX(width()) / scaleX(), getAntiAdaptY(height()) / scaleY()});
}

// A side of 0 takes the picture's own size. The old pieces go first, so if there is no picture,
// the view is left without pieces and keeps its size.
void UIImage2D::show(glm::dvec2 size) {
    for (const auto& piece : _pieces) sprite()->remove(piece.get());
    _pieces.clear();
    const auto image = getResourceOwner(_imagename);
    if (!image || image->empty()) return;
    if (size.x == 0) size.x = image->units().width;
    if (size.y == 0) size.y = image->units().height;
    addPieces(*image, size);
    setWidth(getAdaptX(size.x * scaleX()));
    setHeight(getAdaptY(size.y * scaleY()));
    // This needs the new width and height, since a mirrored picture is shifted by them.
    placeGroups();
    for (const auto& child : children()) {
        if (auto* mask = dynamic_cast<UIMask2D*>(child.get())) mask->createMask();
    }
}

// The corners keep their size, the edges stretch only along their length, and the middle stretches both ways.
void UIImage2D::addPieces(const Image& image, glm::dvec2 size) {
    const Box all = image.units();
    // With an image 30 wide, slices of 10 and a target of 100, the columns start at 0, 10 and 20
    // in the image and at 0, 10 and 90 in the view. The middle is scaled by 80 / 10 = 8, the
    // corners by 1.
    const double fromX[]{0, _sliceL, all.width - _sliceR, all.width},
        fromY[]{0, _sliceT, all.height - _sliceB, all.height};
    const double toX[]{0, _sliceL, size.x - _sliceR, size.x}, toY[]{0, _sliceT, size.y - _sliceB, size.y};
    for (int i = 0; i < 9; ++i) {
        const int x = i % 3, y = i / 3;
        const Box source{fromX[x], fromY[y], fromX[x + 1] - fromX[x], fromY[y + 1] - fromY[y]};
        const double width = toX[x + 1] - toX[x], height = toY[y + 1] - toY[y];
        // Without slices only the middle piece remains. The test also prevents a division by zero
        // below, and drops the middle if the target is smaller than both slices together.
        if (source.empty() || width <= 0 || height <= 0) continue;
        const auto& piece = _pieces.emplace_back(make<ImageNode>(image));
        piece->source = source;
        piece->x = toX[x];
        piece->y = toY[y];
        piece->scaleX = width / source.width;
        piece->scaleY = height / source.height;
        piece->smooth = smoothing;
        sprite()->add(piece);
    }
}

void UIImage2D::setColor(std::string_view colour) {
    if (!colour.starts_with('#')) return;
    const auto rgb = Amount::hex(colour.substr(1));
    // Only the present pieces are coloured; show() makes new ones without this tint.
    for (const auto& piece : _pieces) piece->tint = rgb ? rgb->toU32() : 0;
}

// --- Loading ---

void UIImage2D::loadImage(const std::string& key, const std::string& url, bool isNet) {
    if (key == _imagename && _loaderTable.contains(key)) return;
    stopLoading();
    _imagename = key;
    const Callback<Loader&> arrived{this,
                                    [this, key](Loader& loader) { loadNetImageCompleted(key, loader); }};
    loadResources({{.key = key, .url = url, .callback = arrived, .isNet = isNet}},
                  {this, &UIImage2D::loadImageCompleted});
}

// Unlike setFileName() with a name, this uses the layout's size, so a side of 0 follows the loaded
// picture.
void UIImage2D::loadImageCompleted() { show(_xmlSize); }

// Replaces the placeholder by the remote picture.
void UIImage2D::loadNetImageCompleted(const std::string& key, Loader& loader) {
    if (key != _imagename) return;
    _loaderTable[key] = loader.shared_from_this();
    loadImageCompleted();
}

// --- Position and size ---

void UIImage2D::setXmlWidth(double width) {
    _xmlSize.x = width;
    // A width of 0 is only stored; it takes effect when the next picture is loaded.
    if (width) show({width, getAntiAdaptY(height()) / scaleY()});
}
void UIImage2D::setXmlHeight(double height) {
    _xmlSize.y = height;
    if (height) show({getAntiAdaptX(width()) / scaleX(), height});
}

void UIImage2D::setScaleX(double scale) {
    UIViewContainer2D::setScaleX(scale);
    // Only the sprite gets the negative sign. scaleX() stays as it was set, so the size
    // calculations don't depend on mirroring.
    sprite()->scaleX = _filpu ? -scale : scale;
}
void UIImage2D::setScaleY(double scale) {
    UIViewContainer2D::setScaleY(scale);
    sprite()->scaleY = _filpv ? -scale : scale;
}

void UIImage2D::setFilpu(bool mirrored) {
    change(_filpu, mirrored);
    setScaleX(scaleX());
    placeGroups();
}
void UIImage2D::setFilpv(bool mirrored) {
    change(_filpv, mirrored);
    setScaleY(scaleY());
    placeGroups();
}

void UIImage2D::placeGroups() {
    UIViewContainer2D::placeGroups();
    // A mirrored sprite extends to the left of its origin: one 100 wide covers -100 to 0, and the
    // shift moves it back to 0 to 100.
    if (_filpu) sprite()->x += getAntiAdaptX(width());
    if (_filpv) sprite()->y += getAntiAdaptY(height());
    sprite()->alpha = computedAlpha();
}

// --- Layout document ---

void UIImage2D::setFromXml(const XmlElement& element) {
    UIViewContainer2D::setFromXml(element);
    const auto text = [&](const char* name) { return std::string(element.attribute(name).value()); };
    const auto number = [&](const char* name) { return element.attribute(name).as_double(); };
    _sliceL = number("sliceL");
    _sliceR = number("sliceR");
    _sliceT = number("sliceT");
    _sliceB = number("sliceB");
    smoothing = text("smoothing") != "false";
    if (const std::string mode = text("mode"); !mode.empty()) info = mode;
    if (text("fullscreen") == "true") {  // the picture also covers the area of a notch
        const glm::dvec2 screen = uiWindow().screenResolution();
        initRect({0, 0, screen.x, screen.y});
    }
    // Read after the fullscreen case, so that it holds the enlarged size. It and the slices must
    // be set before the picture is requested below, since drawing uses them.
    _xmlSize = {width(), height()};
    setFilpu(text("filpu") == "true");
    setFilpv(text("filpv") == "true");
    sprite()->rotation = number("rotation");

    const std::string file = text("filename");
    if (file.find("http://") != file.npos || file.find("https://") != file.npos)
        loadImage(file, file, true);
    else if (text("isicon") == "true")
        loadImage(file, ResourceController::RES_PATH + ("ui2d/icon/" + file));
    else if (!file.empty())
        setFileName(file);
}
