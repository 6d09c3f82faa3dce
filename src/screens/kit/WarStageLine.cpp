/*
 * Turns the land war's current stage into what screens display. The constructor takes the stage,
 * text key and remaining time from zone.shown(), while a table indexed by stage supplies names and
 * icons through the static functions.
 */
#include "screens/kit/WarStageLine.h"

#include "data/LegionCodes.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/Labels.h"
#include "net/messages/LandWarMessages.h"

namespace {

// `shortName` equals `name` unless a third value is given.
struct Words {
    const char *icon, *name, *shortName = name;
};
// The order must match the values of LAND_WAR_STAGE_TYPE, since the stage is the index.
constexpr Words Stages[]{{"DongJie", "LANDWAR_DESC_NOTOPENYET"},
                         {"PaiMai", "LANDWAR_DESC_AUCTION"},
                         {"JiSuan", "TW_BENTER_SIGN_COUNT_AUCTION", "TW_BENTER_SIGN_COUNT"},
                         {"TaoTaiSai", "LANDWAR_DESC_KNOCKOUT"},
                         {"JiSuan", "TW_BENTER_SIGN_COUNT_TB", "TW_BENTER_SIGN_COUNT"},
                         {"TiaoZhanSai", "LANDWAR_DESC_FINAL"},
                         {"JiSuan", "TW_BENTER_SIGN_COUNT_FS", "TW_BENTER_SIGN_COUNT"},
                         {"DongJie", "TW_HQ_SOON"}};

// A stage beyond the table, such as 8, gets the words of entry 0.
const Words& wordsOf(uint32_t stage) { return Stages[stage < std::size(Stages) ? stage : 0]; }

}  // namespace

WarStageLine::WarStageLine(const LandWarStageInfo& zone)
    : closed(zone.xmo->stage == LAND_WAR_STAGE_TYPE::FREEZE) {
    const LandWarStageInfo::Shown shown = zone.shown();
    stage = shown.stage;
    timeKey = shown.key;
    left = shown.left;
}

std::optional<WarStageLine> WarStageLine::now() {
    const LandWarStageInfo* zone = landWar().getNowStage();
    return zone ? std::optional(WarStageLine(*zone)) : std::nullopt;
}

const char* WarStageLine::nameOf(uint32_t stage) { return wordsOf(stage).name; }
const char* WarStageLine::shortNameOf(uint32_t stage) { return wordsOf(stage).shortName; }
std::string WarStageLine::iconOf(uint32_t stage) {
    return std::string("tank_championships/") + wordsOf(stage).icon;
}

const char* WarStageLine::closedKey() {
    // With a season end time the text is the same as for stage 0; otherwise it is the one for a
    // frozen map.
    return landWar().seasonEndTime() > 0 ? "LANDWAR_DESC_NOTOPENYET" : "TWMAP_SIGN_FROZEN";
}

std::string WarStageLine::time() const { return Labels::getShowTimeString(left); }
