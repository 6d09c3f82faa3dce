/*
 * Fills the dialog for a closed reward box: a title, a line with the points that it needs, and up
 * to four reward slots in a centred row. The two derived dialogs only choose the wording and pass
 * on the target and the rewards of their message. BoxDialogUI stores these before it loads the
 * layout, because onBuilt reads them to set the texts and place the slots, and hands each shown
 * reward to fill.
 */
#include "screens/goals/ActiveDialogUI.h"

#include "game/goods/GoodKind.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/goals/GoalTexts.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LookBonus.h"
#include "screens/kit/Reward.h"

using enum REWARD_TYPE;

// clang-format off
static constexpr REWARD_TYPE LeftOut[] = {
    EXP, ACTIVE_POINT, MILITARY_GLORY, LAND_WAR_POINT, COMPOSED_PATTERN, TANK_ELEMENT, TANK_SKIN_PIECE,
    ITEM, PERSON_CUP, LEGION_CUP, DIAMOND_CUP, GLOBAL_CLASH_BOX_TYPE, MARKET_BOX};
// clang-format on

// Returns the text for a reward, or nothing if the box does not show it.
static std::optional<std::string> valueOf(const Good& reward) {
    if (!isShownAsGift(reward.type, LeftOut)) return {};
    if (reward.type != PATTERN && reward.type != DECAL) return reward.caption();
    const std::string bonus = bonusOf(reward);
    // Without a bonus text a pattern or decal counts as not shown, and fill then leaves its slot
    // alone.
    return bonus.empty() ? std::nullopt : std::optional(bonus + "\n" + reward.amountText());
}

const ScreenLayout BoxDialogUI::Layout{LayoutName{"active_dialog"},
                                       {{"group/title", &BoxDialogUI::_title},
                                        {"group/text", &BoxDialogUI::_text},
                                        {"onCloseButtonClicked", &BoxDialogUI::closeUI}}};

BoxDialogUI::BoxDialogUI(Wording wording, uint32_t target, std::vector<Ref<XMO_Reward>> rewards)
    : _wording(wording), _target(target), _rewards(std::move(rewards)) {
    Layout.load(*this);
}

ActiveDialogUI::ActiveDialogUI(const Ref<XMO_Daily_Quest_Active>& box)
    : BoxDialogUI({"CHALLENGE_ACT_REWARD", "COLOR_WHITE", "CHALLENGE_GAIN_DESC", false}, box->target,
                  box->reward_list) {}

ActiveChallengeDialogUI::ActiveChallengeDialogUI(const Ref<XMO_Challenge_Quest_Box>& box)
    : BoxDialogUI({"EVENT_BATTLE_BOX", "#9fcb1b", "EVENT_BOX_DESC", true}, box->target, box->reward_list) {}

void BoxDialogUI::onBuilt() {
    _title->showIn(_wording.titleColor, LTString(_wording.title));
    // The sentence is split around the number so that the number can have its own colour.
    const auto [before, after] = aroundNumber(_wording.needs);
    _text->setText(
        joined({LT(before, "T24", "#df6565"), LT(_target, "T24", "#45e0e5"), LT(after, "T24", "#df6565")}));

    constexpr size_t Slots = 4;
    constexpr double Pitch = 152;
    // The bool adds one slot for the question mark. Two rewards by chance give three slots; four
    // or more rewards fill them all, and no question mark appears.
    const size_t shown = std::min(Slots, _rewards.size() + _wording.byChance);
    for (size_t i = 0; i < shown; ++i) {
        const auto slot = find("reward_" + std::to_string(i + 1));
        slot->setVisible(true);
        // Centres the row: three slots get the offsets -152, 0 and 152, two get -76 and 76.
        slot->setAlignPointX(slot->getAdaptX(Pitch * (double(i) - double(shown - 1) / 2)));
        if (i < _rewards.size())
            fill(*slot, *_rewards[i]);
        else
            slot->find("question")->setVisible(true);
    }
}

void BoxDialogUI::fill(UIView& slot, const XMO_Reward& held) const {
    const Good reward(held.reward_type, held.reward_model, held.reward_num, Good::HOURS);
    const auto value = valueOf(reward);
    // The slot is already visible here, so it keeps the icon and text that the layout gave it.
    if (!value) return;
    slot.find<RewardView>("icon")->show(reward);
    const auto text = slot.find<UIText>("text");
    if (!_wording.byChance) return text->show(*value);
    text->setText(joined(
        {LT(LTString("EVENT_BOX_TIPS"), "T24", "#cccccc"), LT(" x" + *value, "T24", "COLOR_LIGHTBLUE")}));
}
