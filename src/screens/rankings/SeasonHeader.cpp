/*
 * Builds the strip above a season's ranking from one of four server messages. Each constructor
 * builds the layout first, then sets the badge, the tip and the prizes. The season and clash
 * messages are turned into brackets, each a range of places with one prize, and setSeasonNexts
 * draws a bracket into a numbered box. The league message uses no brackets: the prizes of its own
 * division are joined into one text. After construction, refresh rewrites the countdown, and
 * _ofClash decides which season's end it shows.
 */
#include "screens/rankings/SeasonHeader.h"

#include "data/RewardCodes.h"
#include "game/player/Rewards.h"
#include "game/rankings/TopListManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/RankingMessages.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "shell/Texts.h"

namespace {

using std::to_string;

// The number of "bonus_N" boxes that showBrackets can fill. Raising it needs further boxes in the
// layout, because they are found by name.
constexpr size_t Boxes = 5;

// A start of 0 means no range at all and gives a general label. An end of 0 leaves the range open:
// 101 and 0 give "101+", while 1 and 10 give "1-10".
std::string getSeasonRewardRanking(uint32_t start, uint32_t end) {
    if (start == 0) return LTString("MENU_LOL_REWARD_TITLE");
    return to_string(start) + (end == 0 ? "+" : "-" + to_string(end));
}

// Leaves out the part that is zero: 48 gives "2d", 5 gives "5h" and 30 gives "1d6h". Because 0 is
// divisible by 24, it gives "0d".
std::string daysAndHours(int64_t hours) {
    const std::string days = to_string(hours / 24) + "d", rest = to_string(hours % 24) + "h";
    return localizeTimeUnits(hours % 24 == 0 ? days : hours < 24 ? rest : days + rest);
}

// Returns null for a prize that is no cup, which tells setSeasonNexts to try its other looks.
const char* cupOf(REWARD_TYPE type) {
    if (type == REWARD_TYPE::PERSON_CUP) return "icon/PersonSeasonIcon_Small";
    if (type == REWARD_TYPE::LEGION_CUP) return "icon/LegionSeasonIcon_Small";
    return type == REWARD_TYPE::DIAMOND_CUP ? "icon/DiamondCup_Small" : nullptr;
}

// `number` is that of a league or a division, from 1 to 5. Any other number shows nothing.
void showNumbered(UIImage2D& image, const std::string& name, uint32_t number) {
    if (number >= 1 && number <= 5) image.setFileName("icon/" + name + to_string(number));
}

}  // namespace

// The build binds _icon, _tips and the other members by these names, so a constructor must run it
// before it touches them.
const ScreenLayout SeasonHeader::Layout{
    LayoutName{"leaderboard_rank"}.row("season"),
    {{"season_icon", &SeasonHeader::_icon},
     {"tips", &SeasonHeader::_tips},
     {"countdowntext", &SeasonHeader::_countdown},
     {"personal_introduce", &SeasonHeader::_introduce},
     {"onIntroduceButtonClicked", &SeasonHeader::onIntroduceButtonClicked}}};

// Shows the league's badge, the next cup if there is one, and the prizes of the current division.
// A main_group of 0 means no league: the numbered badge and the prize panel are then left out.
SeasonHeader::SeasonHeader(const XMO_Personal_Group_TopList& league) {
    constexpr double Slot = 92;
    Layout.build(*this);
    _introduce->setVisible(true);
    _tips->show(LTString(league.main_group == 1 ? "SEASON_PERSON_TIPS_TOP" : "SEASON_PERSON_TIPS"));
    const std::string& special = league.role_resource_conf;
    // The server may name a special badge. It has to be a bare file name within the icon folder; a
    // name with a slash or backslash is passed over, and the numbered badge is used instead.
    if (!special.empty() && special.find_first_of("/\\") == special.npos) {
        _icon->loadImage("SEASOM_ICON", "assets/ui2d/icon/" + special);
    } else if (league.main_group) {
        showNumbered(*_icon, "PersonSeasonIcon_", league.main_group);
        showNumbered(*find<UIImage2D>("season_icon_num"), "PersonSeasonIcon_Number_", league.secondary_group);
    }

    if (league.next_main_group) {
        const auto next = find("personal_next_cup");
        next->setVisible(true);
        showNumbered(*next->find<UIImage2D>("cup"), "PersonSeasonIcon_Small_", league.next_main_group);
        showNumbered(*next->find<UIImage2D>("cup_number"), "PersonSeasonIcon_Number_Small_",
                     league.next_secondary_group);
        next->find<UIText>("value_text")
            ->show("1-" + to_string(Configuration::serverSetting.season_next_cup_max));
    }

    if (league.main_group) {
        LTPieces rewards;
        // The list holds bonuses of other leagues and divisions too, so both numbers must match.
        // Several matches end up side by side in the same text.
        for (const auto& bonus : league.bonus_list) {
            if (bonus->main_group == league.main_group && bonus->secondary_group == league.secondary_group)
                rewards = joined({rewards, Good(bonus->reward_type, bonus->reward_sub_type,
                                                bonus->reward_number, Good::HOURS)
                                               .text("ALIGN_CENTER")});
        }
        const auto reward = find("personal_reward");
        reward->setVisible(true);
        reward->find<UIText>("value_text")->setText(rewards);
        // Without a next cup its panel isn't turned on, and the prize panel moves right by one
        // slot.
        if (!league.next_main_group) reward->setAlignPointX(reward->alignPointX() + Slot);
    }
}

SeasonHeader::SeasonHeader(const XMO_Personal_Season_TopList& season) {
    showSeason("icon/DiamondCup", "SEASON_PERSONAL_TIPS", season.bonus_list);
}

SeasonHeader::SeasonHeader(const XMO_Legion_Season_TopList& season) {
    showSeason("icon/LegionSeasonIcon", "TOURNAMENT_BONUS_DES", season.bonus_list);
}

// Bands of mode ForEachCup pay per cup, the others pay a base prize. For a base band of mode
// WithCups, the amount shown already includes what the player's cups add at `place`.
SeasonHeader::SeasonHeader(const XMO_LegionVsLegionList_Response& clash, uint32_t place) : _ofClash(true) {
    constexpr uint32_t WithCups = 1, ForEachCup = 2;
    constexpr size_t Slots = 2;
    Layout.build(*this);
    _introduce->setVisible(true);
    showNumbered(*_icon, "LegionVsLegion_Icon_", clash.legion_group_type);
    _tips->show(LTString("MENU_LEADERBOARD_L_VS_L_PRIZE_TIPS"), {{"number", {clash.group_list.size()}}});

    std::vector<SeasonBonusInfo> perCup, base;
    // The per-cup bands are collected in a pass of their own, since the next loop needs all of
    // them, wherever they stand in the list.
    for (const auto& band : clash.reward_list) {
        if (band->reward_mode == ForEachCup)
            perCup.push_back({band->start_index, band->end_index,
                              Good(band->reward_type, 0, band->reward_value, Good::HOURS)});
    }
    for (const auto& band : clash.reward_list) {
        if (band->reward_mode == ForEachCup) continue;
        SeasonBonusInfo& shown = base.emplace_back(SeasonBonusInfo{
            band->start_index, band->end_index, Good(band->reward_type, 0, band->reward_value, Good::HOURS)});
        for (const SeasonBonusInfo& cups : perCup) {
            // A start of 0 covers every place, and an end of 0 has no lower limit. A band from 1
            // to 5 is reached at place 3 but not at place 6.
            const bool reached = cups.start_index == 0 ||
                                 (place >= cups.start_index && (place <= cups.end_index || !cups.end_index));
            // Only prizes of the same type can be added up. With 4 cups, a base of 100 and 10 per
            // cup, the box shows 100 + 4 * 10 = 140.
            if (band->reward_mode == WithCups && cups.prize.type == shown.prize.type && reached)
                shown.prize.amount += clash.my_lvl_cup * cups.prize.amount;
        }
    }
    // With no per-cup prizes the row looks like that of any other season. Otherwise the space is
    // shared: two per-cup prizes in their own panel and two base prizes in boxes.
    if (perCup.empty()) {
        showBrackets(base);
        return;
    }
    find("lvsl_reward")->setVisible(true);
    for (size_t i = 0; i < std::min(perCup.size(), Slots); ++i) {
        find<UIText>("reward_text_" + to_string(i + 1))
            ->setText(joined({LT("x", "T20", {"COLOR_LIGHTKHAKI", "FONT_MIX"}),
                              perCup[i].prize.text({"NUMBER_MODE_SMALL", "ALIGN_CENTER"})}));
        find<UIText>("ranking_text_" + to_string(i + 1))
            ->show(getSeasonRewardRanking(perCup[i].start_index, perCup[i].end_index));
    }
    // The first base prize goes to "bonus_2" and the second to "bonus_1", as the boxes count from
    // the right. A single one stays in "bonus_2".
    for (size_t i = 0; i < std::min(base.size(), Slots); ++i)
        setSeasonNexts(base[i], *find("bonus_" + to_string(Slots - i)));
}

// Works for any bonus type with these five fields, which lets the personal and the legion season
// share it.
template <class Bonus>
void SeasonHeader::showSeason(const char* icon, const char* tips, const std::vector<Ref<Bonus>>& bonuses) {
    Layout.build(*this);
    _icon->setFileName(icon);
    _tips->show(LTString(tips));
    std::vector<SeasonBonusInfo> brackets;
    for (const auto& bonus : bonuses)
        brackets.push_back(
            {bonus->start_index, bonus->end_index,
             Good(bonus->reward_type, bonus->reward_sub_type, bonus->reward_number, Good::HOURS)});
    showBrackets(brackets);
}

// Shows the prizes of all brackets (ranges of places) from left to right. The boxes in the layout are
// numbered from the right.
void SeasonHeader::showBrackets(const std::vector<SeasonBonusInfo>& brackets) {
    // Brackets beyond the fifth are dropped. With three, the first goes to "bonus_3" and the last
    // to "bonus_1", so the row stays against the right end.
    const size_t shown = std::min(brackets.size(), Boxes);
    for (size_t i = 0; i < shown; ++i) setSeasonNexts(brackets[i], *find("bonus_" + to_string(shown - i)));
}

// Picks one of three looks by the prize's type: a cup, elite time, or a number with an icon. The
// box is made visible only at the end, so a prize with none of these looks leaves it untouched.
void SeasonHeader::setSeasonNexts(const SeasonBonusInfo& bracket, UIView& box) {
    const Good& prize = bracket.prize;
    const std::string places = getSeasonRewardRanking(bracket.start_index, bracket.end_index);
    const auto label = [&](const char* name) { return box.find<UIText>(name); };
    if (const char* cup = cupOf(prize.type)) {
        box.find<UIImage2D>("cup")->setFileName(cup);
        label("ranking_big_text")->show(places);
    } else if (prize.type == REWARD_TYPE::VIP_TIME) {
        box.find<UIImage2D>("elite")->setFileName("icon/Vip_Time");
        // Days and hours together, such as "1d6h" for 30, need the smaller font. 48 gives just
        // "2d" and keeps the large one.
        const bool isLong = prize.amount > 24 && prize.amount % 24 != 0;
        label("text")->setText(
            LT(daysAndHours(prize.amount), isLong ? "T22" : "T28", {"COLOR_LIGHTYELLOW", "ALIGN_CENTER"}));
        label("ranking_small_text")->showIn("COLOR_LIGHTYELLOW", places);
    } else if (!Rewards::getImageNumberTypeForRewardType(num(prize.type)).empty()) {
        // Integer division cuts off the rest: 25,500 becomes "25K". Exactly 10,000 is still
        // written in full.
        const bool thousands = prize.type == REWARD_TYPE::FUND && prize.amount > 10'000;
        label("text")->setText(LT(thousands ? to_string(prize.amount / 1000) + "K" : to_string(prize.amount),
                                  prize.numberStyle(),
                                  {"NUMBER_MODE_NORMAL", "NUMBER_ICON_NONE", "ALIGN_CENTER"}));
        label("icon")->setText(prize.icon("ALIGN_CENTER"));
        label("ranking_small_text")->show(places);
    } else {
        return;
    }
    box.find<UIImage2D>("stand")->setFileName(prize.stand());
    box.setVisible(true);
}

void SeasonHeader::refresh() {
    const TopListManager& lists = topLists();
    _countdown->setText(
        joined({LT(LTString("SEASON_REMAINDR_TITLE") + " ", "T20", "COLOR_LIGHTKHAKI"),
                LT(_ofClash ? lists.getLVLSeasonEndTimeFormat() : lists.getSeasonEndTimeFormat(), "T20",
                   {"COLOR_GREEN", "ALIGN_LEFT"})}));
}

void SeasonHeader::onIntroduceButtonClicked() {
    _ofClash ? enterLegionVsLegionIntroduceUI() : enterPersonalIntroduceUI();
}
