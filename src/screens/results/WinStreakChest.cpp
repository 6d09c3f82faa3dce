/*
 * Draws a streak of up to three victories and offers the chest that may come with it. The
 * constructor shows the steps reached so far; after a win, setDeathWinNum() animates the latest
 * step stage by stage while the chest is offered. A click on the chest, or a result that was
 * already shown, leads to showBoxBonus(), which jumps to the final stage and shows the reward once
 * no chest handling is pending. The step and the chest's light have separate tweens, so either can
 * be stopped alone.
 */
#include "screens/results/WinStreakChest.h"

#include "game/matching/BattleManager.h"
#include "game/player/BattleResults.h"
#include "game/player/Rewards.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/kit/DropIn.h"
#include "screens/kit/Kit.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIWindow.h"

using std::to_string;

namespace {

constexpr uint32_t Steps = 3;
constexpr double ChestLands = .7;  // seconds until the chest drops to its place

// Takes the member by reference, so that it ends up null. The juggler is asked only while a window
// exists, which lets dispose() run after the window has gone.
void stop(Ref<Tween>& tween) {
    if (tween && UIWindow::instance()) juggler().remove(tween);
    tween = nullptr;
}

}  // namespace

const ScreenLayout WinStreakChest::Layout{
    LayoutName{"resultFrame"}.row("chest"),
    {{"bonus_box", &WinStreakChest::_box},
     {"box_button", &WinStreakChest::_box_button},
     {"bonus_light", &WinStreakChest::_boxLight},
     {"bonus_icon", &WinStreakChest::_rewardIcon},
     {"bonus_name", &WinStreakChest::_rewardName},
     {"bonus_num", &WinStreakChest::_rewardNumber},
     {"onBonusBoxButtonClicked", &WinStreakChest::onBonusBoxButtonClicked}}};

WinStreakChest::WinStreakChest(Ref<XMO_GameResult_200> result) : _result(std::move(result)) {
    // The layout comes first, since the steps are looked up among its children.
    Layout.build(*this);
    setDeathWinInfo(_result->death_match_count, battles().getWinner(*_result) == BATTLE_RESULT_TYPE::WIN);
}

void WinStreakChest::dispose() {
    // The step tween's callback starts the next stage, so both tweens end before the views are
    // disposed.
    stop(_stepTween);
    stop(_boxTween);
    UIViewContainer2D::dispose();
}

void WinStreakChest::setDeathWinInfo(uint32_t count, bool won) {
    if (count < 1 || count > Steps) return;
    for (uint32_t step = 1; step <= count; ++step) {
        find("win_icon_" + to_string(step))->setVisible(true);
        if (step > 1) find("win_line_" + to_string(step - 1))->setVisible(true);
    }
    // After a loss, the steps are shown without animation and no chest is offered.
    if (won) setDeathWinNum(count);
}

void WinStreakChest::setDeathWinNum(uint32_t count) {
    // Set before the shortcut to showBoxBonus(), whose final stage needs the light and the icon.
    _light = find("win_light_" + to_string(count));
    _icon = find("win_icon_" + to_string(count));
    if (count > 1) _line = find<UIMask2D>("win_line_" + to_string(count - 1) + "/mask");
    if (battleResults().gameResultShowed) return showBoxBonus();
    dropIn(*_box, ChestLands, 1.4);
    // With a count of 3, the earlier icons get .35 and .5 seconds, both less than the chest's .7.
    for (uint32_t step = 1; step < count; ++step)
        dropIn(*find("win_icon_" + to_string(step)), .2 + .15 * step);
    setDeathWinStep(_line ? LineGrows : LightRises);
    offerBox();
}

// Sets the state in which a stage starts, then tweens to the next one. The light rises, falls and
// rises again to stay. Since each call sets the visibility, line and alpha anew, showBoxBonus()
// can jump to Done from any stage.
void WinStreakChest::setDeathWinStep(Stage stage) {
    stop(_stepTween);
    _light->setVisible(stage != LineGrows);
    _icon->setVisible(stage != LineGrows);
    if (stage == LightRises) dropIn(*_icon, _line ? 0 : ChestLands + .15);
    if (_line) _line->setValue(stage == LineGrows ? 0 : 1);
    _light->setAlpha(stage == LightFalls || stage == Done ? 1 : 0);
    // Done starts no tween, so the stage + 1 below never goes past it.
    if (stage == Done) return;
    _stepTween = stage == LineGrows ? juggler().tween(_line.get(), 1.2, {{"value", 1}})
                                    : juggler().tween(_light.get(), 1, {{"alpha", 1 - _light->alpha()}});
    _stepTween->onComplete = {this, [this, stage] { setDeathWinStep(Stage(stage + 1)); }};
}

void WinStreakChest::offerBox() {
    if (_result->resources_change_list.empty()) return;
    _box->find("standing")->setVisible(false);  // hidden, since the button shows the chest, too
    _box_button->setVisible(true);
    _boxLight->setAlpha(0);
    _boxTween = juggler().tween(_boxLight.get(), 1, {{"alpha", 1}});
    _boxTween->onComplete = {this, &WinStreakChest::pulseBoxLight};
}

void WinStreakChest::pulseBoxLight() {
    // Starts at full light, where the tween of offerBox() ended.
    _boxTween = juggler().tween(_boxLight.get(), 0.8, {{"alpha", 0}});
    _boxTween->repeatCount = 0;
    _boxTween->reverse = true;
}

void WinStreakChest::onBonusBoxButtonClicked() {
    if (battleResults().needHandlerGameResultChest) battleResults().handlerGameResultChest(*_result, true);
    showBoxBonus();
}

void WinStreakChest::showBoxBonus() {
    _box_button->setVisible(false);
    // Stopped here because offerBox() may start a new tween on the same light.
    stop(_boxTween);
    setDeathWinStep(Done);
    // If the chest still needs handling, the button returns and can be clicked again.
    if (battleResults().needHandlerGameResultChest) return offerBox();
    if (!_result->resources_change_list.empty()) showReward();
}

void WinStreakChest::showReward() {
    using enum REWARD_TYPE;
    // Shows the first entry only; showBoxBonus() has checked that there is one.
    const XMO_Resources_Change& reward = *_result->resources_change_list.front();
    _box->setVisible(false);
    find("bonus_rays")->setVisible(true);
    _rewardIcon->setVisible(true);
    for (const auto& [type, picture] :
         {std::pair{DIAMOND, "Diamond"}, {FUND, "Fund"}, {VIP_EXP, "Vip_Exp"}, {VIP_TIME, "Vip_Time"}}) {
        if (reward.type == type) _rewardIcon->setFileName(std::string("icon/") + picture);
    }
    if (reward.type == TECH_PART) {
        _rewardIcon->setFileName("icon/technology/skill_big_" + to_string(reward.id));
        _rewardName->show(LTString("SKILL_NAME_" + to_string(reward.id)));
    }
    // The icon is a crown, which doesn't tell that this is elite experience, so the name is shown.
    if (reward.type == VIP_EXP) _rewardName->show(LTString("STORE_ELITE_EXP"));
    // A negative time counts as 0, since the cast would turn -1 into 4294967295. Other rewards
    // show their number, such as X50.
    _rewardNumber->setText(
        reward.type == VIP_TIME
            ? LT(Rewards::getVipText(uint32_t(std::max(reward.number, 0))), "T24", "COLOR_LIGHTKHAKI")
            : LT("X" + to_string(reward.number), "number.fund",
                 {"NUMBER_ICON_NONE", "ALIGN_CENTER", "NUMBER_MODE_NORMAL"}));
}
