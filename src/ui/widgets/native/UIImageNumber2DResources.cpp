/*
 * Builds a list of icon files from the game's tables, loads them and hands the pictures to
 * UIImageNumber2D. The constructor first registers the name prefixes of technology parts and tank
 * pieces, then starts loading; when that is done, onloadResourcesCompleted() puts the pictures
 * into the shared imageDict(). resourcesURL() computes the list anew, so it follows the tables as
 * they are at the time of the call.
 */
#include "ui/widgets/native/UIImageNumber2DResources.h"

#include "content/UIImageNumber2D.h"
#include "data/GameQueries.h"
#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/TankRows.h"
#include "shell/Single.h"

namespace {

struct Present : OnDemand<Present> {
    Ref<UIImageNumber2DResources> icons;
};

// For example, the prefix "TECH_PART_7_" and the file "technology/TECH_PART_7" give the key
// "TECH_PART_7_Big_Icon" for "assets/ui2d/icon/technology/TECH_PART_7_ICON_BIG.png". The middle
// size has no size word in either.
void addSizes(std::vector<UIViewResource>& list, const std::string& prefix, const std::string& file) {
    for (const auto& [size, ending] : {std::pair("Big_", "_BIG"), {"", ""}, {"Small_", "_SMALL"}})
        list.push_back({prefix + size + "Icon", "assets/ui2d/icon/" + file + "_ICON" + ending + ".png"});
}

// Used for the files and for the prefixes, so both cover the same parts.
std::vector<uint32_t> techParts() {
    std::vector<uint32_t> ids;
    for (const auto& row : *table<DB_TECH>()) {
        if (GameQueries::current().onSale(row->sale_in)) ids.push_back(row->id);
    }
    return ids;
}

// Returns the icons of collections, tank pieces, technology parts and items.
std::vector<UIViewResource> icons() {
    std::vector<UIViewResource> list;
    addSizes(list, "Collection_", "COLLECTION");
    for (const auto& row : *table<DB_TANK_PIECE_MODEL>()) {
        const std::string name = "TANK_PIECE_" + std::to_string(row->model_id);
        addSizes(list, name + "_", "tank_piece/" + name);
    }
    for (const uint32_t id : techParts()) {
        const std::string name = "TECH_PART_" + std::to_string(id);
        addSizes(list, name + "_", "technology/" + name);
    }
    for (const auto& row : *table<DB_ITEM>()) {
        // The file name itself is the key of an item's icon.
        for (const std::string& file : {row->icon, row->normal_icon, row->small_icon}) {
            if (!file.empty()) list.push_back({file, "assets/ui2d/icon/" + file});
        }
    }
    return list;
}

}  // namespace

void UIImageNumber2DResources::createInstance() {
    // The old instance must be disposed while it is still reachable; on the first call there is
    // none.
    if (instance()) instance()->dispose();
    setInstance(make<UIImageNumber2DResources>());
}
UIImageNumber2DResources* UIImageNumber2DResources::instance() { return Present::instance()->icons.get(); }
void UIImageNumber2DResources::setInstance(Ref<UIImageNumber2DResources> instance) {
    Present::instance()->icons = std::move(instance);
}

std::vector<std::string> UIImageNumber2DResources::resourcesURL() {
    std::vector<std::string> urls;
    for (const auto& icon : icons()) urls.push_back(icon.url);
    return urls;
}

UIImageNumber2DResources::UIImageNumber2DResources() {
    auto& types = UIImageNumber2D::typeToPath();
    // The values must equal the prefixes that icons() passes to addSizes(), or the keys won't
    // match.
    for (const uint32_t id : techParts())
        types["tech_part_" + std::to_string(id)] = "TECH_PART_" + std::to_string(id) + "_";
    for (const auto& row : *table<DB_TANK_PIECE_MODEL>())
        types["tank_piece_" + std::to_string(row->model_id)] =
            "TANK_PIECE_" + std::to_string(row->model_id) + "_";
    loadResources(icons());
}

void UIImageNumber2DResources::onloadResourcesCompleted() {
    for (const auto& [name, loader] : _loaderTable)
        UIImageNumber2D::imageDict()[name] = getBitmapDataResource(name);
}
