/*
 * Plays a tank's sounds, mostly at the tank's position, and registers the local tank as the
 * listener. update() derives two lasting voices, engine and fire, from the tank's state; _engine
 * and _burning remember the last step, so that the end of a voice can be noticed. The other
 * methods play a sound once and keep no state. Lasting voices carry the tank's id in their names,
 * so stopping one doesn't silence another tank.
 */
#include "battle/PlayerSoundObject.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "sound/SoundController.h"

PlayerSoundObject::PlayerSoundObject(battle::Player& player)
    : _player(player), _engineVoice(voice("tank_engine")), _burnVoice(voice("burn")) {
    if (player.isOwner) SoundController::setFollowedEntity(this);
}

PlayerSoundObject::~PlayerSoundObject() {
    SoundController::stop(_engineVoice);
    SoundController::stop(_burnVoice);
    // Takes back the pointer that the constructor registered; otherwise, SoundController would be
    // left with a destroyed listener.
    if (_player.isOwner) SoundController::setFollowedEntity(nullptr);
}

glm::dvec2 PlayerSoundObject::listenerPosition() const { return _player.position(); }
glm::dvec2 PlayerSoundObject::listenerRight() const { return _player.getTurretRightDir(); }

std::string PlayerSoundObject::voice(const char* sound) const {
    return sound + ("." + std::to_string(_player.id));
}

bool PlayerSoundObject::play(const std::string& name) const {
    return SoundController::playAtPosition(name, _player.position(), 1, _player.isOwner);
}

void PlayerSoundObject::update() {
    if (_player.world.gameOver()) return;
    const bool isAlive = _player.isAlive() && _player.isActive();
    const double full = _player.numericalObject.lineAccFactor;
    // The check of `full` also prevents a division by zero. The sign of the acceleration doesn't
    // matter: -2 with a full value of 4 gives 0.5, as 2 does.
    runEngine(isAlive && full > 0 ? std::abs(_player.hull.currLineAcc()) / full : 0);
    const bool isWreck = !isAlive && !_player.isDissmissed();
    burn(isWreck || _player.haveSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE::HIGH_INJURY_FIRE));
}

// For the local tank, sets the volume in every step, even to 0, since setMuteSound() makes all loops audible
// when the game returns from the background.
void PlayerSoundObject::runEngine(double share) {
    if (_player.isOwner) return SoundController::resume(_engineVoice, share);
    const bool heard = share > 0 && SoundController::playAtPosition(_engineVoice, _player.position(), share);
    // Stops the voice just in the step in which it changes from heard to unheard, whether the
    // engine fell idle or the tank drove out of earshot.
    if (std::exchange(_engine, heard) && !heard) SoundController::stop(_engineVoice);
}

void PlayerSoundObject::burn(bool burns) {
    // A burning tank out of earshot must be stopped too, since its voice may have started while it
    // was near. _burning holds whether the tank burns, not whether it is heard.
    if ((burns && !play(_burnVoice)) || (!burns && _burning)) SoundController::stop(_burnVoice);
    _burning = burns;
}

void PlayerSoundObject::fire() { play("tank_fire"); }
void PlayerSoundObject::N2O() { play("N2O"); }
void PlayerSoundObject::crush() { play("tank_crush"); }
// Needs no position, since PlayerNumericalObject::update() calls it for the local tank alone.
void PlayerSoundObject::reload() { SoundController::play("tank_reload"); }

void PlayerSoundObject::playSkill(SKILL_SPECIAL_EFFECT_TYPE type) {
    using enum SKILL_SPECIAL_EFFECT_TYPE;
    static constexpr std::pair<SKILL_SPECIAL_EFFECT_TYPE, const char*> Sounds[] = {
        {BOMBER, "bomber"},
        {REPAIR_PACKAGE, "repair_package"},
        {ELECTROMAGNETIC, "electromagnetic"},
        {RADAR_JAMMING, "radar_jamming"}};
    if (type == HUNTER_MARK) SoundController::play("hunter_mark");  // heard everywhere
    for (const auto& [skill, sound] : Sounds) {
        // Adds the tank's id to the name, so that two tanks with the same skill use separate
        // voices.
        if (type == skill) play(voice(sound));
    }
}

void PlayerSoundObject::explosion(glm::dvec2 position) {
    // Looks for a tank under a critical strike whose hittedPlayerId is this tank. The position
    // isn't compared, so another shell of this tank that explodes meanwhile gets the heavier sound
    // as well.
    const bool critical = std::ranges::any_of(_player.world.players(), [&](const auto& tank) {
        return tank->numericalObject.hittedPlayerId == _player.id &&
               tank->haveSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE::CRITICAL_STRIKE);
    });
    SoundController::playAtPosition(critical ? "high_injury_explosion" : "explosion", position, 1,
                                    _player.isOwner);
}
