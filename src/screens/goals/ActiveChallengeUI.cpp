/*
 * Supplies BoxTrackUI with the data of the current challenge list and shows a row for each of its
 * quests. refresh() collects the quest ids and hands them to showList(); creatListItem() turns a
 * place in that list into a row, and the row looks its quest up again by id. The points, the bar
 * and the boxes come from the same challenges().quest() and are 0 or empty while there is none.
 * Pressing a reached box claims its reward, and pressing one not yet reached opens a dialog.
 */
#include "screens/goals/ActiveChallengeUI.h"

#include "data/BattleCodes.h"
#include "data/BattleInfo.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/matching/BattleActivityManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/QuestMessages.h"
#include "runtime/base/Find.h"
#include "screens/goals/ActiveDialogUI.h"
#include "screens/goals/GoalTexts.h"
#include "screens/kit/EventPicture.h"
#include "screens/kit/Kit.h"

class ActiveChallengeListUI : public Scroll2DListUI {
public:
    ActiveChallengeListUI(uint32_t quest_id, uint32_t index) : Scroll2DListUI(quest_id, index) {
        Layout.build(*this);
        setName("daily_quest_list_" + std::to_string(index));
    }
    static const ScreenLayout Layout;

    void refresh() override {
        const auto quest = findBy(challenges().quest()->quest_list, &XMO_Challenge_Quest::id, data_id);
        // The row keeps its earlier contents if a newer list no longer has this id.
        if (!quest) return;
        _title->show(LTString(quest->title));
        _description->show(LTString(quest->desc));
        _points->setText(joined({LT(aroundNumber("EVENT_LIST_POINT").first, "T20", "#cccccc"),
                                 LT(quest->score, "number.battle_point",
                                    {"COLOR_LIGHTKHAKI", "ALIGN_CENTER", "NUMBER_MODE_NORMAL"})}));
        const auto activity = BattleActivityManager::instance()->getBattleActivityInfo(quest->activity_id);
        // An activity that is not found counts as not running, so the button is disabled.
        const bool running = activity && activity->eventState() == BATTLE_ACTIVE_EVENT_TYPE::GOING;
        find<UIImage2D>("picture")->setFileName(eventPicture(activity.get()));
        _jump->setEnabled(running);
        _jumpText->show(LTString(running ? "CHALLENGE_GO" : "EVENT_NO_OPEN"));
    }

private:
    Ref<UIText> _title, _description, _points, _jumpText;
    Ref<UIButton2D> _jump;
};

const ScreenLayout ActiveChallengeListUI::Layout{LayoutName{"active_challenge_list"},
                                                 {{"title", &ActiveChallengeListUI::_title},
                                                  {"reward_text", &ActiveChallengeListUI::_description},
                                                  {"got_text", &ActiveChallengeListUI::_points},
                                                  {"jump", &ActiveChallengeListUI::_jump},
                                                  {"jump/text", &ActiveChallengeListUI::_jumpText}}};

const ScreenLayout ActiveChallengeUI::Layout{BoxTrackUI::Layout,
                                             LayoutName{"active_challenge"},
                                             {{"onJumpClicked", &ActiveChallengeUI::onJumpClicked}}};

ActiveChallengeUI::ActiveChallengeUI(PopUI& window) : BoxTrackUI(window, 1, 71) { Layout.build(*this); }

void ActiveChallengeUI::refresh() {
    BoxTrackUI::refresh();
    std::vector<uint32_t> ids;
    if (challenges().quest()) {
        for (const auto& quest : challenges().quest()->quest_list) ids.push_back(quest->id);
    }
    // Reads the size before the next line moves ids away. Without a quest list ids is empty, so
    // the picture shows.
    find("foot")->setVisible(ids.size() <= 3);  // shows the picture below the list if there is room
    showList(std::move(ids));
}

Ref<Scroll2DListUI> ActiveChallengeUI::creatListItem(uint32_t index) {
    return make<ActiveChallengeListUI>(idAt(index), index);
}

int64_t ActiveChallengeUI::endTime() const { return challenges().questEndTime(); }
uint32_t ActiveChallengeUI::points() const {
    return challenges().quest() ? challenges().quest()->total_score : 0;
}
// Returns a reference, so a write through it changes the manager's own newProcess.
uint32_t& ActiveChallengeUI::seenPoints() const { return challenges().newProcess; }
double ActiveChallengeUI::shareOfBar(uint32_t points) const {
    return challenges().quest() ? getProcessBarNum(*challenges().quest(), points) / 100.0 : 0;
}

std::vector<BoxTrackUI::Box> ActiveChallengeUI::boxes() const {
    std::vector<Box> boxes;
    if (!challenges().quest()) return boxes;
    // Keeps the order of box_list, because pressBox() uses its index to look in that list.
    for (const auto& box : challenges().quest()->box_list) boxes.push_back({box->target, box->has_gave == 1});
    return boxes;
}

// Adds a full share for each box reached and a partial one for the first box not reached. With
// targets 10, 30, 60 and 100 each share is 25: 20 points give 25 + 12 = 37, as 12.5 is cut to 12,
// and 100 points give 100. An empty list gives 0.
uint32_t ActiveChallengeUI::getProcessBarNum(const XMO_Challenge_Quest_List& list, uint32_t points) {
    uint32_t position = 0, previous = 0;
    for (const auto& box : list.box_list) {
        const double share = 100.0 / static_cast<double>(list.box_list.size());
        // The loop gets here only with previous <= points < target, so neither subtraction goes
        // below 0 and the divisor is not 0, even if two boxes share a target.
        if (points < box->target)
            return position + static_cast<uint32_t>(share * (points - previous) / (box->target - previous));
        position += static_cast<uint32_t>(share);
        previous = box->target;
    }
    return position;
}

void ActiveChallengeUI::pressBox(size_t index) {
    const XMO_Challenge_Quest_List& now = *challenges().quest();
    if (index >= now.box_list.size()) return;  // a newer list may have fewer boxes
    const auto& box = now.box_list[index];
    if (now.total_score >= box->target) return challenges().getActiveReward(box->id);
    openDialog<ActiveChallengeDialogUI>(box);
}

void ActiveChallengeUI::onJumpClicked(ActiveChallengeListUI& row) {
    const auto quest = findBy(challenges().quest()->quest_list, &XMO_Challenge_Quest::id, row.data_id);
    // Copies the activity id before kill_quest(), so nothing after that call needs the row or the
    // quest. If the quest is gone, the battle page opens without an activity.
    const auto activity = quest ? std::optional(quest->activity_id) : std::nullopt;
    kill_quest();
    lobby().enterBattleUI(BATTLE_PLAY_MODE::EVENT, activity);
}
