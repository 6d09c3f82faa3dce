/*
 * Shows the daily quests as a list under the box track of BoxTrackUI. All data comes from
 * QuestManager: DailyQuestUI turns its record into points, boxes and quest ids, and each row keeps
 * its own quest and looks it up again by id on refresh. Clicks either claim a reward through
 * QuestManager or close the window and open the page where the quest can be done. The last shown
 * points and progress are kept in the manager too, so the bars can grow from them when the window
 * is opened again.
 */
#include "screens/goals/DailyQuestUI.h"

#include "data/BattleCodes.h"
#include "data/GoalCodes.h"
#include "data/LegionCodes.h"
#include "data/TankCodes.h"
#include "game/garage/TankGroupManager.h"
#include "game/goals/QuestManager.h"
#include "game/goods/GoodKind.h"
#include "game/player/Fuel.h"
#include "game/player/GameStepManager.h"
#include "game/player/Labels.h"
#include "game/player/Rewards.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Find.h"
#include "screens/goals/ActiveDialogUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LookBonus.h"
#include "screens/kit/Reward.h"

namespace {

using Mission = MISSION_JUMP_TYPE;

// Opens the page where a quest of this kind can be done.
void jump(Mission mission) {
    using enum MISSION_JUMP_TYPE;
    // Several kinds of quest share a page. Kinds that are not listed open nothing; among them are
    // LOGIN and ONLINE_THIRTY_MINUTES, whose rows have no jump button.
    switch (mission) {
        case JOIN_CLAN:
            return lobby().enterMyLegionUI(PrevLegionStatus{num(MY_LEGION_MAIN_UI_TYPE::LEGION_SEARCH_MODE)});
        case MILITARY_RANK:
        case FINISH_WAR:
        case KILL_TANK:
        case Travel_meter:
        case WIN:
        case WIN_WAR:
        case Legion_Merit:
            return lobby().enterBattleUI(BATTLE_PLAY_MODE::FFA);
        case WITH_FRIEND_TEAM_MODE:
        case WITH_FRIEND_WIN:
        case WITH_FRIEND_TEAM:
            return lobby().enterBattleUI(BATTLE_PLAY_MODE::TEAM);
        case FINISH_QIANGDUO:
        case FINISH_GUANJUNJINBIAOSAI:
        case FINISH_JUNTUANLIANSAI:
        case WITH_FRIEND_FINISH_JUNTUANJUINBIAOSAI:
        case WITH_FRIEND_FINISH_JUNTUANLIANSAI:
            return lobby().enterBattleUI(BATTLE_PLAY_MODE::EVENT);
        case UPDATE_TANK:
        case PAY_MONEY:
            return lobby().enterUpgradeUI();
        case UPDATE_HIGHTECH:
            return lobby().enterTechnologyUI();
        case BUY_OIL:
            return fuel().fillEnergy();
        case BUY_TUZHUANG:
        case PAY_DIAMOND:
            return lobby().enterTankExteriroUI(TANK_EXTERIOR_TYPE::PATTERN);
        case BUY_TIEHUA:
            return lobby().enterTankExteriroUI(TANK_EXTERIOR_TYPE::DECAL);
        case BUY_COMPOSED_PATTERN:
            return lobby().enterTankExteriroUI(TANK_EXTERIOR_TYPE::COMPOSED_PATTERN);
        default:
            return;
    }
}

// Returns the text for a reward, or nothing if quests do not show it.
LTPieces rewardText(const XMO_Reward& reward) {
    const Good good(reward, Good::HOURS);
    using enum REWARD_TYPE;
    // clang-format off
    constexpr REWARD_TYPE leftOut[] = {
        EXP, MILITARY_GLORY, LAND_WAR_POINT, COMPOSED_PATTERN, TANK_ELEMENT, TANK_SKIN_PIECE, ITEM,
        PERSON_CUP, LEGION_CUP, DIAMOND_CUP, GLOBAL_CLASH_BOX_TYPE, MARKET_BOX};
    // clang-format on
    if (!isShownAsGift(good.type, leftOut)) return {};
    // Most kinds use the standard text. The cases here change its size, put the icon elsewhere or
    // replace the amount by a duration or a name.
    switch (good.type) {
        case TANK_PIECE:
            return good.text("NUMBER_MODE_SMALL");
        case TECH_PART:
            // The number is made without its icon, so that the icon can follow after a space.
            return joined(
                {good.text({"NUMBER_MODE_SMALL", "NUMBER_ICON_NONE"}), LT(" ", "T20"), good.icon()});
        case VIP_TIME:
            return joined({LT(Rewards::getVipText(reward.reward_num), "T24", "COLOR_WHITE"), good.icon()});
        case PATTERN:
        case DECAL: {
            const std::string bonus = bonusOf(good);
            // An empty result leaves the reward out of the line.
            if (bonus.empty()) return {};
            return LT(bonus + " " + Rewards::getVipText(reward.reward_num), "T24",
                      {"COLOR_WHITE", "FONT_EN"});
        }
        case TANK: {
            const std::string name = Labels::getTankNameByModelId(reward.reward_model);
            return name.empty() ? LTPieces() : LT(LTString(name), "T24", "COLOR_WHITE");
        }
        default:
            return good.text();
    }
}

}  // namespace

class DailyQuestListUI : public Scroll2DListUI {
public:
    // The quest's id becomes the `data_id` of the row, by which refresh and the click handlers
    // find the quest again.
    DailyQuestListUI(const Ref<XMO_Daily_Quest>& quest, uint32_t index)
        : Scroll2DListUI(quest->quest_id, index), _quest(quest) {
        Layout.build(*this);
        setName("daily_quest_list_" + std::to_string(index));
        _title->show(LTString(quest->title));
        // Types up to BUY_COMPOSED_PATTERN have a picture with their own number, and later ones
        // share Task_0. This depends on the order of the enum's values.
        find<UIImage2D>("sign")->setFileName(
            "quest/Task_" + std::to_string(mission() <= Mission::BUY_COMPOSED_PATTERN ? quest->type : 0));
        _jump->enableSound = false;
    }
    static const ScreenLayout Layout;

    Mission mission() const { return Mission{_quest->type}; }

    // Takes over the latest record of the quest. If the list no longer has it, the row goes on
    // with the one it holds.
    void refresh() override {
        if (const auto now = findBy(quests().quest()->quest_list, &XMO_Daily_Quest::quest_id, data_id))
            _quest = now;
        const bool timed = mission() == Mission::ONLINE_THIRTY_MINUTES, done = progress() >= _quest->target;
        const uint32_t unit = timed ? Minute : 1;
        // Time is counted in seconds but shown in minutes: with a target of 1800 and 754 seconds
        // online, the text is "12/30".
        _figures->show(LTNumber(progress() / unit) + "/" + LTNumber(_quest->target / unit));
        _reward->setVisible(done);
        _plate->setFileName(done ? "kit/Row_Ready" : "kit/Row");
        _jump->setVisible(!done && !timed && mission() != Mission::LOGIN);
        // Reads the visibility that was just set, so it has to come after the line above.
        _todo->setVisible(!done && !_jump->visible());
        setReward();
    }
    void update(double dt) override {
        Scroll2DListUI::update(dt);
        // The seen value belongs to the manager and not to the row, so a row that is made again
        // does not replay growth already shown.
        _growing.update(*_bar, quests().readQuest[data_id], progress(), [this](uint32_t reached) {
            // A target of 0 gives a full bar instead of a division by zero.
            return _quest->target ? double(reached) / _quest->target : 1;
        });
    }

private:
    static constexpr uint32_t Minute = 60;

    // The time online is counted in whole minutes, so that its bar does not grow all the time.
    uint32_t progress() const {
        if (mission() != Mission::ONLINE_THIRTY_MINUTES) return _quest->progress;
        const uint32_t seconds = quests().progressOf(*_quest);
        // 754 seconds become 720. The target is checked before rounding, as a target of 90 would
        // otherwise not be reached at 95 seconds, which round down to 60.
        return seconds >= _quest->target ? _quest->target : seconds - seconds % Minute;
    }
    void setReward() {
        LTPieces line;
        for (const auto& reward : _quest->reward_list) {
            // Compares addresses, which works because the loop variable refers to the element in
            // the list and is not a copy. The last reward gets no gap after it.
            const bool last = &reward == &_quest->reward_list.back();
            line = joined({line, rewardText(*reward), LT(last ? "" : "    ", "T20", "ALIGN_LEFT")});
        }
        _rewards->setText(line);
    }

    Ref<XMO_Daily_Quest> _quest;
    Ref<UIText> _title, _figures, _rewards;
    Ref<UIView> _reward, _jump, _todo;
    Ref<UIImage2D> _plate;
    Ref<UIMask2D> _bar;
    GrowingBar _growing;
};

const ScreenLayout DailyQuestListUI::Layout{LayoutName{"daily_quest_list"},
                                            {{"title", &DailyQuestListUI::_title},
                                             {"progress_text", &DailyQuestListUI::_figures},
                                             {"reward_text", &DailyQuestListUI::_rewards},
                                             {"reward", &DailyQuestListUI::_reward},
                                             {"jump", &DailyQuestListUI::_jump},
                                             {"todo", &DailyQuestListUI::_todo},
                                             {"plate", &DailyQuestListUI::_plate},
                                             {"progress/mask", &DailyQuestListUI::_bar}}};

// Takes in the bindings of the base class, so the points, the bar and the box clicks work in this
// layout too.
const ScreenLayout DailyQuestUI::Layout{BoxTrackUI::Layout,
                                        LayoutName{"daily_quest"},
                                        {{"tips_text", &DailyQuestUI::_tips},
                                         {"onRewardClicked", &DailyQuestUI::onRewardClicked},
                                         {"onJumpClicked", &DailyQuestUI::onJumpClicked}}};

DailyQuestUI::DailyQuestUI(PopUI& window) : BoxTrackUI(window, 0.7) {
    Layout.build(*this);
    // Sorts the quests before any row is made, since rows are created by their index in the list.
    quests().sortQuest();
}

// Returns a reference, so the case without a record needs an empty list that outlives the call.
const std::vector<Ref<XMO_Daily_Quest>>& DailyQuestUI::openQuests() {
    static const std::vector<Ref<XMO_Daily_Quest>> none;
    return quests().quest() ? quests().quest()->quest_list : none;
}

Ref<Scroll2DListUI> DailyQuestUI::creatListItem(uint32_t index) {
    return make<DailyQuestListUI>(openQuests().at(index), index);
}

void DailyQuestUI::refresh() {
    BoxTrackUI::refresh();
    // The ids must be in the order of openQuests(), because creatListItem uses the row's index to
    // pick the quest from that same list.
    std::vector<uint32_t> ids;
    for (const auto& quest : openQuests()) ids.push_back(quest->quest_id);
    showList(std::move(ids));
    // Either the list or the hint for an empty list is visible.
    scrollbar().setVisible(!openQuests().empty());
    _tips->setVisible(openQuests().empty());
}

int64_t DailyQuestUI::endTime() const { return quests().questEndTime(); }
uint32_t DailyQuestUI::points() const { return quests().quest() ? quests().quest()->cur_active_point : 0; }
// Returned by reference, so that GrowingBar can write the new value back to the manager.
uint32_t& DailyQuestUI::seenPoints() const { return quests().readActive; }

std::vector<BoxTrackUI::Box> DailyQuestUI::boxes() const {
    std::vector<Box> boxes;
    if (!quests().quest()) return boxes;
    // The order of `active_list` is kept, since pressBox uses the index of the button in it. State
    // 1 marks a box as taken.
    for (const auto& box : quests().quest()->active_list) boxes.push_back({box->target, box->state == 1});
    return boxes;
}

void DailyQuestUI::pressBox(size_t index) {
    const XMO_Daily_Quest_Info& day = *quests().quest();
    const auto& box = day.active_list.at(index);
    // With enough points the click claims the box; otherwise a dialog shows what it holds and
    // needs. Boxes already taken don't get here, as refresh disables their buttons.
    if (day.cur_active_point >= box->target) return quests().getActiveReward(box->active_id);
    openDialog<ActiveDialogUI>(box);
}

void DailyQuestUI::onRewardClicked(DailyQuestListUI& row) { quests().getQuestReward(row.data_id); }

void DailyQuestUI::onJumpClicked(DailyQuestListUI& row) {
    // This test comes before the window is closed, so that the player gets the hint with the quest
    // list still open.
    if (row.mission() == Mission::BUY_COMPOSED_PATTERN && !TankGroupManager::allowsComposedPatterns())
        return GameStepManager::showAvatar("CP_POPUP_LOCKEDTIPS");
    kill_quest();
    jump(row.mission());
}
