/*
 * Shows a pending sign-in gift and claims it on closing. The constructor takes the first activity
 * in the manager's list, onBuilt() turns its rewards into a centred or scrollable row, and the
 * button claims it by its id. The window closes when the claim calls back. Without a pending
 * activity it closes as soon as it is built.
 */
#include "screens/goals/LoginBounsUI.h"

#include "data/rows/StoreRows.h"
#include "game/goals/LoginBounsManager.h"
#include "game/goods/GoodKind.h"
#include "game/store/MarketManager.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LookBonus.h"
#include "screens/kit/Reward.h"

namespace {

const ScreenLayout Item{LayoutName{"login_bouns"}.row("item"), {}},
    ItemOfFour{LayoutName{"login_bouns"}.row("item_of_4"), {}};

using enum REWARD_TYPE;

// clang-format off
constexpr REWARD_TYPE LeftOut[] = {
    SCORE, FUEL, EXP, VIP_EXP, ACTIVE_POINT, MILITARY_GLORY, ACTIVE_MILITARY_GLORY, LAND_WAR_POINT, TANK,
    COMPOSED_PATTERN, TANK_SKIN_PIECE, ITEM, PERSON_CUP, LEGION_CUP, DIAMOND_CUP, GLOBAL_CLASH_BOX_TYPE};
// clang-format on

std::string captionOf(const Good& reward) {
    // Appends the amount to a name, as in "name ×5".
    const auto times = [&](const std::string& name) { return name + " ×" + LTNumber(reward.amount); };
    switch (reward.type) {
        case DIAMOND:
            return times(LTString("LANDWAR_LEGION_TERRITORY_D"));
        case FUND:
            return times(LTString("LANDWAR_LEGION_TERRITORY_F"));
        case MARKET_BOX: {
            const auto box = market().getMarketBoxModel(reward.model);
            // The model can be missing for a box, and then the reward's own name is used instead
            // of one made from the box type.
            return times(box ? LTString("MARKET_CHEST_" + std::to_string(box->box_type)) : reward.name());
        }
        case PATTERN:
        case DECAL:
            return bonusOrName(reward) + "(" + reward.amountText() + ")";
        default:
            // Rewards that aren't counted get their own caption, since an amount behind the name
            // would not fit them.
            return reward.isCounted() ? times(reward.name()) : reward.caption();
    }
}

void setItem(UIView& item, const XMO_Reward& gift) {
    const Good reward(gift.reward_type, gift.reward_model, gift.reward_num, Good::MINUTES);
    const bool shown = isShownAsGift(reward.type, LeftOut);
    // A reward that isn't shown hides its contents, but onBuilt() still adds the item and reserves
    // its place in the row.
    item.find("prize")->setVisible(shown);
    if (!shown) return;
    item.find<RewardView>("icon")->show(reward);
    item.find<UIText>("text")->show(captionOf(reward));
}

}  // namespace

const ScreenLayout LoginBounsUI::Layout{LayoutName{"login_bouns"},
                                        {{"title", &LoginBounsUI::_title},
                                         {"tips", &LoginBounsUI::_tips},
                                         {"gifts", &LoginBounsUI::_gifts},
                                         {"onRewardButtonClicked", &LoginBounsUI::onRewardButtonClicked}}};

LoginBounsUI::LoginBounsUI()
    : PopUI(static_cast<Answer>(&LoginBounsUI::onRewardButtonClicked),
            static_cast<Answer>(&LoginBounsUI::onRewardButtonClicked)) {
    const auto& pending = LoginBounsManager::instance()->activitys();
    if (!pending.empty()) _activity = pending.front();
    Layout.load(*this);
}

void LoginBounsUI::onBuilt() {
    // Everything below reads _activity, so a window without one has to leave here.
    if (!_activity) return closeUI();
    _title->show(LTString(_activity->activity_title));
    _tips->show(LTString(_activity->activity_desc));

    // Up to three gifts fit on the panel if they move closer together. Four gifts are made narrower, and five
    // or more can be scrolled.
    const auto count = static_cast<double>(_activity->reward_list.size());
    const bool four = count == 4;
    const double Room = 653, Width = four ? 157 : 192;
    // Shares the free room between the gaps, within 8 to 90. Three gifts leave 653 - 576 = 77, so
    // each gap is 38.5. Two would get 269 and are limited to 90. Five have no room left and get 8.
    // A single gift has no gap, which also avoids dividing by zero.
    const double gap = count > 1 ? std::clamp((Room - count * Width) / (count - 1), 8.0, 90.0) : 0;
    // Centres what is narrower than the room: two gifts start at (653 - 384 - 90) / 2 = 89.5. A
    // row that is too wide starts at 0 instead of a negative position.
    double x = std::max(0.0, (Room - count * Width - (count - 1) * gap) / 2);
    for (int place = 1; const auto& gift : _activity->reward_list) {
        const auto item = (four ? ItemOfFour : Item).make("item" + std::to_string(place++));
        setItem(*item, *gift);
        // Places the item at the old x and moves x on to the next one.
        item->setAlignPointX(std::exchange(x, x + Width + gap));
        _gifts->addList(item);
    }
    _gifts->scrollable = count > 4;
}

void LoginBounsUI::onRewardButtonClicked() {
    if (!_activity) return;  // the window is closing
    LoginBounsManager::instance()->getLoginBouns(_activity->activity_id, {this, &LoginBounsUI::closeUI});
}
