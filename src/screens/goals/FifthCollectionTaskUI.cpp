/*
 * Draws the event's task tab from the manager's quest record and the current stage. The
 * constructor requests the record, and refresh() keeps the page hidden until it exists, then fills
 * the title, the reward rows and one of two shops. Before and during the event that is the box
 * shop, afterwards the last offer. Both shops share one buy button, whose click is routed by the
 * stage. Claims and purchases go to the manager, and the views read the result back from its
 * records.
 */
#include "screens/goals/FifthCollectionTaskUI.h"

#include "game/goals/PickUpEventManager.h"
#include "game/player/PlayerProfile.h"
#include "lobby/DialogOpeners.h"
#include "net/SessionManager.h"
#include "net/messages/EventMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/goals/CollectionParts.h"
#include "screens/goals/FifthAnniversaryTabUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/ShowRows.h"
#include "screens/kit/Struck.h"
#include "screens/kit/TimeLeft.h"

using enum PICKUP_EVENT_STAGE;
using collection::stage;

namespace {

uint32_t collected() { return me().xAttributeInfo()->battle_collection; }
bool isTaken(const Ref<XMO_Pickup_Active_Quest_Info>& quest) {
    return quest->quest_stage != PICKUP_EVENT_QUEST_STAGE::NO_GET;
}
uint32_t boxesLeft() {
    const XMO_Pickup_Active_Quest& quests = *pickUpEvent().quest();
    // The numbers are unsigned, so the count is capped before subtracting. With box_max 5 and
    // box_count 7 this gives 5 - 5 = 0 instead of wrapping to a huge number.
    return quests.box_max - std::min(quests.box_count, quests.box_max);
}
bool sellsBox() { return stage() == START && boxesLeft() > 0; }
void countDown(UIText& label, const char* key, int64_t ms, bool ends) {
    // A period without an end hides its label, and the time in ms is then not used.
    label.setVisible(ends);
    if (ends) showTimeLeft(label, LTString(key), ms);
}
LTPieces diamonds(uint32_t price) { return LT(price, "number.diamond", {"ALIGN_CENTER"}); }

}  // namespace

// A row for one reward of the task list. It keeps a reference to the quest record instead of a
// copy, so refresh() sees a claim without the row being rebuilt. The title and the reward cells
// are set once in the constructor; the caption and the button follow the state.
class FifthTaskRewardListUI : public UIViewContainer2D {
public:
    explicit FifthTaskRewardListUI(Ref<XMO_Pickup_Active_Quest_Info> info) : quest(std::move(info)) {
        Layout.build(*this);
        setName("quest_" + std::to_string(quest->quest_id));
        _title->show(LTString("EVENT_PICKUP_TASK_TITLE"),
                     collection::values(collection::points(quest->quest_target)));
        for (const auto& reward : quest->reward_list)
            collection::addRewardCell(*this, reward->reward_type, reward->reward_model, reward->reward_num);
    }
    const Ref<XMO_Pickup_Active_Quest_Info> quest;  // the manager's record; claiming the reward changes it
    static const ScreenLayout Layout;

    void refresh() override {
        // A claimed reward is tested first, so it still reads as claimed after the event. An
        // unclaimed one changes its caption at END.
        _caption->show(LTString(isTaken(quest)   ? "EVENT_PICKUP_TASK_BTN_GOT"
                                : stage() == END ? "EVENT_PICKUP_TASK_BTN_NOT_GET"
                                                 : "EVENT_PICKUP_TASK_BTN_GET"));
        // With a target of 500 and 480 points collected, the caption still offers the reward but
        // the button is disabled.
        _get->setEnabled(collected() >= quest->quest_target && !isTaken(quest) && stage() != END);
    }

private:
    void onGetButtonClicked() { pickUpEvent().getPickUpEventReward(quest->quest_id); }

    Ref<UIText> _title, _caption;
    Ref<UIButton2D> _get;
};
const ScreenLayout FifthTaskRewardListUI::Layout{
    LayoutName{"fifth_reward_list"}.row("quest"),
    {{"title_text", &FifthTaskRewardListUI::_title},
     {"get_button", &FifthTaskRewardListUI::_get},
     {"get_button/text", &FifthTaskRewardListUI::_caption},
     {"onGetButtonClicked", &FifthTaskRewardListUI::onGetButtonClicked}}};

const ScreenLayout FifthCollectionTaskUI::Layout{
    LayoutName{"fifth_task"},
    {{"page", &FifthCollectionTaskUI::_page},
     {"list", &FifthCollectionTaskUI::_list},
     {"collected_text", &FifthCollectionTaskUI::_collected},
     {"time_text", &FifthCollectionTaskUI::_stageTime},
     {"box_shop", &FifthCollectionTaskUI::_boxShop},
     {"reset_text", &FifthCollectionTaskUI::_resetTime},
     {"last_offer", &FifthCollectionTaskUI::_lastOffer},
     {"offer_time_text", &FifthCollectionTaskUI::_offerTime},
     {"buy_button", &FifthCollectionTaskUI::_buy},
     {"onBuyButtonClicked", &FifthCollectionTaskUI::onBuyButtonClicked},
     {"onHelpButtonClicked", [] { openDialog<FifthTaskHelpUI>(); }}}};

FifthCollectionTaskUI::FifthCollectionTaskUI() {
    Layout.build(*this);
    // The waiting indicator is held just when there is nothing to show yet and a connection
    // exists. The callback of the request below releases it.
    if (!pickUpEvent().quest() && sessions().gamehallSession.isOnline()) _waiting.hold();
    pickUpEvent().getPickUpEventQuest({this, [this](const auto&) { _waiting.release(); }});
}

void FifthCollectionTaskUI::refresh() {
    _page->setVisible(pickUpEvent().quest() != nullptr);
    // The methods called below dereference the record without a check of their own, so they must
    // not run before it has arrived.
    if (!pickUpEvent().quest()) return;
    showTitle();
    showQuests();
    stage() == NEXT || stage() == START ? showBoxShop() : showLastOffer();
}

void FifthCollectionTaskUI::showTitle() {
    constexpr uint32_t PointsInABattle = 10;
    find("running")->setVisible(stage() != END);
    find("over")->setVisible(stage() == END);
    find<UIText>("name_text")->show(LTString("EVENT_PICKUP_TITLE"), collection::values(PointsInABattle));
    find<UIText>("tip_text")->show(LTString("EVENT_PICKUP_TASK_TIPS"), collection::values(PointsInABattle));
    _collected->show(LTString("EVENT_PICKUP_TASK_COLLECTED") + "#{num}",
                     collection::values(collection::points(collected())));
    // The countdown belongs to the stages before the end. At END its label is left as it is, and
    // the last offer has a countdown of its own.
    if (stage() != END)
        countDown(*_stageTime,
                  stage() == NEXT ? "EVENT_PICKUP_TASK_COMINGSOON" : "EVENT_PICKUP_TASK_TIMELEFT",
                  pickUpEvent().stageEndTime(), pickUpEvent().stageEnds());
}

void FifthCollectionTaskUI::showQuests() {
    const auto& quests = pickUpEvent().quest()->active_quest;
    // The exchange stores the new list and returns the old one. _offersRest is computed again when
    // the lists differ, so claims made within the same records don't change it. showLastOffer()
    // depends on this to keep the offer in view after the last reward is taken.
    if (std::exchange(_quests, quests) != quests) _offersRest = !std::ranges::all_of(quests, isTaken);
    showRows(*_list, quests, std::identity(), &FifthTaskRewardListUI::quest,
             [](const auto& quest) { return make<FifthTaskRewardListUI>(quest); });
}

void FifthCollectionTaskUI::showBoxShop() {
    const XMO_Pickup_Active_Quest& quests = *pickUpEvent().quest();
    const uint32_t left = boxesLeft();
    const LTValues contents = collection::values(collection::points(quests.box_collection));
    _boxShop->setVisible(true);
    _boxShop->find<UIText>("box_title")->show(LTString("EVENT_PICKUP_TASK_PACK_TITLE"), contents);
    _boxShop->find<UIText>("info_text")->show(LTString("EVENT_PICKUP_TASK_PACK_CONTAIN"), contents);
    // The stock is hidden before the start, when nothing can be bought yet.
    _boxShop->find("stock")->setVisible(stage() == START);
    _boxShop->find<UIText>("count_text")
        ->show(LTString("EVENT_PICKUP_TASK_PACK_CHEST") + std::to_string(left) + " / " +
               std::to_string(quests.box_max));
    if (stage() == START)
        countDown(*_resetTime, "EVENT_PICKUP_TASK_PACK_RESET", pickUpEvent().boxEndTime(),
                  pickUpEvent().boxesRenew());

    UIText& caption = *_buy->find<UIText>("text");
    // The order of the cases matters: a box that has not started or is sold out must not show a
    // price. With 5 of 5 boxes bought during START, the caption reports the shortage even if the
    // box is free.
    if (stage() == NEXT || left == 0)
        caption.show(
            LTString(stage() == NEXT ? "EVENT_PICKUP_TASK_BTN_NOSTARTYET" : "EVENT_BTN_INSUFFICIENT"));
    else if (quests.box_cost_diamond == 0)
        caption.show(LTString("FREE_NAME"));
    else
        caption.setText(diamonds(quests.box_cost_diamond));
    // Uses the same stage and stock as the caption above, so the button is enabled just when a
    // price or the free label is shown.
    _buy->setEnabled(sellsBox());
}

void FifthCollectionTaskUI::showLastOffer() {
    const XMO_Pickup_Active_Quest& quests = *pickUpEvent().quest();
    // The offer needs the END stage, a price other than 0, and rewards that were unclaimed when
    // the list was taken over. Otherwise the "all_over" part takes its place.
    const bool offered = stage() == END && quests.buy_price != 0 && _offersRest;
    _boxShop->setVisible(false);
    find("end_panel")->setVisible(true);
    find("all_over")->setVisible(!offered);
    _lastOffer->setVisible(offered);
    // showBoxShop() doesn't touch the button's visibility; this line hides it together with the
    // offer.
    _buy->setVisible(offered);
    if (!offered) return;
    countDown(*_offerTime, "EVENT_PICKUP_TASK_TIMELEFT", pickUpEvent().stageEndTime(),
              pickUpEvent().stageEnds());
    const auto fullPrice = _lastOffer->find<UIText>("original_price");
    fullPrice->setText(diamonds(quests.buy_original_price));
    strikeThrough(*fullPrice, *_lastOffer->find<UIImage2D>("line"));
    _buy->find<UIText>("text")->setText(diamonds(quests.buy_price));
    // Looks at the current claims, unlike _offersRest. Once the last reward is taken, the offer
    // stays visible but can't be bought again.
    _buy->setEnabled(!std::ranges::all_of(_quests, isTaken));
}

void FifthCollectionTaskUI::onBuyButtonClicked() {
    // The stage is read at the moment of the click, since the same button sells boxes during the
    // event and the remaining offer after it.
    stage() == END ? pickUpEvent().getPickUpEventBuy() : pickUpEvent().getPickUpEventBoxBuy();
}
