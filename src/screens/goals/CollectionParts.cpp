/*
 * Supplies the event's stage, its number formats and its reward cells to the screens of the
 * collection event. A reward cell is made from the Cell layout, filled with an icon and a text,
 * and placed to the right of the cells that its row already has.
 */
#include "screens/goals/CollectionParts.h"

#include "game/goals/PickUpEventManager.h"
#include "game/player/Labels.h"
#include "game/player/Rewards.h"
#include "net/messages/EventMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LookBonus.h"
#include "screens/kit/Reward.h"

namespace collection {
namespace {

const ScreenLayout Cell{LayoutName{"fifth_reward_list_item"}, {}};

LTPieces lookText(const std::string& bonus, const Good& look) {
    return joined({LT(bonus + " ", "T18", {"COLOR_WHITE", "ALIGN_CENTER"}),
                   LT("(" + Labels::getComposedPatternUsefulLife(look.amount) + ")", "T18",
                      {"COLOR_LIGHTBLUE", "FONT_EN", "ALIGN_CENTER"})});
}

LTPieces textOf(const Good& reward) {
    // A bonus text marks the reward as a look, which is shown with its duration in brackets. An
    // empty one leads to the plain caption, or to the VIP text for VIP time.
    const std::string bonus = bonusOf(reward);
    if (!bonus.empty()) return lookText(bonus, reward);
    return LT(reward.type == REWARD_TYPE::VIP_TIME ? Rewards::getVipText(uint32_t(reward.amount))
                                                   : reward.caption(),
              "T22", {"COLOR_WHITE", "ALIGN_CENTER"});
}

}  // namespace

PICKUP_EVENT_STAGE stage() {
    // Without a stage record the event counts as closed, so callers need no null check.
    return pickUpEvent().stage() ? PICKUP_EVENT_STAGE(pickUpEvent().stage()->active_stage)
                                 : PICKUP_EVENT_STAGE::CLOSE;
}

LTValue points(uint32_t count) { return {count, "number.collection", LTOptions{"NUMBER_ICON_LAST"}}; }

// The icon is a value of its own, so a text can place it apart from the number. Its 0 is a filler,
// since the options ask for the icon only.
LTValues values(LTValue number) {
    return {{"num", std::move(number)},
            {"icon", {0, "number.collection", LTOptions{"NUMBER_ICON_ONLY", "NUMBER_MODE_SMALL"}}}};
}

void addRewardCell(UIView& row, uint32_t reward_type, uint32_t reward_model, uint32_t reward_num) {
    const auto cells = row.find<UIViewContainer2D>("cells");
    // The number of existing cells gives the place. After two cells, the new one is "cell_3" and
    // stands two widths from the left.
    const size_t place = cells->children().size();
    const auto cell = Cell.make("cell_" + std::to_string(place + 1));
    cell->rectContribute = false;
    const Good reward(reward_type, reward_model, reward_num, Good::MINUTES);
    // A reward without text leaves the cell unfilled, but the cell still takes up its place in the
    // row.
    if (const LTPieces text = textOf(reward); !text.empty()) {
        cell->find<RewardView>("reward_icon")->show(reward);
        cell->find<UIText>("name_text")->setText(text);
    }
    cells->addChild(cell);
    cell->setAlignPointX(cell->width() * double(place));
}

}  // namespace collection
