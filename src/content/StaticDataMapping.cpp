#include "content/StaticDataMapping.h"

#include <sstream>

#include "content/FileCheck.h"
#include "data/Tables.h"
#include "net/ServerLog.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"

namespace {

// In the order of loading.
constexpr const char* StartTables =
    "army_icon decal_model language_list map_info pattern_model role_level_map role_rank_map tank_model "
    "tank_group upgrade_map upgrade_type achievements afk_rewards super_upgrade_map merchandise_info "
    "product_info package_content_info package_show_info_212 tech tech_upgrade report new_army_icon "
    "vip_level coupon_content_info coupon_info_map global_clash_zone nationality skill skill_upgrade "
    "composed_pattern_model tank_piece_model composed_pattern_data composed_pattern_texture_info "
    "composed_pattern_tank_particle_info composed_pattern_particle_info land_type land_info land_reward "
    "land_zone army_land_color army_land_color_content land_reward_content market_box_model "
    "market_box_model_show tank_element_model box_animation new_achievement new_achievement_type "
    "market_box_model_show_number card_game_activity legion_medal legion_medal_type "
    "land_season_toplist_cup tank_skin tank_skin_piece tank_widget item item_tank_upgrade";
constexpr const char* EditionTables = " lumbrake_first_name cn_pay_code nationality_trellan zone_trellan";

std::string fileOf(const std::string& table) { return "assets/db/" + table + ".db"; }

// A damaged table stays empty; the game starts without it.
bool fill(const std::string& name, const Bytes& file) {
    try {
        if (!fitsName(name, file)) throw Error("it holds something else");
        tables().addMapping(view(file));
        return true;
    } catch (const Error& error) {
        ServerLog::pushLog("WRONG", "StaticDataMapping", name + ": " + error.what(), "");
        return false;
    }
}

}  // namespace

void StaticDataMapping::loadAll() {
    std::stringstream names;
    names << StartTables;
    if (Configuration::PACKAGE_PLATFORM() != 0) names << EditionTables;
    for (std::string table; names >> table;) loadMapping(table);
}

void StaticDataMapping::loadMapping(const std::string& table, std::optional<Callback<>> filed) {
    const auto read = [=, this](uint32_t task, const std::string& name, const Bytes& file) {
        _pending.erase(task);
        if (!fill(name, file)) {
            if (assetFiles().syncDeleteDamagedFile(name)) loadMapping(table, filed);
        } else if (filed) {
            (*filed)();
        }
    };
    const auto failed = [this](uint32_t task, const std::string&) { _pending.erase(task); };
    _pending.insert(assetFiles().loadFile(fileOf(table), {{this, read}}, {{this, failed}}));
}

void StaticDataMapping::syncLoadMapping(const std::string& table) {
    const std::string name = fileOf(table);
    const auto file = assetFiles().syncLoadFile(name);
    if (file && !fill(name, *file) && assetFiles().syncDeleteDamagedFile(name)) syncLoadMapping(table);
}

void StaticDataMapping::removeAll() {
    tables().removeAll();
    _pending.clear();
}
