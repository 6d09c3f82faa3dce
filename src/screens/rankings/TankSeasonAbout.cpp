/*
 * Composes the championship's description as a column of text blocks in a scrolling list.
 * initAbout appends them from top to bottom: title, schedule, rules, prizes by place, prizes by
 * flags, how flags are earned, and a warning. Most entries are a Block, which takes its look from
 * a row of the layout and then grows to fit its text. The prizes come from the season manager in
 * groups; each group becomes one line, with its range made by rangeText and its rewards by
 * getRewardText.
 */
#include "screens/rankings/TankSeasonAbout.h"

#include "data/BattleInfo.h"
#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "data/rows/TankRows.h"
#include "game/garage/GarageManager.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/player/Labels.h"
#include "game/rankings/TankSeasonManager.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Reward.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace {

using std::to_string;
using Prize = XMO_Tank_TopList_Reward;
using Prizes = std::vector<Ref<Prize>>;

// Equals the width that TankSeasonLBUI gives the list. Block::fit measures its decoration against
// it, so the two must change together.
constexpr double Width = 938;

// A text of the page with its decoration, for example a heading between two lines. The height depends on the
// text.
class Block : public UIViewContainer2D {
public:
    static const ScreenLayout Title, Lead, Heading, Band, Words, Banner, Prizes, Bullet, Note, Tier;

    // The private constructor builds the layout first, which binds _text. fit comes last, since it
    // measures the finished text.
    Block(const ScreenLayout& kind, const LTPieces& words) : Block(kind) {
        _text->setText(words);
        fit();
    }
    Block(const ScreenLayout& kind, const char* key, const LTValues& values = {}) : Block(kind) {
        _text->show(LTString(key), values);
        fit();
    }
    double textWidth() const { return _text->textWidth(); }

private:
    // Each kind is a row of the same layout and must contain a text named "text".
    static ScreenLayout of(const char* name) {
        return {LayoutName{"tank_championships_LB"}.row(name), {{"text", &Block::_text}}};
    }
    explicit Block(const ScreenLayout& kind) { kind.build(*this); }

    void fit() {
        // Repeats the text's top margin below it: a text 50 high that starts at y 10 needs 70. A
        // block never gets lower than its layout makes it.
        setHeight(std::max(height(), _text->textHeight() + 2 * _text->y()));
        if (const auto plate = find<UIImage2D>("background")) plate->setXmlHeight(height());
        // Shares out what the text leaves free, less a gap of 40. For a text 300 wide, each line
        // gets (938 - 300 - 40) / 2 = 299 and the right one starts at 639. A text that is too wide
        // still leaves lines of width 1.
        const double beside = std::max((Width - textWidth() - 40) / 2, 1.0);
        for (const char* name : {"left", "right"}) {
            if (const auto line = find<UIImage2D>(name)) {
                line->setXmlWidth(beside);
                line->setAlignPointX(name[0] == 'l' ? 0 : Width - beside);
            }
        }
    }

    Ref<UIText> _text;
};

const ScreenLayout Block::Title = of("title"), Block::Lead = of("lead"), Block::Heading = of("heading"),
                   Block::Band = of("band"), Block::Words = of("words"), Block::Banner = of("banner"),
                   Block::Prizes = of("prizes"), Block::Bullet = of("bullet"), Block::Note = of("note"),
                   Block::Tier = of("tier");

LTPieces plain(const LTInput& text, const char* style, const char* color = "COLOR_LIGHTKHAKI") {
    return LT(text, style, {color, "ALIGN_LEFT"});
}

// --- The schedule ---

std::string secToTime(uint64_t seconds) {
    return Labels::addZero(static_cast<int64_t>(seconds / 3600)) + ":" +
           Labels::addZero(static_cast<int64_t>(seconds % 3600 / 60));
}

// Returns the times of a day at which the activity starts, like "10:00,18:00". An interval of less than a
// minute counts as a whole day.
std::string startTimes(const BattleActivityInfo::Activity& activity) {
    constexpr uint64_t Day = 86'400;
    // An interval of 0 would keep the loop below from ever advancing. A whole day as the step
    // gives a single start.
    const uint64_t step = activity.interval < 60 ? Day : activity.interval;
    std::string times;
    // A start at 36,000 with a step of 28,800 gives 10:00 and 18:00; the next, 93,600, lies past
    // the day's end.
    for (uint64_t time = activity.day_begin_time; time < Day; time += step)
        times += (times.empty() ? "" : ",") + secToTime(time);
    return times;
}

LTPieces schedule(const BattleActivityInfo::Activity& activity) {
    const LTOptions look{"COLOR_LIGHTKHAKI", "ALIGN_LEFT"};
    // Dividing by 3600.0 keeps fractions of an hour: 5,400 seconds become 1.5.
    return LT(LTString("GCT2_TITLE_TIME_DURING") + LTString("GCT2_TITLE_TIME2") + "\n" +
                  LTString("GCT2_TITLE_TIME3"),
              "T30", look,
              {{"time1", {startTimes(activity), "", "COLOR_A5D300"}},
               {"time2", {activity.duration / 3600.0, "", "COLOR_A5D300"}}});
}

// Lays the allowed tank tiers out in one row. x is where the next one starts: after a text 100
// wide it moves on by 148.
Ref<UIView> tierLine() {
    const auto line = make<UIViewContainer2D>();
    line->setName("tiers");
    double x = 0;
    for (const uint32_t group : Configuration::serverSetting.tank_season_tank_tiers) {
        const auto tier = make<Block>(Block::Tier, plain(TankGroupManager::getTierText(group), "T30"));
        // The mark between two tiers belongs to the right-hand one, so the first tier hides it.
        tier->find("between")->setVisible(x > 0);
        tier->setAlignPointX(x);
        x += tier->textWidth() + 48;
        line->addChild(tier);
    }
    return line;
}

// --- Prizes ---

bool isByFlags(const Prize& prize) {
    return prize.reward_mode == TANK_SEASON_REWARD_MODE::FLAG ||
           prize.reward_mode == TANK_SEASON_REWARD_MODE::FLAG_SALE;
}

// Sorts a copy, so the manager's own order stays as it is. The prizes within each group are sorted
// first, because the groups are then ordered by their front prize. No group may be empty. Equal
// indexes keep the order they came in.
std::vector<Prizes> sortedGroups() {
    std::vector<Prizes> groups = tankSeason().rewards();
    for (Prizes& group : groups) std::ranges::stable_sort(group, {}, &Prize::reward_show_index);
    std::ranges::stable_sort(groups, {}, [](const Prizes& group) { return group.front()->rank_show_index; });
    return groups;
}

// Places read like "1-10", with any note in red. Flags read like "100~199", or ">=200" if the end
// is 0, followed by the flag icon.
LTPieces rangeText(const Prize& first) {
    const std::string start = to_string(first.start_index), end = to_string(first.end_index);
    const std::string note = first.ext_desc.empty() ? "" : LTString(first.ext_desc);
    if (!isByFlags(first))
        return joined({plain(start + "-" + end, "T28", "COLOR_WHITE"),
                       plain(note.empty() ? "" : "  " + note, "T28", "COLOR_RED")});
    return joined({plain((first.end_index ? start + "~" + end : ">=" + start) + " ", "T28", "COLOR_WHITE"),
                   LT(0, "number.tank_season", "NUMBER_ICON_ONLY"), plain(note, "T28", "COLOR_WHITE")});
}

// Shows only the first item of the prize, so reward_list must not be empty; getRewardText checks
// that beforehand.
LTPieces prizeText(const Prize& prize) {
    const XMO_Reward& item = *prize.reward_list.front();
    // Sales are handled before the item types, because their reward_num is a discount and not an
    // amount.
    if (prize.reward_mode == TANK_SEASON_REWARD_MODE::RANK_SALE ||
        prize.reward_mode == TANK_SEASON_REWARD_MODE::FLAG_SALE) {
        const std::string tank =
            item.reward_type == SALE_TYPE::TANK ? Labels::getTankNameByModelId(item.reward_model) : "";
        return plain(
            (tank.empty() ? "" : LTString(tank) + "  ") + GarageManager::getDiscountString(item.reward_num),
            "T24");
    }
    if (item.reward_type == REWARD_TYPE::TANK_SEASON_CUP)
        return LT(0, "number.tank_season_cup", "NUMBER_ICON_ONLY");
    if (item.reward_type == REWARD_TYPE::TANK_SKIN_PIECE) {
        const auto piece = TankSkinPieceManager::getSkinPieceDB(item.reward_model);
        // A piece that isn't in the database loses its name but still shows its number.
        return joined({plain(piece ? LTString(piece->name) + " " : "", "T22"),
                       LT(item.reward_num, "number.tank_skin_piece", "NUMBER_ICON_LAST")});
    }
    const Good reward(item, Good::MINUTES);
    // A reward without a number style has no icon text, so its name and amount are written out as
    // words.
    if (!reward.numberStyle().empty()) return reward.text("NUMBER_ICON_LAST");
    return plain(reward.name() + " " + reward.amountText(), "T24");
}

LTPieces getRewardText(const Prizes& group) {
    LTPieces line;
    for (const auto& prize : group) {
        // Prizes without items are skipped. The spaces go before every entry but the first.
        if (!prize->reward_list.empty())
            line = joined({line, plain(line.empty() ? "" : "        ", "T24"), prizeText(*prize)});
    }
    return joined({line, LT("", "T24", "ALIGN_RIGHT")});
}

}  // namespace

// Only appends, so the list has to be empty beforehand; TankSeasonLBUI checks this before it
// calls.
void initAbout(UIScrollBar2D& page) {
    constexpr double Section = 20;
    // `words` is either a text key or finished pieces, and its type selects the constructor of
    // Block.
    const auto add = [&](const ScreenLayout& kind, const auto& words, double gap = 4) {
        page.appendList(make<Block>(kind, words), gap);
    };
    // The groups are sorted once, when the lambda is created, and used by both calls. The first
    // prize of a group decides for the whole group.
    const auto addPrizes = [&, groups = sortedGroups()](bool byFlags) {
        for (const Prizes& group : groups) {
            if (isByFlags(*group.front()) != byFlags) continue;
            const auto line = make<Block>(Block::Prizes, getRewardText(group));
            line->find<UIText>("range")->setText(rangeText(*group.front()));
            page.appendList(line);
        }
    };

    const std::string& extra = tankSeason().top_list()->extra_title;
    add(Block::Title,
        joined({LT(LTString("GCT2_TITLE_EVENT_CHAMPION"), "T45", "COLOR_WHITE"),
                LT(extra.empty() ? "" : LTString(extra), "T45", {"COLOR_E2BB64", "ALIGN_CENTER"})}));
    page.appendList(make<Block>(Block::Lead, "GCT2_CONTENT_EVENT_YEAR",
                                LTValues{{"tank_season", {LTString("GCT2_TITLE"), "", "COLOR_fbcb09"}}}));

    add(Block::Heading, LT(LTString("GCT2_TITLE_SCHEDULE"), "T35", {"COLOR_WHITE", "ALIGN_CENTER"}), Section);
    add(Block::Band, "GCT2_TITLE_TIME1");
    // Without a championship slot the times are left out, and the band above them stays.
    if (const auto slot = TankSeasonManager::getTankSeasonBattleInfo())
        add(Block::Words, schedule(*slot->date));

    add(Block::Heading, "GCT2_TITLE_RULE", Section);
    add(Block::Band, "GCT2_CONTENT_RULE1");
    page.appendList(tierLine());
    add(Block::Band, "GCT2_CONTENT_RULE3");
    add(Block::Words, "GCT2_CONTENT_RULE4");

    add(Block::Banner, "GCT2_TITLE_SEASON_REWARD", Section);
    add(Block::Band, "GCT2_TITLE_LB_REWARD");
    addPrizes(false);
    // Finished pieces set their own font size, which differs among the notes of this page; a bare
    // key names none.
    add(Block::Note, plain(LTString("GCT2_TIPS_LB_REWARD"), "T28"));
    add(Block::Band, "GCT2_TITLE_FLAG_REWARD", Section);
    addPrizes(true);

    add(Block::Heading, "GCT2_TITLE_RULES_GETFLAG", Section);
    // The bullets appear in the order of these keys.
    for (const char* key : {"GCT2_CONTENT_FLAG_REWARD1", "GCT2_CONTENT_FLAG_REWARD2",
                            "GCT2_CONTENT_FLAG_REWARD3", "GCT2_CONTENT_FLAG_REWARD4"})
        add(Block::Bullet, key);
    add(Block::Note, plain(LTString("GCT2_CONTENT_FLAG_REWARD5"), "T24"));

    add(Block::Heading, "GCT2_TITLE_WARNING", Section);
    add(Block::Note, plain(LTString("GCT2_CONTENT_WARNING"), "T20"));
}
