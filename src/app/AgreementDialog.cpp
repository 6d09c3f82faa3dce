/*
 * Shows the agreement as a plate with title, text and two buttons over a darkened picture. The
 * constructor registers show() as the language callback and starts awaitTexts(), which polls until
 * the texts are loaded and then sets the language. show() fills _scene with the background and
 * _page with the dialog, and puts them on the stage in that order, so the dialog is in front. A
 * click passes true or false to the answer function given to the constructor.
 */
#include "app/AgreementDialog.h"

#include "content/LT.h"
#include "content/StaticDataMapping.h"
#include "runtime/base/Error.h"
#include "runtime/display/Display.h"
#include "runtime/system/Runtime.h"
#include "runtime/text/Fonts.h"
#include "runtime/text/Text.h"
#include "shell/AssetFile.h"

namespace {

// Plate is centred on the page: (1024 - 484) / 2 = 270 and (640 - 388) / 2 = 126. If its size
// changes, its position must change too.
constexpr Box Scene{0, 0, 1480, 800}, Plate{270, 126, 484, 388};
constexpr double Width = 1024, Height = 640;  // size of the page, before it is scaled to fit the stage

Ref<Node> picture(const std::string& name, const Box& place) {
    const auto file = assetFiles().syncLoadFileFromAppFolder("assets/" + name);
    auto image = file ? Image::decode(*file) : std::nullopt;
    if (!image) throw Error("[AgreementDialog] missing or damaged picture: " + name);
    const auto node = make<ImageNode>(std::move(*image));
    node->x = place.x;
    node->y = place.y;
    node->setWidth(place.width);
    node->setHeight(place.height);
    return node;
}

// Returns a text as lines, in the font and size that the player's language has for this style.
std::vector<Ref<TextLine>> lines(const std::string& key, const char* style, const char* color, double width) {
    std::vector<TextPiece> content;
    for (const auto& piece : LT(LTString(key), style, color)) {
        if (const auto* run = std::get_if<TextRun>(&piece)) content.emplace_back(*run);
    }
    TextBlock block;
    block.setContent(std::move(content));
    return block.compose(width);
}

Ref<Node> caption(const std::string& key, const char* style, const char* color, const Box& place) {
    // Only the first line is used, so a text wider than the box loses the rest. at() throws if
    // there is no line at all.
    const Ref<TextLine> line = lines(key, style, color, place.width).at(0);
    line->x = place.x + (place.width - line->width()) / 2;
    line->y = place.y + place.height / 2 + line->fontSize * FontFamily::Middle;
    return line;
}

Ref<Node> button(const std::string& key, const std::string& look, const char* color, double x, Task onClick) {
    // Both buttons stand in one row: with offsets 24 and 248 and a width of 212, the gap between
    // them is 12 and the margin to the plate's edge is 24 on either side.
    const Box place{Plate.x + x, Plate.y + 310, 212, 56};
    constexpr double Lip = 4;
    const auto state = [&](const std::string& name, double sunk) {
        const auto group = make<NodeGroup>();
        group->add(picture("ui2d/dialog/Dialog_" + look + name + ".png", place));
        // The caption is centred on the face above the lip, which is 52 high, and moves down by 4
        // in the pressed state.
        group->add(caption(key, "T26", color, {place.x, place.y + sunk, place.width, place.height - Lip}));
        return group;
    };
    const auto button = make<SimpleButton>(state("_BackGround", 0), state("_Pressed", Lip));
    button->name = key;
    button->onClick = std::move(onClick);
    return button;
}

}  // namespace

AgreementDialog::AgreementDialog(Stage& stage, std::string text, Answer answer)
    : _stage(stage), _text(std::move(text)), _answer(std::move(answer)) {
    LTOption::init();
    LTOption::initLanguage();
    LTOption::setLanguage(Callback<>(this, &AgreementDialog::show));
    awaitTexts();
}

AgreementDialog::~AgreementDialog() {
    _scene->removeFromParent();
    _page->removeFromParent();
}

// Waits until the installed texts are loaded, then shows the dialog. It is in English if the player's
// language isn't installed, since other languages are downloaded only after the player has answered.
void AgreementDialog::awaitTexts() {
    // If the page is already on the stage, show() has run, and a second run would add everything
    // twice.
    if (_page->parent()) return;
    if (!StaticDataMapping::instance()->isComplete()) {
        rt().loop.after(50, Callback<>(this, &AgreementDialog::awaitTexts));
        return;
    }
    LTOption::setCurrentLanguageCode(LTOption::CODE_EN);
    LTOption::setLanguage();
}

void AgreementDialog::show() {
    _scene->add(picture("ui/ExhibitionUI/loading_background.atf", Scene));
    const auto shade = make<Shape>();
    shade->beginFill(0x0B0E10, 0.74);
    shade->rect(Scene.x, Scene.y, Scene.width, Scene.height);
    _scene->add(shade);
    _page->add(picture("ui2d/dialog/BackGround_Big.png", Plate));
    _page->add(caption("AGREEMENT_TITLE", "T35", "COLOR_GREEN", {Plate.x, Plate.y, Plate.width, 107}));

    // The first baseline is 126 + 114 + 22 = 262. The buttons begin at 436, so eight lines fit
    // (the eighth is at 416) and a ninth would run into them.
    double baseline = Plate.y + 114;
    for (const auto& line : lines(_text, "T18", "COLOR_LIGHTKHAKI", 432)) {
        baseline += 22;
        line->x = Plate.x + 26;
        line->y = baseline;
        _page->add(line);
    }
    _page->add(button("AGREEMENT_DECLINE", "NoButton", "COLOR_LIGHTKHAKI", 24,
                      [answer = _answer] { answer(false); }));
    _page->add(button("AGREEMENT_ACCEPT", "YesButton", "COLOR_BROWNGREEN", 248,
                      [answer = _answer] { answer(true); }));

    _stage.root->add(_scene);
    _stage.root->add(_page);
    _stage.onResize.add(this, &AgreementDialog::layOut);
    // Needed once here, since the handler above runs only when the size changes later.
    layOut();
}

// On a stage of 1920 x 1080 the page's scale is min(1.875, 1.6875) = 1.6875, so the page is 1728
// wide and stands at x = 96, y = 0.
void AgreementDialog::layOut() {
    const double width = _stage.width(), height = _stage.height();
    const double scale = std::min(width / Width, height / Height);
    _page->scaleX = _page->scaleY = scale;
    _page->x = (width - Width * scale) / 2;
    _page->y = (height - Height * scale) / 2;

    // If the window is too low for the whole picture, the top is cropped, so that the ground stays visible.
    const double cover = std::max({scale, width / Scene.width, height / Scene.height});
    // In the same example `cover` is 1.6875 too. The picture becomes 1350 high, so its y is -270.
    _scene->scaleX = _scene->scaleY = cover;
    _scene->x = (width - Scene.width * cover) / 2;
    _scene->y = height - Scene.height * cover;
}
