/*
 * Shows one row of the ranking and animates its place number. The row starts with the old place;
 * countDown() stores a distance and a callback, update() lowers the number frame by frame, and
 * settle() puts the final place and starts the highlight. Only the player's row has a highlight.
 */
#include "screens/results/GameResultRankListUI.h"

#include "game/rankings/HOFManager.h"
#include "net/messages/BattleResultMessages.h"
#include "screens/kit/Kit.h"
#include "ui/widgets/native/Lights.h"

namespace {

constexpr double ScrollTime = 0.5;

struct GameResultHighLight : LightClip {
    GameResultHighLight() : LightClip("GameResultHighLight") {
        // The clip stays still and hidden until settle() plays it.
        stop();
        visible = false;
    }
};

}  // namespace

const ScreenLayout GameResultRankListUI::Layout{
    LayoutName{"game_result_rank_list"},
    {{"rankingtext", &GameResultRankListUI::_place},
     {"nametext", &GameResultRankListUI::_nickname},
     {"ranktext", &GameResultRankListUI::_exploit},
     {"background", &GameResultRankListUI::_background},
     {"background_light", &GameResultRankListUI::_ownBackground}}};

GameResultRankListUI::GameResultRankListUI(const XMO_GameResult_200_rank_rank_list& value, uint32_t oldSerial,
                                           bool isPlayer)
    : _oldSerial(oldSerial), _newSerial(value.serial_number) {
    Layout.build(*this);
    _background->setVisible(!isPlayer);
    _ownBackground->setVisible(isPlayer);
    // Inserts the highlight above the backgrounds, but below the texts.
    if (isPlayer) group2D()->insert(hl = make<GameResultHighLight>(), 2);
    _place->show(oldSerial);
    HOFManager::setPlayerNickName(HOFManager::PERSONAL_NAME_TYPE_BROWN, *_nickname, value.role_id,
                                  value.role_nickname, "T22", {"COLOR_LIGHTKHAKI", "FONT_MIX", "ALIGN_LEFT"});
    _exploit->setText(LT(value.exploit, "number.score", {"ALIGN_RIGHT", "NUMBER_MODE_SMALL"}));
}

void GameResultRankListUI::countDown(int64_t places, Callback<> done) {
    _scrollNumber = _scrollCount = places;
    _counted = std::move(done);
}

void GameResultRankListUI::update(double dt) {
    UIViewContainer2D::update(dt);
    if (!_counted) return;
    // With an old place of 50 and 10 places to go, this shows 50 first and 40 at the end. The
    // count can fall below zero in a long frame, and the max() keeps the number from running past
    // the target.
    _place->show(_oldSerial - _scrollNumber + std::max<int64_t>(_scrollCount, 0));
    // Empties _counted before the call, so `done` runs once and may itself start a new countdown.
    if (_scrollCount <= 0) return std::exchange(_counted, {})();
    // With 10 places and a frame of 0.1 s, the count drops by 2. The cast cuts off fractions, so
    // short distances end sooner.
    _scrollCount = int64_t(double(_scrollCount) - double(_scrollNumber) * dt / ScrollTime);
}

void GameResultRankListUI::settle() {
    _place->show(_newSerial);
    if (!hl) return;
    hl->visible = true;
    hl->play();
}
