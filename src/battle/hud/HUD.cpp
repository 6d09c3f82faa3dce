/*
 * Runs a battle's heads-up display. The constructor builds the layout, fills the top strip and
 * subscribes to battle events. After that, update() drives each frame: it turns the frame time
 * into battle time, has refresh() copy the state of the world and the local tank into the views,
 * then places banner, announcements and plate according to the visibility that refresh() has just
 * set. Clock, countdown, signal bars and the delayed death dialog advance only while the session
 * is online. Most setters compare with the value shown last, so an unchanged frame costs little.
 * Once leaveWorld() has cleared `_world`, update() and refresh() do nothing.
 */
#include "battle/hud/HUD.h"

#include "analytics/Trackers.h"
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/hud/BattleTipsUI.h"
#include "battle/hud/BuffBar.h"
#include "battle/hud/ControlsOverlay.h"
#include "battle/hud/HudParts.h"
#include "battle/hud/MiniMapUI.h"
#include "battle/hud/ScoreUI.h"
#include "battle/hud/SightUI.h"
#include "content/UIImageNumber2D.h"
#include "game/matching/BattleManager.h"
#include "game/player/GameStepManager.h"
#include "game/rankings/HOFManager.h"
#include "game/requests/Request.h"
#include "net/QXNetworkMonitor.h"
#include "net/SessionManager.h"
#include "net/messages/SeasonMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "runtime/base/Strings.h"
#include "runtime/display/Stage.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"
#include "shell/NotifyCenter.h"
#include "shell/Player.h"
#include "sound/SoundController.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UILegionIcon.h"
#include "ui/widgets/text/UITextContainer.h"
#include "ui/widgets/text/UITextFade.h"
#include "world/Map.h"

using enum BATTLE_TYPE;

namespace {

// The text keys for a battle type.
struct Words {
    // A field that a row in wordsOf() leaves out keeps its default, so only battle types with
    // their own quit text name a fourth key. The pointers must not be null: an empty title is
    // recognised by reading its first character.
    const char *title = "", *activityTitle = "", *objective = "", *quit = "HUD_GAMEOUT";
};

// Has no default case, so that a new battle type doesn't compile without its texts.
Words wordsOf(const BattleParameters& battle) {
    // Both find types share these texts. Title and activity title are equal, so the strip reads
    // the same whether or not the battle is an activity.
    constexpr Words find{"BATTLE_FAK_GAME", "BATTLE_FAK_GAME", "SHOW_TIPS_BATTLE_ACTIVITY_FAK",
                         "HUD_FAK_GAMEOUT"};
    // clang-format off
    switch (BATTLE_TYPE(battle.battleType)) {
        case FREE_MULTI_PLAY_TYPE:  return {"BATTLE_FFA_GAME", "", "OBJ_FFA_DESC"};
        case ROOKIE_TYPE:           return {"BATTLE_FFA_GAME", "", "OBJ_FFA_DESC"};
        case TEAM_MULTI_PLAY_TYPE:  return {"BATTLE_TEAM_GAME", "", "OBJ_TEAM_DESC"};
        case LEGION_ENCOUNTER_TYPE: return {"BATTLE_TEAM_GAME", "", "OBJ_TEAM_DESC"};
        case LEGION_VS_LEGION_TYPE: return {"MSG_LVL", "MSG_LVL", "OBJ_TEAM_DESC"};
        case FREE_FAK_DIAMOND_TYPE: return find;
        case FREE_FAK_FUND_TYPE:    return find;
        // The empty first column hides the strip in an ordinary battle of this type. As an
        // activity it shows GCT2_TITLE.
        case TANK_SEASON:           return {"", "GCT2_TITLE", "OBJ_DM_DESC", "HUD_FLAG_GAMEOUT"};
        case LAND_WAR_3V3V3:        return {"TW_MODE_3X3", "", "OBJ_LW_DESC", "TW_BF_TIPS_QUIT"};
        case LAND_WAR_4V4:          return {"TWMODE_4X2", "", "OBJ_LW_DESC", "TW_BF_TIPS_QUIT"};
        case DOMINATION:            return {"", "STRONGHOLD_TITLE", "OBJ_DOMINATION_DESC"};
    }
    // clang-format on
    return {};
}

// Names a free-for-all activity after its bonus. A rate counts as raised only above 100: with
// bonus_rate 150, fall_rate 100 and diamonds as the bonus, the result is MODE_TITLE_DIAMONDS. The
// result is never null, which setBattleTypeText() relies on.
const char* getBounsType(const BattleParameters& battle) {
    const bool more = battle.bonus_rate > 100, oftener = battle.fall_rate > 100;
    if (more && oftener) return "MODE_TITLE_EVENTS";
    if (!more && !oftener) return "";
    // From here on exactly one of the two rates is raised, so `more` being false means that the
    // fall rate is.
    if (battle.bonus_type == BATTLE_BOUNS_TYPE::DIAMOND)
        return more ? "MODE_TITLE_DIAMONDS" : "MODE_TITLE_DIAMONDS_RATE";
    if (battle.bonus_type == BATTLE_BOUNS_TYPE::FUND)
        return more ? "MODE_TITLE_FUNDS" : "MODE_TITLE_FUNDS_RATE";
    return "";
}

constexpr int32_t CountdownSecs = 8;

}  // namespace

// Ties the names in the "hud" layout to members and to the click handler. A name changed on one
// side must be changed on the other.
const ScreenLayout HUD::Layout{LayoutName{"hud"},
                               {{"frame", &HUD::_ui},
                                {"top", &HUD::_top},
                                {"signal", &HUD::_signal},
                                {"imagenumber", &HUD::_imageNumber},
                                {"out_button", &HUD::_outButton},
                                {"health", &HUD::_health},
                                {"health_change", &HUD::_healthChange},
                                {"health_lost", &HUD::_healthLost},
                                {"top_backgroud_3", &HUD::_countDown},
                                {"time_text", &HUD::_timeText},
                                {"end_text", &HUD::_endText},
                                {"red_plate", &HUD::_redPlate},
                                {"refusal_plate", &HUD::_refusalPlate},
                                {"special_plate", &HUD::_notePlate},
                                {"special_text", &HUD::_specialText},
                                {"imagenumber_icon", &HUD::_imageNumberIcon},
                                {"imagenumber_number", &HUD::_imageNumberNumber},
                                {"onOutButtonClicked", &HUD::onOutButtonClicked}}};

void HUD::preloadResource() {
    // Preloads each registered layout that uses the "hud" document, not just HUD::Layout. The null
    // check must come first, because comparing a null C string with a string_view is undefined.
    for (const ScreenLayout* layout : ScreenLayout::all()) {
        if (layout->document.file && layout->document.file == std::string_view("hud")) layout->preload();
    }
    BattleTipsUI::Layout.preload();
    ScoreUI::preloadResource();
    ControlsOverlay::preloadResource(Configuration::controllerType() == Configuration::TOUCH);
    UIImageNumber2D::preloadResource();
}

HUD::HUD(GameplayWorld& world)
    : _world(&world), _sight(make<SightUI>()), _buffs(make<BuffBar>()), _scoreView(make<ScoreUI>(*this)) {
    // The initialisers above run before this call, so ScoreUI's constructor receives a HUD whose
    // layout members are still null. Everything below needs them.
    Layout.build(*this);
    _sight->addToParent(_ui.get());
    _ui->group2D()->insert(_sight->group2D(), 0);  // the scope's rim lies below everything else
    _buffs->addToParent(_ui.get());
    // The counters' texts are looked up by name because they sit inside Counter structs, which the
    // layout's list of members doesn't cover.
    for (const auto& [counter, name] : {std::pair(&_exploit, "rank_text"),
                                        {&_fund, "fund_text"},
                                        {&_diamond, "diamond_text"},
                                        {&_pickedBattleScore, "pickedbattlescore_text"}})
        counter->text = hud::child<UIText>(*_top, name);
    HOFManager::setPlayerNickName(0, *hud::child<UIText>(*_top, "name_text"), Player::current().roleId(),
                                  LTName(Player::current().nickName()), "T18",
                                  {"COLOR_LIGHTKHAKI", "FONT_MIX", "ALIGN_CENTER"});
    hud::setRim(*_endText, true);
    setBattleTypeText();
    // If the map is unknown, `map()` is null: the loading is aborted, but only after the HUD is built.
    if (world.map() && Configuration::enableMiniMap && (world.hasTeams() || Configuration::TEST_MAP))
        (_miniMap = make<MiniMapUI>(world.map()->mapInfo().name))->addToParent(_ui.get());

    NotifyCenter& news = *NotifyCenter::instance();
    // The lambda drops the event's argument and calls a virtual method, so a subclass that
    // overrides updateTimeText() gets the event as well.
    news.gameTime.add(this, [this](double) { updateTimeText(); });
    news.specialEvent.add(this, &HUD::handleSpecialEvent);
    news.beAttacked.add(this, &HUD::showBeAttacked);
    news.playerKilled.add(this, &HUD::handlePlayerKilled);
    addEventListener(UIKeyBoardEvent::KEYBOARD, this, &HUD::onBack);
}

// After this, `_world` is null and world() must not be called, since it dereferences the pointer.
void HUD::leaveWorld() {
    _world = nullptr;
    endLife();
}

// Adds the controls to the HUD itself rather than to `_ui`, so hiding parts of `_ui` leaves them
// alone. The scoreboard has to be added after them to be drawn on top.
Ref<BattleOverlay> HUD::createOverlay(Joystick& joystick, bool touch) {
    _controller = ControlsOverlay::create(*this, joystick, touch);
    _controller->addToParent(this);
    _scoreView->addToParent(this);  // drawn above the controls
    _sight->setTankAmmoNumber(joystick.player.numericalObject.tankAmmo());
    if (touch) hud::child(*_sight, "magazine")->setAlignPointY(80);  // above the skills' buttons
    return _controller;
}

// Hidden controls still receive touches, so that a thumb can already rest on the stick when the tank is
// reborn.
UIView* HUD::hitTest(glm::dvec2 position) {
    UIView* hit = UISprite::hitTest(position);
    // The ordinary hit stands if there are no controls, if they are visible, or if the scoreboard
    // was touched. Without the last test, hidden controls would take touches meant for the open
    // scoreboard.
    if (!hit || !_controller || _controller->visible() || hit->isWithin(*_scoreView)) return hit;
    // The controls are children of the HUD, so they expect a position relative to it: with the HUD
    // at (10, 0), a touch at (50, 30) becomes (40, 30).
    UIView* control = _controller->hitTest(position - this->position());
    return control ? control : hit;
}

void HUD::setMinimapAnimation() {
    if (_miniMap) _miniMap->jam();
}

// `_isLesson` has lasting effects: setScope() no longer touches `_top` and `_signal`, so leaving
// the scope can't bring them back, and the clock shows "--". The objective is suppressed only if
// this runs before the first update().
void HUD::setGameStepView() {
    _isLesson = true;
    _needShowBattleTips = false;
    for (UIView* view : std::initializer_list<UIView*>{_top.get(), _signal.get(), _outButton.get()})
        view->setVisible(false);
}

// --- State ---

void HUD::refresh() {
    if (!_world || !_world->localPlayer()) return;
    const battle::Player& tank = *_world->localPlayer();
    // These views are hidden while the scoreboard is open, and when the battle is over.
    const bool isFought = !_scoreView->visible() && !_world->gameOver();
    _specialText->setVisible(isFought);
    _imageNumber->setVisible(isFought);
    if (_miniMap) {
        _miniMap->setVisible(!_scoreView->visible());
        _miniMap->showTanks(*_world);
    }

    // setScope() runs only when the state changes. Opening the scoreboard counts as leaving the
    // scope, and closing it while the tank still aims through the scope enters it again.
    if (const bool on = tank.scopeMode() && !_scoreView->visible(); std::exchange(_inScope, on) != on)
        setScope(on);
    // `aims` is false for a dead tank, behind the scoreboard and after the battle. The front sight
    // then returns to its resting state instead of staying on the last target.
    const bool aims = isFought && tank.isAlive();
    _sight->setAimVisible(aims && _isAimVisible);
    if (aims) {
        takeAim(tank);
    } else {
        _sight->resetFrontSight(tank.numericalObject.errorDegree());
    }
    _sight->showMagazine(tank.numericalObject);
    _buffs->showEffects(tank.numericalObject);
    showHealth(tank);

    // Both calls are virtual, so a subclass can show other gains or the battle's standing without
    // replacing refresh().
    showGains(tank.statisticObject);
    showStanding(_world->statisticObject);
}

void HUD::showGains(const PlayerStatisticObject& gains) {
    _exploit.show(gains.score);
    _fund.show(gains.picked_fund);
    _diamond.show(gains.picked_diamond);
    _pickedBattleScore.show(gains.picked_battle_score);
}

void HUD::setScope(bool on) {
    _sight->setScope(on);
    if (_isLesson) return;
    _top->setVisible(!on);
    _signal->setVisible(!on);
}

void HUD::takeAim(const battle::Player& tank) {
    const PlayerNumericalObject& numbers = tank.numericalObject;
    const auto& target = _world->aim();
    if (!target) return _sight->resetFrontSight(numbers.errorDegree());
    // The hit position is a point on the ground plane, so its y becomes the world's z. The height
    // comes from the target's gun, which is why `hitPlayer` must be set whenever there is a
    // target.
    const double height = static_cast<battle::Player*>(target->hitPlayer)->displayObject().gunPosition.y;
    const vec3 point = _world->getScreenPosition(vec3(target->hitPosition.x, height, target->hitPosition.y));
    // Rounds to whole pixels: 10.6 becomes 11 and 10.4 becomes 10.
    _sight->setFrontSight({.pixel = {std::floor(point.x + 0.5), std::floor(point.y + 0.5)},
                           .errorDegree = numbers.errorDegree(),
                           .hitAddition = target->hitAddition,
                           .hitSide = target->hitSide,
                           .isBest = target->hitAddition == numbers.MAX_HIT_ADDITION(),
                           .hasLaser = std::ranges::count(tank.techInfo, num(SKILL_TYPE::Laser)) > 0});
}

// `_healthChange` is a second bar behind the first one. During a repair, it shows the health that the tank
// will have afterwards.
void HUD::showHealth(const battle::Player& tank) {
    const PlayerNumericalObject& numbers = tank.numericalObject;
    const double share = hud::shareOf(numbers.HP(), numbers.defaultHP);
    // `_shownHealth` starts empty, so the first value is drawn whatever it is. showLoss() later
    // reads it as the level that the lost part shrinks towards.
    if (hud::updateIfChanged(_shownHealth, share)) {
        hud::setShare(*_health, share);
        _sight->showHealth(share);
    }
    _healthChange->setVisible(tank.haveSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE::REPAIR_PACKAGE));
    hud::setShare(*_healthChange, hud::shareOf(numbers.repairTarget, numbers.defaultHP));
}

// Must run after refresh(), which updates `_shownHealth`. If health drops from 0.8 to 0.5, the
// lost part stays visible as long as its end lies above 0.5.
void HUD::showLoss(double dt) {
    const double health = _shownHealth.value_or(0);
    _lostHealth = hud::shrinkLostHealth(_lostHealth, health, dt);
    _healthLost->setVisible(_lostHealth > health);
    hud::setShare(*_healthLost, _lostHealth);
}

void HUD::Counter::show(int32_t gained) {
    // Negative gains are shown as 0. The value starts empty, so even a first 0 is written to the
    // text.
    if (hud::updateIfChanged(value, std::max(gained, 0))) text->show(*value);
}

// --- Frame update ---

double HUD::battleTime(double frameSecs) {
    // Battle time is no longer used after the end, so the frame's own time keeps the closing
    // animations moving.
    if (_world->gameOver()) return frameSecs;
    const double now = _world->frameSync.gameElapsedSecs(), last = std::exchange(_lastGameElapsedSecs, now);
    // The first call has no earlier time to compare with and yields 0. Otherwise a player who
    // joins at 95 seconds would see animations jump by 95 seconds. If the next frame is at 95.05,
    // it yields 0.05.
    return last == 0 ? 0 : now - last;
}

void HUD::update(double dt) {
    if (!_world) return;
    dt = battleTime(dt);
    // Each exchange clears its flag before the call, so the text is requested once. The objective
    // comes first because the encounter's banner removes it when both are due in the same frame.
    if (std::exchange(_needShowBattleTips, false)) showBattleTipsText();
    if (std::exchange(battles().needShowFightInfo, false)) setEncounterTypeText();
    if (_world->gameOver()) displayGameOverDialog();
    // The steps below depend on this one: they read the visibility of the scoreboard and
    // announcements, `_inScope` and `_shownHealth`.
    refresh();
    showLoss(dt);
    placeBanner();
    updateCentreTexts(dt);
    placeLines();

    if (sessions().gameplaySession.isOnline()) {
        updateSignal();
        if (_miniMap) _miniMap->updateJamming();
        // Empties `_dueDeath` before running it, so the callback runs once, and a new one that it
        // may schedule isn't wiped out afterwards.
        if (_dueDeath && frameClock() >= _dueDeathMs) std::exchange(_dueDeath, {})();
        updateCountdown();
        updateTimeText();
        updateScoreImageNumber(dt);
        _sight->updateFireCursor();
        _sight->updateCoolingText(dt, !GameStepManager::isOutOfGamestep() && !_scoreView->visible());
        if (std::exchange(_needSnedStarGame, false)) sendBattleStart();
    }
    // `dt` is battle time by now, so the child views' animations pause with the battle too.
    UISprite::update(dt);
}

// Places the banner above the names of distant tanks. In the scope it is higher, since the centre is needed
// for aiming. It is hidden while the scoreboard is open.
void HUD::placeBanner() {
    if (!_tipsUI) return;
    // After the battle the banner returns to its normal height even if the tank is still in scope
    // mode.
    const bool inScope = _world->localPlayer()->scopeMode() && !_world->gameOver();
    const double y = getAdaptY(inScope ? -20 : 112);
    if (y != _tipsUI->alignPointY()) _tipsUI->setAlignPointY(y);
    _tipsUI->setVisible(!_scoreView->visible());
}

// Places the announcements below the clock and its panel, or below the countdown near the end of the battle.
// In the scope, they are at the bottom of the lens.
void HUD::placeLines() {
    constexpr double BelowCountdown = 178;
    // `_endTextSinceMs` is set with the first large digit, and from then on the lines make room
    // for the countdown. In the scope the height of the view decides: 600 gives 468.
    const double y = _inScope ? 0.78 * height() : getAdaptY(_endTextSinceMs ? BelowCountdown : _linesY);
    if (y != _specialText->alignPointY()) _specialText->setAlignPointY(y);

    // The band behind an announcement is as long as its text.
    const UIText* line = announcement();
    if (!_plate) return;
    _plate->setVisible(_specialText->visible() && line);
    // Forgets the fitted size, so the next announcement is fitted even if it has the same width,
    // height and y.
    if (!line) return _plateShown.reset();
    _plate->setAlpha(line->alpha());
    constexpr double Ends = 130;  // length of the band's two faded ends
    const double width = line->textWidth() + Ends;
    if (hud::updateIfChanged(_plateShown, glm::dvec3(width, line->height(), y))) {
        _plate->setXmlWidth(width);
        _plate->setAlignPointPosition({0, y + (line->height() - _plate->height()) / 2});
    }
}

// Shows one text at a time in the centre: the damage done by the player first, then announcements, then a
// banner. The mark that points to an attacker is hidden while it would cover text.
void HUD::updateCentreTexts(double dt) {
    constexpr int64_t Read = 700;
    // Expires the damage number before anything below tests `_damageMs`, so the banner and the
    // attacker's mark are released in the same frame.
    if (_damageMs && frameClock() - *_damageMs > Read) _damageMs.reset();
    announce();
    if (_tipsUI) {
        constexpr double FadeSecs = 0.2;
        const bool waits = _specialText->visible() &&
                           (_damageMs || !_announcements.empty() || !_specialText->children().empty());
        // The banner vanishes at once when something more important appears, but takes 0.2 seconds
        // to return: at 0.05 seconds a frame, its alpha rises by 0.25 each time.
        _tipsUI->setAlpha(waits ? 0 : std::min(_tipsUI->alpha() + dt / FadeSecs, 1.0));
    }
    const Box mark = _sight->attackMark();
    // The mark counts as over the target when its centre is less than 100 layout units from the
    // middle and its top lies in the upper half of the view.
    const bool isOverTarget =
        std::abs(mark.x + mark.width / 2 - width() / 2) < getAdaptX(100) && mark.y < height() / 2;
    constexpr double OverName = 0.35;  // in the scope the mark is pale, since it covers the target's name
    _sight->setAttackStrength((_damageMs && isOverTarget) || hasWordsAt(mark) ? 0
                              : _inScope && isOverTarget                      ? OverName
                                                                              : 1);
}

void HUD::updateSignal() {
    const int32_t level = QXNetworkMonitor::instance()->networkLevel();
    if (!hud::updateIfChanged(signal_strength, level)) return;
    // Bars are numbered from 1, so level 2 shows signal_1 and signal_2 and hides the rest, and
    // level 0 hides them all.
    for (int32_t bar = 1; bar <= QXNetworkMonitor::MAX_LEVEL; ++bar)
        hud::child(*_signal, "signal_" + std::to_string(bar))->setVisible(bar <= level);
}

void HUD::sendBattleStart() {
    ops::post(XMO_Dot_Log_Battle_Start());
    if (GameStepManager::isSecondBattle())
        GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::COURSE2_BATTLE_START);
    if (GameStepManager::isThirdBattle() || GameStepManager::isThirdBattleFinish())
        GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::COURSE3_BATTLE_START);
}

// --- The clock ---

int32_t HUD::secondsLeft() const { return std::max(0, int32_t(_world->frameSync.gameLeftTime())); }

void HUD::updateTimeText() {
    const int32_t left = secondsLeft();
    // The clock event, online frames and setGameOver() all lead here. Calls within the same second
    // stop at this line, so a digit's animation isn't restarted.
    if (!hud::updateIfChanged(_shownSeconds, left)) return;
    if (_isLesson) return _timeText->show("--");
    // Pads the seconds to two digits: 125 becomes "2:05".
    _timeText->show(std::to_string(left / 60) + (left % 60 < 10 ? ":0" : ":") + std::to_string(left % 60));
    if (left >= CountdownSecs) return;
    _endText->show(left);
    // Starts the digit's animation in updateCountdown(). A lesson returns earlier, so it has no
    // large digits.
    _endTextSinceMs = frameClock();
}

void HUD::updateCountdown() {
    if (secondsLeft() >= CountdownSecs) return;
    // Runs once, on the first frame of the countdown, so the music is stopped and the closing
    // sound started a single time.
    if (!_countdownSinceMs) {
        _countdownSinceMs = frameClock();
        SoundController::stop("BGM");
        SoundController::play("end_battle");
    }
    constexpr int64_t PulseMs = 1500, Pulses = 5;
    const int64_t since = frameClock() - *_countdownSinceMs;
    _countDown->setVisible(since < Pulses * PulseMs);
    // Each pulse of 1500 ms rises from 0 to full at 500 ms, falls to 0 at 1000 ms and stays dark
    // for the rest. At 250 ms alpha is 0.5. The clamp keeps the dark part from going negative.
    _countDown->setAlpha(std::max(0.0, 1 - std::abs(since % PulseMs - 500) / 500.0));

    // Each second's digit appears large, and shrinks to its place.
    const int64_t age = frameClock() - _endTextSinceMs.value_or(frameClock() - 1000);
    _endText->setVisible(age < 900);
    if (!_endText->visible()) return;
    // The scale falls evenly over 300 ms: 1.5 at the start, 1.25 after 150 ms, then 1.
    const double scale = std::lerp(1.5, 1.0, std::min(age / 300.0, 1.0));
    _endText->setScaleX(scale), _endText->setScaleY(scale);
    // Raises the digit while it is enlarged, by a sixth of height() at scale 1.5 and by nothing at
    // scale 1, so it settles at 105 layout units.
    _endText->setAlignPointY(getAdaptY(105) - _endText->height() * (1 - 1 / scale) / 2);
}

// --- The top bar and the banners ---

// Shows the name of the battle type in the strip at the top. A type without a name has no strip.
void HUD::setBattleTypeText() {
    const Words words = wordsOf(*_world);
    // Only a free-for-all activity is named after its bonus. Other activities use their own title,
    // and ordinary battles the plain one.
    const char* key = !_world->is_activity                         ? words.title
                      : _world->battleType == FREE_MULTI_PLAY_TYPE ? getBounsType(*_world)
                                                                   : words.activityTitle;
    const auto title = hud::child<UIText>(*_top, "battle_type");
    title->show(LTString(key));
    hud::child(*_top, "title")->setVisible(*key);
    // Has to follow show(), because the text's width depends on the title just set.
    setStripEnd(title->x() + title->width());
}

// Stretches the strip's background up to `x`. It begins outside the screen, so that there is no gap beside a
// notch.
void HUD::setStripEnd(double x) {
    constexpr double Beyond = 4, End = 30;
    const auto band = hud::child<UIImage2D>(*_top, "tips_background");
    const double from = uiWindow().x() + getAdaptX(Beyond);
    band->setAlignPointX(-from);
    // The band starts `from` pixels left of the strip, so that distance is added to its length.
    // The sum is converted back to layout units, which setXmlWidth() takes, and 30 units are added
    // for the end.
    band->setXmlWidth(getAntiAdaptX(x + from) + End);
}

void HUD::setEncounterTypeText() {
    const auto fight = battles().legionArenaFightInfo;
    if (!fight) return;
    if (_tipsUI) _tipsUI->setRemove();
    BattleTipsUI::showFight(*this, *fight);
    group2D()->add(_scoreView->group2D());  // keeps the scoreboard above banners

    const Ref<UIView> strip = hud::child(*_top, "title");
    const auto emblem = hud::child<UILegionIcon>(*strip, "icon");
    const auto name = hud::child<UIText>(*strip, "legion_name_text");
    // The list of icons may be empty, and reading its first element would then be undefined, so
    // null is passed instead.
    emblem->loadLegionIcon(fight->match_new_army_icon.empty() ? nullptr : fight->match_new_army_icon[0].get(),
                           "30", fight->match_army_id);
    name->show(literal(fight->match_army_name));
    // The positions form a chain: the emblem follows the battle type's text, the name follows the
    // emblem, and the strip ends after the name. Keep this order, since each step reads the one
    // before.
    emblem->setAlignPointX(hud::child(*strip, "battle_type")->width() + getAdaptX(20));
    name->setAlignPointX(emblem->x() + getAdaptX(42));
    setStripEnd(name->x() + name->width());
    // The strip itself is included because setBattleTypeText() hides it for a type without a
    // title.
    for (UIView* view : std::initializer_list<UIView*>{strip.get(), emblem.get(), name.get()})
        view->setVisible(true);
}

void HUD::showBattleTipsText() {
    showBanner(replaceFirst(LTString(wordsOf(*_world).objective), "#{number}",
                            std::to_string(_world->battleScoreTarget)));
}

void HUD::showBanner(const std::string& text, double staySecs, Callback<> removed) {
    // Removes the current banner first, so that two never overlap. `_tipsUI` is weak, so it is
    // empty if the banner has already gone.
    if (_tipsUI) _tipsUI->setRemove();
    _tipsUI = BattleTipsUI::show(*this, text, std::move(removed), {.staySecs = staySecs});
    group2D()->add(_scoreView->group2D());  // keeps the scoreboard above banners
}

// --- Quitting ---

void HUD::onOutButtonClicked() {
    const std::string key = wordsOf(*_world).quit;
    _quitDialog = views().createDialog(key, DialogModes::DIALOG_NO_MODE, "", key,
                                       {.callback1 = {this, &HUD::onQuitYesClicked}});
}

void HUD::onQuitYesClicked() {
    views().createWaiting();  // the world removes the waiting view at the end of the battle
    // Set before the notification below, so that its listeners already see isBreakGame() return
    // true.
    _isBreakGame = true;
    Trackers::logQuitBattle();
    NotifyCenter::instance()->notifyGameQuit();
}

void HUD::onBack(UIKeyBoardEvent& event) {
    const UIKeyBoard* key = event.getKeyBoard(this);
    if (!key || (key->keycode != Key::Escape && key->keycode != Key::Menu)) return;
    // The back key closes an open scoreboard first, and only another press asks about quitting.
    // After the battle and in lessons it opens no quit dialog.
    if (_scoreView->visible() && !_scoreView->isdead()) return _scoreView->closeUI();
    if (!_world->gameOver() && !_world->lesson()) onOutButtonClicked();
}

void HUD::setGameOver() {
    // Closes an open quit dialog and disables its button, so the player can't quit a battle that
    // has ended. The clock is updated here directly because update() does so only while online.
    if (_quitDialog) views().destoryThisDialog(_quitDialog.get());
    _outButton->setEnabled(false);
    updateTimeText();
    displayGameOverDialog();
}
