/*
 * Composes the pages of the land war's rules as flat lists of blocks, which mix fixed text keys
 * with numbers from the current stage record. rulesPage() picks one write function per page and
 * runs it on a fresh Writer. Each function first sets the Writer's values, then adds blocks from
 * top to bottom, and replaces the values wherever the following texts need others. A text takes
 * its values at the moment it is created, so the order of these assignments matters as much as the
 * order of the blocks.
 */
#include "screens/landwar/LandWarRules.h"

#include "data/LegionCodes.h"
#include "game/landwar/LandWarManager.h"
#include "net/messages/LandWarMessages.h"
#include "screens/kit/WarStageLine.h"
#include "screens/landwar/LandWarHelpers.h"
#include "shell/Texts.h"

namespace {

using enum RulesBlock::Kind;
using Stage = LAND_WAR_STAGE_TYPE;
using Record = XMO_Land_War_Stages;
using Keys = std::initializer_list<const char*>;

constexpr const char *Body = "#b2c0cd", *White = "#ffffff", *Marked = "#b7dc1d";

// Values are T24 like the sentences around them, so they differ in colour but not in size.
LTValue value(LTInput input, const char* color = Marked) {
    return {std::move(input), "T24", LTOptions{color, "ALIGN_LEFT"}};
}
LTValue word(const char* key) { return value(LTString(key)); }
LTValue term(const char* key) { return value(bracketed(key)); }
// The "0" merely satisfies the number style: with NUMBER_ICON_ONLY the icon appears without a
// digit.
LTValue icon(const char* numberStyle) {
    return {"0", numberStyle, LTOptions{"NUMBER_ICON_ONLY", "NUMBER_MODE_SMALL", "ALIGN_LEFT"}};
}

// Stages other than AUCTION and KNOCKOUT, such as FINAL, share the last picture.
const char* sceneOf(Stage stage) {
    return stage == Stage::AUCTION    ? "map/Fields"
           : stage == Stage::KNOCKOUT ? "matching/Suburbs"
                                      : "matching/LVsL_Map";
}

// Collects the blocks of one page. The overloads of section() differ in their pictures: none, a
// given icon and scene, or those belonging to a stage.
struct Writer {
    std::vector<RulesBlock> blocks;
    LTValues values;  // for the texts added next; placeholders without a value are left out

    LTPieces text(const char* key, const char* color = Body) const {
        // Passes a copy of the values, so a later change to them leaves the blocks already written
        // as they are.
        return LT(LTString(key), "T24", {color, "ALIGN_LEFT"}, std::vector{values});
    }
    void lead(LTPieces text) { blocks.push_back({Lead, "", std::move(text)}); }
    void bullet(LTPieces text) { blocks.push_back({Bullet, "", std::move(text)}); }
    void bullets(Keys keys) {
        for (const char* key : keys) bullet(text(key));
    }
    // The title is stored as a bare key, so the current values reach the bullets but not the
    // title.
    void section(const char* title, Keys keys = {}) {
        blocks.push_back({Section, title});
        bullets(keys);
    }
    void section(const std::string& icon, const char* scene, const char* title, Keys keys) {
        blocks.push_back({SceneSection, title, {}, icon, scene});
        bullets(keys);
    }
    void section(Stage stage, const char* title, Keys keys = {}) {
        section(WarStageLine::iconOf(num(stage)), sceneOf(stage), title, keys);
    }
    // Unlike a section's title, this one is built as text with the current values, so it may
    // contain placeholders. The block's title therefore stays empty.
    void subsection(const char* title, Keys keys) {
        blocks.push_back(
            {Subtitle, "", LT(LTString(title), "T26", {White, "ALIGN_LEFT"}, std::vector{values})});
        bullets(keys);
    }
    void step(Stage stage, const char* title, const char* key) {
        blocks.push_back({Step, title, text(key), WarStageLine::iconOf(num(stage)), sceneOf(stage)});
    }
};

// The introduction is built without the page's values, as none are set yet. The schedule below it
// grows with the record: one bullet for each season state, and one for each zone in both of the
// last two sections.
void writeCard(Writer& page, const Record& record) {
    page.blocks.push_back({Card, "LANDWAR_BATTLE_INFO_TYPE",
                           LT(LTString("LANDWAR_INTRODUCTION"), "T20", {White, "ALIGN_LEFT"})});
    page.section("TW_SCHEDULE_TITLE_1");
    page.values = {{"period", value(literal(localizeTimeUnits(record.season_duration)))}};
    page.bullet(joined({LT(literal(landWar().seasonName()), "T24", {Marked, "ALIGN_LEFT"}),
                        page.text("LANDWAR_DESC_SCHEDULE_SEASON")}));

    page.section("TW_SCHEDULE_TITLE_2");
    // The same key is written once per state with new values, so three states give three bullets.
    // The values must be set inside the loop, before the bullet is created.
    for (const auto& state : record.season_states) {
        page.values = {{"num", value(state->state_number)},
                       {"stagetime", value(literal(localizeTimeUnits(state->state_time)))}};
        page.bullets({"TW_SCHEDULE_STAGETIME"});
    }
    // The member pointer selects which time of a zone is printed, so one loop serves both the
    // knockout and the final. With two zones, each call adds two bullets.
    const auto schedule = [&](std::string XMO_Land_War_Stage::* time) {
        for (const auto& zone : record.stages) {
            page.values = {{"zone", value(zoneName(zone->zone_id))},
                           {"tbtime", value(literal(localizeTimeUnits(*zone.*time)))}};
            page.bullets({"TW_SCHEDULE_TBTIME"});
        }
    };
    page.section("TW_SCHEDULE_TITLE_3");
    schedule(&XMO_Land_War_Stage::knock_time);
    page.section("TW_SCHEDULE_TITLE_4", {"BENTER_ABSENT_TIPS"});
    schedule(&XMO_Land_War_Stage::final_time);
}

// One set of values serves all three steps. The roles and the button's name appear in brackets,
// which term() adds.
void writeProcess(Writer& page, const Record& record) {
    page.values = {{"member1", term("ARMY_FOUNDER")},
                   {"member2", term("ARMY_AUCTIONEER")},
                   {"auto", term("EW_LEGION_BTN_AUCTION")},
                   {"num", value(record.knock_leader_max)}};
    page.section("TW_DESC_SUBTITLE_FLOW");
    page.step(Stage::AUCTION, "TW_DESC_STEP1_TITLE", "TW_DESC_STEP1_CONTENT");
    page.step(Stage::KNOCKOUT, "TW_DESC_STEP3_TITLE", "TW_DESC_STEP3_TB");
    page.step(Stage::FINAL, "TW_DESC_STEP4_TITLE", "TW_DESC_STEP4_CONTENT");
}

void writeAuction(Writer& page, const Record& record) {
    // These values hold for the whole page, for the leads as well as both sections. The three
    // ranks are lists of tiers joined with commas.
    page.values = {{"LF", icon("number.military_glory")},      {"EF", icon("number.active_military_glory")},
                   {"name", term("LANDWAR_BATTLE_INFO_TYPE")}, {"num", value(record.land_auction_max)},
                   {"hq", word("LANDWAR_TITLE_HEADQUATERS")},  {"lock", word("LANDWAR_DESC_AS_LOCK1")},
                   {"limit", word("LANDWAR_DESC_AS_LOCK2")},   {"member1", word("ARMY_FOUNDER")},
                   {"member2", word("ARMY_AUCTIONEER")},       {"rank1", value(tierList(1, ","))},
                   {"rank2", value(tierList(2, ","))},         {"rank3", value(tierList(3, ","))}};
    page.lead(page.text("TW_DESC_LF", White));
    page.lead(page.text("TW_DESC_EF", White));
    // Three texts form a single paragraph, so that its last sentence can have the duller body
    // colour while the first two are white.
    page.lead(joined({page.text("LANDWAR_DESC_RULE_TT", White),
                      page.text("LANDWAR_DESC_RULE_TANKRESTRICTION1", White),
                      page.text("LANDWAR_DESC_RULE_TANKRESTRICTION2")}));
    page.section(Stage::AUCTION, "LANDWAR_DESC_AS_TITLE_A",
                 {"LANDWAR_DESC_AS_A_1", "LANDWAR_DESC_AS_A_2", "TW_DESC_3ZONEAUCTION", "TW_DESC_AUCTION_1"});
    page.section(Stage::AUCTION, "TW_DESC_AUTO_TITLE",
                 {"TW_DESC_AUTO_1", "TW_DESC_AUTO_2", "TW_DESC_AUTO_3"});
}

void writePlay(Writer& page, const Record& record) {
    page.values = {{"total", value(record.land_win_score)},
                   {"killnum", value(record.land_kill_score)},
                   {"deathnum", value(record.land_death_score, "#d5093e")},
                   {"score", icon("number.purple_battle_point")},
                   {"kill", icon("number.battle_score")},
                   {"gem", icon("number.picked_battle_point")}};
    page.blocks.push_back({PageTitle, "TW_DESC_TT_TITLE"});
    page.bullets({"TW_DESC_TT_RULE_1", "TW_DESC_TT_RULE_2"});
    page.section("TW_DESC_Kill_TITLE", {"TW_DESC_TT_RULE_3"});
    page.section("TW_DESC_GEM_TITLE", {"TW_DESC_GEM_1", "TW_DESC_GEM_2", "TW_DESC_GEM_3"});
    page.section("TW_DESC_COVER_TITLE", {"TW_DESC_COVER_1", "TW_DESC_COVER_2", "TW_DESC_COVER_3"});
    page.section("TW_DESC_SUPER_TITLE", {"TW_DESC_SUPER_1"});
}

// Sets the values three times, since the same placeholder changes its meaning on the way down the
// page: "mode" is 3V3V3 up to the knockout and 4V4 in the final.
void writeBattleStage(Writer& page, const Record& record) {
    page.values = {{"VP", icon("number.win_point")},
                   {"mode", term("TW_DESC_3V3V3")},
                   {"captain", term("TW_DESC_CAPTAIN")}};
    page.lead(page.text("TW_DESC_VP", White));

    page.values = {{"mode", term("TW_DESC_3V3V3")},
                   {"lock", word("LANDWAR_DESC_AS_LOCK1")},
                   {"limit", word("LANDWAR_DESC_AS_LOCK2")},
                   {"num", value(record.knock_leader_max)}};
    page.section(Stage::KNOCKOUT, "TW_DESC_STEP_TITLE");
    page.subsection("TW_PHASE_TB_TITLE_1", {"TW_DESC_BATTLEWAY"});
    page.subsection("TW_PHASE_TB_TITLE_3",
                    {"TW_PHASE_TB_3_DESC", "TW_PHASE_TB_4_DESC", "TW_DESC_SIGNUP_1", "LANDWAR_DESC_AS_SU_2"});
    page.subsection("TW_PHASE_TB_TITLE_4", {"TW_DESC_TB_1"});

    // Has to precede the final's texts. TW_DESC_BATTLEWAY is used for both stages, and with the
    // earlier values it would name the knockout's mode here too.
    page.values = {{"mode", term("TW_DESC_4V4")}};
    page.section(Stage::FINAL, "TW_DESC_STEP4_TITLE");
    page.subsection("TW_PHASE_TB_TITLE_1", {"TW_DESC_BATTLEWAY"});
    page.subsection("TW_PHASE_TB_TITLE_3", {"TW_PHASE_FS_1", "TW_PHASE_FS_2"});
    page.subsection("TW_PHASE_TB_TITLE_4", {"TW_DESC_FINAL_2", "TW_DESC_FINAL_3"});
}

void writeReward(Writer& page, const Record& record) {
    // The numbers come from the record: the limit for "num" and the points requested of a legion
    // and of a player. The icon for "VP" is the one the rankings use for points.
    page.values = {{"VP", icon("number.win_point")},
                   {"num", value(record.land_army_create_limit)},
                   {"vpnum1", value(record.total_land_army_win_point_request)},
                   {"vpnum2", value(record.total_land_role_win_point_request)}};
    // These sections belong to no stage, so they name their icon and scene themselves.
    page.section("icon/LandWarCup_1", "matching/Camp", "TW_DESC_REWARDS",
                 {"TW_DESC_REWARDS_1", "TW_DESC_REWARDS_2", "TW_DESC_REWARDS_3", "TW_DESC_REWARDS_4"});
    page.section("reward/Military_Glory", "matching/Hall", "TW_DESC_MEDAL",
                 {"TW_DESC_MEDAL_1", "TW_DESC_MEDAL_2", "TW_DESC_MEDAL_3"});
    page.section("TW_DESC_QUIT", {"TW_DESC_QUIT_1"});
    page.section("TW_DESC_PENALTY", {"TW_DESC_PENALTY_1"});
}

}  // namespace

std::vector<RulesBlock> rulesPage(LAND_WAR_INFO_TYPE page) {
    // The order must match LAND_WAR_INFO_TYPE, which counts from 1: page 1 runs writeCard and page
    // 6 writeReward. at() throws for other values, including 0, where the subtraction wraps
    // around.
    constexpr std::array Pages{writeCard, writeProcess,     writeAuction,
                               writePlay, writeBattleStage, writeReward};
    const Ref<Record>& record = landWar().stage();
    Writer writer;
    // Before the server has sent a stage, a default record stands in, so the write functions
    // needn't check for null. The temporary lives until the call has finished.
    Pages.at(num(page) - 1)(writer, *(record ? record : make<Record>()));
    // The blocks are a member of a local object, which a plain return would copy; the move avoids
    // that.
    return std::move(writer.blocks);
}
