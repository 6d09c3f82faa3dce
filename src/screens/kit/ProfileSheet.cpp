/*
 * Fills the sheet with a player's profile. process() prepares the land-war part when the layout is
 * built. setNum() stores the record and hands it to one helper for each group of views, while
 * refresh() renews only the texts of the remaining time and does nothing before the first record.
 * For the user's own sheet, some values come from the managers instead of the record.
 */
#include "screens/kit/ProfileSheet.h"

#include "data/PlayerCodes.h"
#include "game/landwar/LandWarManager.h"
#include "game/offers/VipManager.h"
#include "game/player/Labels.h"
#include "game/rankings/CupManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "net/messages/PlayerMessages.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Needed.h"
#include "screens/kit/People.h"
#include "screens/kit/TankPhoto.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "ui/core/UIViewFactory.h"
#include "ui/widgets/native/UIHeadImage2D.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

const ViewType<ProfileSheet> profilesheet{"profilesheet"};

using Data = XMO_State_Data;
using std::to_string;

// Pairs the name of a child view with the field of the record that it shows. A new number needs
// only a row in a table below and a view of that name in the layout.
struct Figure {
    const char* view;
    uint32_t Data::* value;
};
// Each of these views must have the children "icon", "time" and "count_text", which setCups()
// uses.
constexpr Figure Cups[]{{"diamond_cup", &Data::diamond_cup},
                        {"person_cup", &Data::person_cup},
                        {"legion_cup", &Data::legion_cup},
                        {"tank_cup", &Data::tank_toplist_cup},
                        {"land_war_cup", &Data::land_toplist_cup}};
constexpr Figure Totals[]{{"achievement_text", &Data::achievement_point},
                          {"kills_text", &Data::total_killed},
                          {"deaths_text", &Data::total_dead},
                          {"oneshot_text", &Data::one_shot_killed},
                          {"assists_text", &Data::help_killed},
                          {"war_text", &Data::total_war_count}};
// The labels of these numbers have a number style, which adds an icon and the thousands separators.
constexpr Figure LandPoints[]{{"land_1_text", &Data::primary_land_win_point},
                              {"land_2_text", &Data::middle_land_win_point},
                              {"land_3_text", &Data::high_land_win_point}};

constexpr double Dimmed = 0.3;
constexpr uint32_t Leagues = 5, Divisions = 5;  // the numbers of leagues and divisions that have pictures

// Puts a view behind the text of a label, with a gap of 2 layout units. It reads the current width
// of the text, so the text must be set first.
void placeBehind(UIView& view, const UIText& label) {
    view.setAlignPointX(label.x() + label.getAdaptX(label.textWidth() + 2));
}

}  // namespace

// Rounds to a tenth of a percent in whole numbers. Doubling both sides adds half a unit before the
// division: 2 hits of 3 shots give (4000 + 3) / 6 = 667, so 66.7%. 64 bits are needed, since 32
// would overflow above about 2.1 million hits. Without shots, the result is 0.
std::string ProfileSheet::accuracy(uint32_t hits, uint32_t shots) {
    const uint64_t perMille = shots ? (uint64_t{hits} * 2000 + shots) / (uint64_t{shots} * 2) : 0;
    return LTNumber(double(perMille) / 10) + "%";
}

// Rounds to one decimal place: 1250 gives (1250 + 50) / 100 = 13 tenths, so "1.3", and 1234 gives
// "1.2". The sum is made in 64 bits, so the largest values don't wrap around.
std::string ProfileSheet::distance(uint32_t thousandths) {
    const uint64_t tenths = (uint64_t{thousandths} + 50) / 100;
    return LTNumber(to_string(tenths / 10) + "." + to_string(tenths % 10));
}

void ProfileSheet::process() {
    UIViewContainer2D::process();
    UIView& land = *needed(*this, "land");
    if (Configuration::isAndroidCN()) {
        needed(*this, "land_war_cup")->setVisible(false);
        land.setVisible(false);
        // The land-war part begins at land.y(), so the sheet now ends just above it.
        setHeight(land.y());
        // The parent is the list's content, which must be as high as this sheet.
        parent()->setHeight(height());
    } else if (const LandWarManager* war = LandWarManager::instance()) {
        // Without a LandWarManager, the title keeps the text of the layout.
        needed<UIText>(land, "land_title")
            ->show(LTString("TW_PERSON_INFO_SEASONCOUNT"),
                   {{"season",
                     {literal(shortened(war->seasonName(), 24)), "T22",
                      LTOptions{"#1be7e5", "ALIGN_LEFT", "FONT_MIX"}}}});
    }
}

void ProfileSheet::setNum(Ref<XMO_State_Data> record, Whose whose, int64_t since) {
    _whose = whose;
    // Must be stored before the helpers run, since showNameAndCountry() reads the player's id from
    // `_data`. `since` is the frameClock() time that belongs to the record; refresh() counts down
    // from it.
    _data = std::move(record);
    _since = since;
    const Data& data = *_data;
    showNameAndCountry(data.nickname, data.nationality);
    find<UIText>("lvl")->show(LTString("TOP_LVL") + to_string(data.level));
    // An empty signature is replaced by a hint, which differs between the user's own sheet and
    // those of others.
    showWrapped(*find<UIText>("signature"),
                !data.sign_info.empty()
                    ? data.sign_info
                    : LTString(whose == Own ? "AVATAR_EDIT_PERSON_TIPS" : "STATS_NO_SIGNTURE"));
    setRankText(data);
    setLegionName(data);
    // The user's own elite level comes from VipManager and not from the record.
    if (whose == Own)
        setVipIcon(vip().vip_level(), vip().leftTime() > 0);
    else
        setVipIcon(data.vip_level, data.vip_left_sec > 0);
    // For an unknown tank, the bay is not lit and the text of its power is left as it is.
    if (showTank(*find<UIImage2D>("tank_photo"), *find<UIText>("tank_photo_name_text"), data.tank_model,
                 data.role_id)) {
        lightBay(*this, data.tank_model);
        find<UIText>("tank_value_text")
            ->show(LTString("STATISTICS_TANK_POWER") + LTString("COLON") +
                   LTNumber(data.combat_effectiveness));
    }
    setPersonalInfo(data);
    setCups(data);
    setTotals(data);
}

void ProfileSheet::showNameAndCountry(const std::string& nickname, const std::string& nationality) {
    showPlayerName(*find<UIText>("name_text"), _data->role_id, nickname);
    find<UIHeadImage2D>("country_flag")->loadHeadIcon(nationality, _data->role_id);
}

// Empty also before the first call of setNum().
std::string ProfileSheet::signature() const { return _data ? _data->sign_info : ""; }

void ProfileSheet::setRankText(const Data& data) {
    UIText& name = *find<UIText>("rank_text");
    if (showRank(*find<UIImage2D>("rank_flag"), data.rank_level))
        name.show(LTString("RANK_" + to_string(data.rank_level)));
    // The button is optional. It is placed after the name of the rank is set, since its position
    // depends on the width of that text.
    if (const auto button = find("rankdetail_button")) {
        button->setVisible(true);
        placeBehind(*button, name);
    }
    find<UIText>("rank_num_icon")->show(data.exploit);
    find<UIText>("rank_num_text")->show(data.exploit);
}

// Shows either the legion's flag, name and button, or the hint for players without a legion. An id
// of 0 means no legion.
void ProfileSheet::setLegionName(const Data& data) {
    for (const char* part : {"legion_flag", "legion_text", "legiondetail_button"})
        find(part)->setVisible(data.army_id != 0);
    find("legion_tips_text")->setVisible(data.army_id == 0);
    if (data.army_id == 0) return;
    UIText& name = *find<UIText>("legion_text");
    showLegionName(name, data.army_id, data.army_name);
    // Needs the name that was set above, as cutting may have changed its width.
    placeBehind(*find("legiondetail_button"), name);
    showBadge(*find<UILegionIcon>("legion_flag"), data.new_army_icon, "30", data.army_id);
}

void ProfileSheet::setVipIcon(uint32_t level, bool active) {
    find<UIImage2D>("vip_icon")
        ->setFileName(active ? "vip/Vip_Icon_Small_Visibled" : "vip/Vip_Icon_Small_Disabled");
    UIImage2D& digits = *find<UIImage2D>("vip_lv");
    // There are digits only for level 1 up to the highest level. For others they are hidden, but
    // the text below still shows the number.
    digits.setVisible(level >= 1 && level <= vip().max_level());
    // When the elite time is over, the name has "w_" before the level: level 3 gives
    // "Vip_Icon_small_num_w_3".
    if (digits.visible())
        digits.setFileName(std::string("vip_level_num/Vip_Icon_small_num_") + (active ? "" : "w_") +
                           to_string(level));
    find<UIText>("vip_text")->show(LTString("ELITE_LEVEL_TITLE_NO_TIME"), {{"level", {level}}});
}

// Shows the player's league. For an unranked player, the layout's badge of the lowest league stays.
void ProfileSheet::setPersonalInfo(const Data& data) {
    UIImage2D &icon = *find<UIImage2D>("personal_icon/icon"),
              &numeral = *find<UIImage2D>("personal_icon/num");
    // Groups count from 1, and a 0 in either field means unranked. Leagues above the last picture
    // are treated in the same way, so no missing file is requested.
    if (data.main_group == 0 || data.main_group > Leagues || data.secondary_group == 0) return;
    icon.setAlpha(1);
    icon.setFileName("icon/PersonSeasonIcon_Small_" + to_string(data.main_group));
    numeral.setAlpha(1);
    // A division without a picture only loses its numeral; the league's icon and the text are
    // still shown.
    numeral.setVisible(data.secondary_group <= Divisions);
    if (numeral.visible())
        numeral.setFileName("icon/PersonSeasonIcon_Number_Small_" + to_string(data.secondary_group));
    find<UIText>("personal_text")
        ->show(LTString("ARMY_LEAGUE_" + to_string(data.main_group)) + " " +
               QXUtility::getNumberToRomanNumber(data.secondary_group).value_or(""));
    UIText& score = *find<UIText>("score_text");
    score.show(data.season_exploit);
    find("score_title")->setVisible(true);
    // The title stands behind the score, so it is placed after the number is set.
    placeBehind(*find("score_title"), score);
}

void ProfileSheet::setCups(const Data& data) {
    // If there is no current design of the land-war cup, the layout's picture stays.
    const std::string design =
        CupManager::getCupImageName(num(CUP_TYPE::LAND_WAR), 0, CupManager::SMALL_SIZE);
    if (!design.starts_with('_')) find<UIImage2D>("land_war_cup/icon")->setFileName("icon/" + design);
    bool holdsAny = false;
    for (const Figure& kind : Cups) {
        UIView& cup = *find(kind.view);
        const uint32_t count = data.*kind.value;
        // A cup that was never won stays in its place, but dimmed and without the time and count.
        cup.find("icon")->setAlpha(count ? 1 : Dimmed);
        cup.find("time")->setVisible(count != 0);
        if (count) cup.find<UIText>("count_text")->show("X" + to_string(count));
        // A cup that process() has hidden doesn't count: if a player holds only land-war cups and
        // these are hidden, "cups_left" is hidden too.
        holdsAny |= count && cup.visible();
    }
    find("cups_left")->setVisible(holdsAny);
}

void ProfileSheet::setTotals(const Data& data) {
    for (const Figure& total : Totals) find<UIText>(total.view)->show(LTNumber(data.*total.value));
    for (const Figure& land : LandPoints) find<UIText>(land.view)->show(data.*land.value);
    find<UIText>("destroyavg_text")->show(accuracy(data.score_count, data.fire_count));
    find<UIText>("miles_text")->show(distance(data.run_distance) + LTString("STATS_MILES_UNIT"));
}

// Can be called again and again, as it only replaces texts. The numbers of cups are those of the
// last setNum().
void ProfileSheet::refresh() {
    if (!_data) return;
    const Data& data = *_data;
    const auto show = [this](const char* label, int64_t ms) {
        find<UIText>(label)->show(Labels::getShowTimeString(ms));
    };
    if (data.tank_toplist_cup) show("tank_cup/time", tankSeason().seasonRewardEndTime());
    // The three labels share one text, so any of these cups is reason enough to fill them all.
    // setCups() hides the labels of the cups that are not held.
    if (data.has_person_cup || data.has_legion_cup || data.diamond_cup || data.tank_toplist_cup) {
        for (const char* time : {"diamond_cup/time", "person_cup/time", "legion_cup/time"})
            find<UIText>(time)->show(topLists().getSeasonEndTimeFormat());
    }
    // The user's own end time comes from CupManager. For others, the record holds the seconds left
    // when it arrived: with 60 seconds left and 10,000 ms passed since `_since`, 60,000 - 10,000 =
    // 50,000 ms remain.
    if (data.land_toplist_cup)
        show("land_war_cup/time",
             _whose == Own ? CupManager::instance()->landWarCupEndTime()
                           : int64_t{data.land_toplist_cup_left_sec} * 1000 + _since - frameClock());
}
