/*
 * Draws a legion's emblem with five stacked pictures, of which those without a key or a loaded
 * picture stay hidden. loadLegionIcon() turns the record into one key per layer and requests the
 * files; when they have arrived, setAll() sizes the view and passes each key to setFile(). The
 * keys, the scale and the army's id are kept in members, because setAll() needs them after the
 * request.
 */
#include "ui/widgets/native/UILegionIcon.h"

#include "content/ResourceController.h"
#include "data/Tables.h"
#include "data/rows/LegionRows.h"
#include "net/ServerLog.h"
#include "net/messages/SharedMessages.h"
#include "ui/core/UIViewFactory.h"
#include "ui/widgets/HallOfFame.h"

namespace {

const ViewType<UILegionIcon> legionicon2d{"legionicon2d"};

// The list is built on the first call and then shared.
const std::vector<UIViewResource>& frames() {
    static const auto list = pictures(
        "ui2d/hof/", {"Legion_30", "Legion_50", "Legion_80", "Hof_30", "Hof_50", "Hof_80", "Hof_150"});
    return list;
}

void report(const char* module, const std::string& what) {
    ServerLog::pushLog(ServerLog::TYPE_ERROR, module, what);
}

// Changes the caller's record and reports each replaced 0. A shape of 0 means an old flag, which
// needs only `army_icon`; otherwise the background and the pattern must be set.
void fillIn(XMO_Army_Icon& icon) {
    const auto need = [](uint32_t& id, uint32_t normal, const char* name) {
        if (id != 0) return;
        id = normal;
        report("checkRes", std::string(name) + " is 0!");
    };
    if (icon.shape == 0) return need(icon.army_icon, 1, "match_army_all");
    need(icon.background, 102, "match_army_background");
    need(icon.pattern, 103, "match_army_pattern");
}

}  // namespace

UILegionIcon::UILegionIcon() {
    setTouchable(false);
    constexpr const char* Names[]{"hof_background", "shape", "background", "pattern", "icon"};
    for (size_t i = 0; i < Count; ++i) {
        _layers[i] = make<UIImage2D>();
        _layers[i]->setName(Names[i]);
        _layers[i]->setLayoutBorder(CENTER_BORDER);
        _layers[i]->setVisible(false);
        _layers[i]->rectContribute = i != Hof;
        addChild(_layers[i]);
    }
}

void UILegionIcon::preloadResource() {
    for (const std::string& url : resourcesURL()) ResourceController::instance()->loadByteArray(url);
}

std::vector<std::string> UILegionIcon::resourcesURL() {
    std::vector<std::string> urls;
    for (const UIViewResource& frame : frames()) urls.push_back(frame.url);
    return urls;
}

// `type` must be 1 to 3, since it selects the folder. For type 1, size "50" and a resource_url of
// "star", the path ends in "ui/legionshape/star_50.png".
std::string UILegionIcon::getIconRes(uint32_t id, int32_t type, const std::string& size) {
    constexpr const char* Folders[]{"legionshape", "legionbackground", "legionpattern"};
    for (const auto& part : *table<DB_NEW_ARMY_ICON>()) {
        if (part->id == id && part->type == type)
            return ResourceController::RES_PATH + ("ui/" + std::string(Folders[type - 1])) + "/" +
                   part->resource_url + "_" + size + ".png";
    }
    return {};
}

void UILegionIcon::loadLegionIcon(XMO_Army_Icon* record, const std::string& size, uint32_t armyID,
                                  double scale) {
    // Everything that affects the emblem must be part of this text, for example "50 7 1.000000 0
    // 101 102 103" for army 7. A change that is left out would not be displayed.
    std::string asked = size + " " + std::to_string(armyID) + " " + std::to_string(scale);
    if (record) {
        for (const uint32_t part : {record->army_icon, record->shape, record->background, record->pattern})
            asked += " " + std::to_string(part);
    }
    // Does nothing if the emblem is the same, since pictures that don't exist must not be requested again.
    if (std::exchange(_shown, asked) == asked) return;

    XMO_Army_Icon normal;
    // The shape isn't 0, so the default emblem consists of parts and not of a flag. `record` then
    // points to a local variable and must not be kept after this call.
    if (!record) {
        normal.army_icon = 1;
        normal.shape = 101;
        normal.background = 102;
        normal.pattern = 103;
        record = &normal;
        report("loadLegionIcon", "match_army_all is 0! army_id:" + std::to_string(armyID));
    }
    fillIn(*record);
    // Comes before the keys change, since setAll() for the previous request would read the new
    // ones.
    stopLoading();
    _armyID = armyID;
    _scale = scale;
    _keys = {};
    // The frames are requested with each emblem, since the key for the Hof layer refers to one of
    // them.
    std::vector<UIViewResource> files = frames();
    // Without a path the key is still set, but no file is requested for it.
    const auto ask = [&](Layer layer, const std::string& key, const std::string& url) {
        _keys[layer] = key;
        if (!url.empty()) files.push_back({key, url});
    };
    if (record->shape) {
        // The layer's number is also the type for getIconRes(), so Shape, Background and Pattern
        // must stay 1, 2 and 3 in the enum. A key looks like "Legion_shape_101_50".
        const auto part = [&](Layer layer, const char* name, uint32_t id) {
            ask(layer, "Legion_" + (name + ("_" + std::to_string(id))) + "_" + size,
                getIconRes(id, layer, size));
        };
        part(Shape, "shape", record->shape);
        part(Background, "background", record->background);
        part(Pattern, "pattern", record->pattern);
    } else {
        const std::string flag = std::to_string(record->army_icon), path = ResourceController::RES_PATH;
        if (size == "150")
            ask(Icon, "Legion_Flag_Hof" + flag + "_150", path + "ui2d/hof/legionflag/" + flag + "_150.png");
        else
            ask(Icon, "Legion_Flag_" + flag + "_" + size,
                path + "ui/legionflag/" + flag + "_" + size + ".png");
    }
    // Size "50" gives "Hof_50" around a shape and "Legion_50" around a flag. For "150" the key
    // stays empty, so there is no frame.
    if (size != "150") _keys[Hof] = (record->shape ? "Hof_" : "Legion_") + size;
    loadResources(files, {this, &UILegionIcon::setAll});
}

void UILegionIcon::setAll() {
    // The flag or the shape determines the size of the whole view, not the frame. If its picture
    // is missing, the view keeps its size.
    if (const auto image = getResourceOwner(_keys[_keys[Icon].empty() ? Shape : Icon])) {
        setWidth(getAdaptX(image->units().width * _scale));
        setHeight(getAdaptY(image->units().height * _scale));
    }
    for (size_t i = 0; i < Count; ++i) setFile(*_layers[i], _keys[i]);
    // Must follow the loop, because setFile() shows the frame whenever its picture is loaded.
    if (!HallOfFame::current().isHOFArmy(_armyID)) _layers[Hof]->setVisible(false);
}

void UILegionIcon::setFile(UIImage2D& layer, const std::string& key) {
    const auto image = key.empty() ? std::nullopt : getResourceOwner(key);
    layer.setVisible(image.has_value());
    if (!image) return;
    // A picture 50 units wide with a scale of 1.5 becomes 75 units wide, which getAdaptX() then
    // converts.
    layer.setWidth(getAdaptX(image->units().width * _scale));
    layer.setHeight(getAdaptY(image->units().height * _scale));
    layer.setFileName(key);
    layer.setAlignPointPosition({0, 0});
}
