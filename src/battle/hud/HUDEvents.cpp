// How the HUD shows the events of a battle, and when it opens the scoreboard: on request, after a death and
// at the end.
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/hud/BattleTipsUI.h"
#include "battle/hud/BuffBar.h"
#include "battle/hud/ControlsOverlay.h"
#include "battle/hud/HUD.h"
#include "battle/hud/HudParts.h"
#include "battle/hud/ScoreUI.h"
#include "battle/hud/SightUI.h"
#include "game/matching/BattleManager.h"
#include "game/player/BattleResults.h"
#include "net/messages/BattleEventMessages.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"
#include "shell/NotifyCenter.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"
#include "sound/SoundController.h"
#include "ui/animation/Juggler.h"
#include "ui/widgets/text/UITextContainer.h"
#include "ui/widgets/text/UITextFade.h"

namespace {

// Indexed by kills in a row; 0 is the first kill of the battle.
constexpr struct {
    // The entry for 1 has no key, so handleSpecialEvent announces no streak for it and can still
    // show a revenge or headshot line instead.
    const char *key, *sound;
} Streaks[] = {{"HUD_First_blood", "FirstBlood"},
               {nullptr, nullptr},
               {"HUD_Double_Kill", "DoubleKill"},
               {"HUD_Triple_kil", "TripleKill"},
               {"HUD_Ultra_Kill", "UltraKill"},
               {"HUD_Rampage", "Rampage"},
               {"HUD_Unstoppable", "Unstoppable"},
               {"HUD_Wicked_Sick", "WhickedSick"},
               {"HUD_Monster_Kill", "MegaKill"},
               {"HUD_GodLike", "GodLike"},
               {"HUD_OWNAGE", "Ownage"}};

// Indexed by DOMINATION_EVENT_TYPE - 1.
constexpr const char* DominationNews[] = {
    "DOMINATION_OPPONENT_OCCUPYING", "DOMINATION_OUR_OCCUPYING",     "DOMINATION_OPPONENT_OCCUPIED",
    "DOMINATION_OUR_OCCUPIED",       "DOMINATION_OPPONENT_WILL_WIN", "DOMINATION_OUR_WILL_WI",
    "DOMINATION_SCRAMBLE",           "DOMINATION_OPPONENT_SNATCH",   "DOMINATION_OUR_SNATCH"};

// How long updateScoreImageNumber keeps one score number on the screen before the next in the
// queue gets its turn.
constexpr double PopUpSecs = 0.8;

// Picks the text key for the final banner. The order of the checks matters: a battle without
// enemies has its own text whatever the result, and without result info there is no package to ask
// for a winner. The winner's number indexes `Verdicts` directly, so the order of the array must
// match getWinner, and its values must stay within 0 to 3.
const char* finishKey(const GameplayWorld& world) {
    if (world.isNoEnemy) return "GAME_GCT_POPUP_NORIVAL";
    if (!battleResults().gameResultInfo) return "SKIMISH_END";
    constexpr const char* Verdicts[] = {"SKIRMISH_LOSE", "SKIRMISH_WIN", "SKIRMISH_DRAW", "SKIMISH_END"};
    return Verdicts[num(battles().getWinner(*battleResults().gameResultInfo->gameResultPackage))];
}

}  // namespace

// --- Lines and pop-ups ---

void HUD::showTipsText(const LTInput& text, const std::string& colour, bool isRefusal) {
    if (_isLesson) return;
    // Only literal lines contain a player's name, whose letters can belong to any script.
    LTPieces line = text.isLiteral ? LT(text, "T40", {colour, "ALIGN_CENTER", "FONT_MIX"})
                                   : LT(text, "T40", {colour, "ALIGN_CENTER"});
    // Delays the line, since the news of a kill arrives before the shell is seen to hit. Only a refusal (the
    // message that something isn't possible) is shown at once. If it is repeated, it just stays longer.
    constexpr int64_t Shot = 250;
    // Only the colour is kept for later: announce() uses it to choose between the red plate and
    // the note plate.
    if (!isRefusal)
        return _announcements.push_back({std::move(line), colour == "COLOR_RED", frameClock() + Shot});
    // A line that is already fading has an alpha below 1 and doesn't count as repeated, so the
    // text is then added as a new line.
    if (UIText* shown = announcement(); shown && shown->alpha() == 1 && shown->text() == text.text) {
        shown->showtemp = 0;
    } else {
        tell(line, _refusalPlate);
    }
}

// Shows a line at once and puts `plate` behind it. The previous plate is hidden first, because
// consecutive lines can use different plates.
void HUD::tell(const LTPieces& line, const Ref<UIImage2D>& plate) {
    _specialText->addText(line);
    // Relies on addText having just added a line, since announcement() returns null for an empty
    // container. Lines on the red and refusal plates get the light rim, those on the note plate
    // don't.
    hud::setRim(*announcement(), plate != _notePlate);
    if (_plate) _plate->setVisible(false);
    _plate = plate;
    _plateShown.reset();
}

// Returns the first line in the container, or null if there is none. The cast is to a reference,
// so a child that isn't a UIText throws instead of giving null.
UIText* HUD::announcement() const {
    const auto& lines = _specialText->children();
    return lines.empty() ? nullptr : &dynamic_cast<UIText&>(**lines.begin());
}

// Shows announcements one after the other, and waits while the damage of the player's last shot is shown.
// Drops the oldest if there are too many, so that none is shown long after its event.
void HUD::announce() {
    constexpr size_t MaxWaiting = 3;
    constexpr int64_t Longest = 1000;
    constexpr double ReadSecs = 0.8;
    // Drops one line per call, so with five waiting it takes two calls to get down to three.
    if (_announcements.size() > MaxWaiting) _announcements.pop_front();
    // Example: a line queued at 10000 ms is due at 10250. While `_damageMs` is set, it waits until
    // 11250 at the latest, so the damage can't hold it back for good.
    if (_announcements.empty() || frameClock() < _announcements.front().dueMs + (_damageMs ? Longest : 0))
        return;
    if (UIText* shown = announcement()) {
        // A line on the screen isn't cut off. Its time is only limited to `ReadSecs`, and the
        // waiting line stays in the queue until a later call finds the container empty.
        shown->showtime = ReadSecs;
    } else {
        // tell() reads the text from the queue's entry, so the entry may be removed only
        // afterwards.
        tell(_announcements.front().text, _announcements.front().isRed ? _redPlate : _notePlate);
        _announcements.pop_front();
    }
}

// Returns whether a tip or an announcement overlaps `area`. Measures the words, not the whole text
// view: words 200 wide around a centre at 400 cover x from 300 to 500.
bool HUD::hasWordsAt(const Box& area) const {
    const auto meets = [&](const UIText& line) {
        const double width = getAdaptX(line.textWidth());
        return !intersect({line.absCenterX() - width / 2, line.absY(), width, line.height()}, area).empty();
    };
    if (_tipsUI && _tipsUI->visible() && _tipsUI->alpha() > 0 && meets(*hud::child<UIText>(*_tipsUI, "text")))
        return true;
    return _specialText->visible() && announcement() && meets(*announcement());
}

void HUD::showTip(const std::string& textKey, const std::string& colour) {
    // A red tip means that something isn't possible.
    showTipsText(LTString(textKey), colour, colour == "COLOR_RED");
}

// Shows at most one line for a kill or an assist. For a kill, `subType` is the index into
// `Streaks`; `additionType` is a set of KILL_WAY_TYPE bits. A streak is announced for every player
// and takes precedence; revenge, headshot and assist lines appear only for the player's own tank.
void HUD::handleSpecialEvent(battle::Player& player, uint32_t type, uint32_t subType, uint32_t additionType) {
    const bool isKill = type == SPECIAL_EVENT_TYPE::KILLED_EVENT;
    if (!isKill && type != SPECIAL_EVENT_TYPE::ASSIST_EVENT)
        return QXUtility::Assert(false, "[HUD][handleSpecialEvent] unknown event type!");
    const bool isRevenge = player.isOwner && additionType & num(KILL_WAY_TYPE::REVENGE);
    // Sends -1 where handlePlayerKilled sends the killer's id. This comes before the streak
    // branch, which can return early, so the notice goes out whichever line is shown.
    if (isRevenge) NotifyCenter::instance()->notifyRevengeEvent(-1);

    // Longer streaks keep the last entry: 14 becomes 10, which is "HUD_OWNAGE".
    const uint32_t kills = std::min<uint32_t>(subType, std::size(Streaks) - 1);
    const auto& streak = Streaks[kills];
    // The first kill is announced whatever the setting says. With a start count of 3, index 2 is
    // passed over and can still give a headshot line below, while 3 is announced.
    if (isKill && streak.key &&
        (kills == 0 || kills >= Configuration::serverSetting.special_event_start_count)) {
        const std::string name = player.isOwner ? LTString("HUD_YOU") : LTName(player.nickname);
        showTipsText(literal(name + LTString("HUD_GOT") + LTString(streak.key)), "COLOR_RED");
        if (!player.isOwner || !Configuration::serverSetting.special_event_sound_enable) return;
        // While one sound is waiting, later kills start no other. A streak that grows within that
        // second is therefore heard only as its earlier step.
        if (std::exchange(_announcerWaits, true)) return;
        const auto announce = [this, sound = streak.sound] {
            _announcerWaits = false;
            SoundController::play(sound);
        };
        juggler().delayCall({this, announce}, 1);
    } else if (player.isOwner) {
        const char* key = isRevenge                                      ? "HUD_REVENGE"
                          : additionType & num(KILL_WAY_TYPE::HEAD_SHOT) ? "HUD_HEADSHOT"
                          : isKill                                       ? nullptr
                                                                         : "HUD_ASSIST";
        // An ordinary kill has no key and shows nothing here.
        if (key) showTipsText(LTString(key), isKill ? "COLOR_RED" : "COLOR_WHITE");
    }
}

// Only the death of the player's own tank names a target for revenge.
void HUD::handlePlayerKilled(battle::Player& victim, battle::Player& killer) {
    if (victim.isOwner) NotifyCenter::instance()->notifyRevengeEvent(killer.id);
}

void HUD::showBeAttacked(battle::Player& attacker) {
    // The 2D position holds the ground plane, so its y becomes the z of the 3D point, and the gun
    // supplies the height.
    const glm::dvec2 at = attacker.displayPosition();
    const vec3 seen = _world->getScreenPosition(vec3(at.x, attacker.displayObject().gunPosition.y, at.y));
    _sight->showAttack({seen.x, seen.y}, seen.z < 0);
}

// A domination value of 1 selects the first entry of `DominationNews`; 0 and values above 9 are
// ignored. After the end of the battle no such news is shown, since the final result uses the same
// banner.
void HUD::showEvent(const XMO_BC_Event& event) {
    if (event.event_type == BATTLE_EVENT_TYPE::SUPER_PROP) {
        showTipsText(
            replaceFirst(LTString("BATTLE_SUPERDROP_TIPS"), "#{number}", std::to_string(event.event_value)),
            "COLOR_RED");
    } else if (event.event_type == BATTLE_EVENT_TYPE::DOMINATION && !_world->gameOver() &&
               event.event_value >= 1 && event.event_value <= std::ssize(DominationNews)) {
        showBanner(LTString(DominationNews[event.event_value - 1]));
    }
}

// While this time is set, announce() holds waiting lines back for up to a second longer.
void HUD::showDamage() { _damageMs = frameClock(); }

// Queues a number for updateScoreImageNumber; a value of 0 shows nothing.
void HUD::setScoreImageNumber(int32_t value, const std::string& numberStyle) {
    if (value) _scoreImageInfoList.push_back({value, numberStyle});
}

void HUD::updateScoreImageNumber(double dt) {
    if (_scoreImageInfoList.empty()) return;
    // An empty timer means that the front entry isn't on the screen yet, so the texts are set once
    // for each entry. Icon and number are separate views of the same value.
    if (!_timerShowTemp) {
        const auto& [value, style] = _scoreImageInfoList.front();
        _imageNumberIcon->setText(LT(value, style, {"NUMBER_ICON_ONLY", "NUMBER_MODE_BIG", "ALIGN_CENTER"}));
        _imageNumberNumber->setText(
            LT(value, style, {"NUMBER_ICON_NONE", "NUMBER_MODE_BIG", "ALIGN_CENTER"}));
    }
    // The first call starts from `PopUpSecs`. With a `dt` of 0.25 the timer goes 0.55, 0.3, 0.05,
    // -0.2, so the fourth call removes the entry and the next one is drawn in the call after that.
    _timerShowTemp = _timerShowTemp.value_or(PopUpSecs) - dt;
    if (*_timerShowTemp > 0) return;
    _timerShowTemp.reset();
    _scoreImageInfoList.pop_front();
}

// --- Skills and buffs ---

void HUD::setSkillBuff(uint32_t skill, uint32_t level, int32_t playerId) {
    switch (SKILL_TYPE(skill)) {
        using enum SKILL_TYPE;
        case ADD_MINE:
        case ADD_N20:
        case EXPLOSION_SEED:
            return;
        // This skill and the AOE ones below only show a tip; they get no entry in the buff bar.
        case HOT:
            return showTip("TW_BATTLEFILED_SUPERBUFF_SIGN_HP", "COLOR_GREEN_3");
        case AOE:
        case TACTICAL_STRIKE_AOE:
        case TACTICAL_STRIKE_AOE_2:
            return showTip("TW_BATTLEFILED_SUPERBUFF_SIGN_AOE", "COLOR_GREEN_3");
        default:
            return _buffs->setSkillBuff(skill, level, playerId);
    }
}

// Passes on every skill, including those that setSkillBuff never adds to the bar.
void HUD::delSkillBuff(uint32_t skill, int32_t playerId) { _buffs->delSkillBuff(skill, playerId); }

// --- The scoreboard ---

void HUD::addToScoreUI(battle::Player& tank) { _scoreView->addRow(tank); }

void HUD::removePlayerScore(battle::Player& tank) {
    // Once the HUD is disposed, a tank that is removed late must not touch the score view.
    if (!disposed()) _scoreView->removeRow(tank);
}

bool HUD::showsBoard() const { return _scoreView->visible(); }

void HUD::displayScoreDialog() { _scoreView->setTo({}); }

void HUD::dismissScoreDialog() {
    if (_isPlayGameOver) return;  // a late rebirth must not close the final scoreboard
    // Cancels a pending death dialog after the rebirth, but not if the player closes the scoreboard just as
    // the tank dies.
    if (_world->localPlayer()->isAlive()) _dueDeath = nullptr;
    _scoreView->setVisible(false);
}

// Only schedules the dialog. The arguments are copied into the callback because it runs after this
// method has returned; another call replaces the pending dialog.
void HUD::prepareDeadScoreDialog(Callback<> payToReborn, double rebornSecs, bool canPay) {
    _dueDeathMs = frameClock() + int64_t(DEATH_SHOW_DELAY * 1000);
    _dueDeath = [=, this] {
        // Checked when the dialog is due, not when it is scheduled, since the battle can end
        // during the delay.
        if (!_world->gameOver()) _scoreView->setTo(ScoreUI::Death{payToReborn, rebornSecs, canPay});
    };
}

// Shows the final banner, and after it the final scoreboard.
void HUD::displayGameOverDialog() {
    if (_isPlayGameOver) return;
    if (!BattleLesson::needShowGameOverDialog()) return;
    _world->localPlayer()->showBoost(false);
    // Must come before `_isPlayGameOver` is set, because dismissScoreDialog does nothing after
    // that and an open scoreboard would stay behind the banner.
    dismissScoreDialog();
    _isPlayGameOver = true;
    _ui->setVisible(false);
    _controller->setVisible(false);
    showBanner(LTString(finishKey(*_world)), 1.5, {this, &HUD::displayScoreDialog});
}
