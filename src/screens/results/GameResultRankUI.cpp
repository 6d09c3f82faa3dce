#include "screens/results/GameResultRankUI.h"

#include <numeric>

#include "game/player/NotificationManager.h"
#include "net/messages/BattleResultMessages.h"
#include "runtime/display/Stage.h"
#include "runtime/system/Runtime.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TouchOutside.h"
#include "screens/results/GameResultRankListUI.h"
#include "shell/NotifyCenter.h"
#include "sound/SoundController.h"
#include "ui/animation/Juggler.h"
#include "ui/input/InputController.h"
#include "ui/input/UITouch.h"

namespace {

constexpr double RowsTop = 70, RowPitch = 64;

// Returns the places before the battle, in the order of result.rank. Those whom the player has passed were
// one place higher, and those who have passed him were one place lower.
std::vector<uint32_t> oldSerials(const XMO_GameResult_200& result, size_t own) {
    std::vector<uint32_t> serials;
    for (const auto& row : result.rank) serials.push_back(row->serial_number);
    // `role_old_serial` is 0 if the player had no place before the battle.
    const uint32_t old = result.role_old_serial ? result.role_old_serial : serials[own];
    for (size_t i = own + 1; i < serials.size() && serials[i] <= old; ++i) --serials[i];
    for (size_t i = own; i > 0 && serials[i - 1] >= old; --i) ++serials[i - 1];
    serials[own] = old;
    return serials;
}

}  // namespace

const ScreenLayout GameResultRankUI::Layout{LayoutName{"game_result_rank"},
                                            {{"background", &GameResultRankUI::_background}}};

void GameResultRankUI::preloadResource() {
    Layout.preload();
    GameResultRankListUI::Layout.preload();
}

GameResultRankUI::GameResultRankUI(const XMO_GameResult_200& result, size_t newIndex) : _newIndex(newIndex) {
    setLayer(UIViewManager::DIALOG_LAYER);
    const std::vector<uint32_t> serials = oldSerials(result, newIndex);
    std::vector<size_t> order(serials.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [&](size_t i) { return serials[i]; });
    for (const size_t i : order)
        _rows.push_back(make<GameResultRankListUI>(*result.rank[i], serials[i], i == newIndex));
    _oldIndex = size_t(std::ranges::find(order, newIndex) - order.begin());
    if (_oldIndex > 0) _scrollNumber = int64_t{serials[newIndex]} - serials[order[_oldIndex - 1]] - 1;
    Layout.load(*this);
}

void GameResultRankUI::onBuilt() {
    NotifyCenter::instance()->touchEvent.add(this, &GameResultRankUI::onTouch);
    _background->setXmlHeight(RowsTop + RowPitch * double(_rows.size()) + 8);
    const auto add = [this](size_t index) {
        _rows[index]->addToParent(this);
        _rows[index]->setAlignPointY(getAdaptY(RowsTop + RowPitch * double(index)));
    };
    for (size_t index = 0; index < _rows.size(); ++index) {
        if (index != _oldIndex) add(index);
    }
    add(_oldIndex);  // last, so that it moves in front of the others
}

void GameResultRankUI::update(double dt) {
    if (_pressBeside) return closeAndResendPress();
    UIViewContainer2D::update(dt);
    if (!std::exchange(_started, true)) playXAnimation();
}

void GameResultRankUI::playXAnimation() {
    juggler().tween(this, 0.3, {{"alignPointX", 0}})->onComplete = {this, &GameResultRankUI::xInComplete};
}

void GameResultRankUI::xInComplete() {
    if (_oldIndex + 1 < _rows.size() || _scrollNumber == 0) return playYAnimation();
    _rows.back()->countDown(_scrollNumber, {this, &GameResultRankUI::playYAnimation});
}

void GameResultRankUI::playYAnimation() {
    const auto move = [this](size_t from, size_t to) {
        return juggler().tween(_rows[from].get(), 0.5,
                               {{"alignPointY", getAdaptY(RowsTop + RowPitch * double(to))}});
    };
    for (size_t index = _newIndex; index < _oldIndex; ++index) move(index, index + 1);
    for (size_t index = _newIndex; index > _oldIndex; --index) move(index, index - 1);
    move(_oldIndex, _newIndex)->onComplete = {this, &GameResultRankUI::yComplete};
}

void GameResultRankUI::yComplete() {
    for (const auto& row : _rows) row->settle();
    SoundController::play("score");
    juggler().delayCall({this, &GameResultRankUI::delayDestory}, 2.5);
}

void GameResultRankUI::delayDestory() {
    juggler().tween(this, 0.3, {{"alignPointX", -width()}})->onComplete = {this,
                                                                           &GameResultRankUI::xOutComplete};
}

void GameResultRankUI::xOutComplete() {
    views().destoryThisDialog(this);
    InputController::instance()->touches().guard().uncovered();
}

void GameResultRankUI::onTouch(UITouch& touch) {
    const auto& dialogs = views().dialogViews();
    if (dialogs.empty() || dialogs.back().get() != this) return;
    if (beginsOutside(*this, touch)) _pressBeside = {.finger = touch.id(), .place = touch.pos()};
    if (_pressBeside && _pressBeside->finger == touch.id() && touch.phase == UITouchPhase::ENDED)
        _pressBeside->lifted = true;
}

// Closing a dialog cancels all touches, so the press is sent again for the views below. If the finger was
// lifted in the same frame, the release is sent, too.
void GameResultRankUI::closeAndResendPress() {
    const Press press = *_pressBeside;
    xOutComplete();
    // If a dialog with the player's new rank opens next, the press is not sent again: it could close that
    // dialog, or leave this page before the dialog opens.
    if (notifications().hasNotificationByType(Notification::RANK_LEVEL_UP)) return;
    Stage& stage = *rt().stage;
    const auto kind = stage.touchMode() ? PointerEvent::Kind::Touch : PointerEvent::Kind::Mouse;
    stage.pointer({kind, PointerEvent::Phase::Down, press.finger, press.place.x, press.place.y});
    if (press.lifted)
        stage.pointer({kind, PointerEvent::Phase::Up, press.finger, press.place.x, press.place.y});
}
