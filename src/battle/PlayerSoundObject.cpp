#include "battle/PlayerSoundObject.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "sound/SoundController.h"

PlayerSoundObject::PlayerSoundObject(battle::Player& player)
    : _player(player), _engineVoice(voice("tank_engine")), _burnVoice(voice("burn")) {
    if (player.isOwner) SoundController::setFollowedEntity(this);
}

PlayerSoundObject::~PlayerSoundObject() {
    _burning |= _skillFire;  // they are one voice, and nobody else would end it
    stopAll();
    if (_player.isOwner) SoundController::setFollowedEntity(nullptr);
}

glm::dvec2 PlayerSoundObject::listenerPosition() const { return _player.position(); }
glm::dvec2 PlayerSoundObject::listenerRight() const { return _player.getTurretRightDir(); }

// Stopping a voice stops all whose names contain its own: tank 2 must not silence tank 20.
std::string PlayerSoundObject::voice(const char* sound) const {
    return sound + ("." + std::to_string(_player.id)) + ";";
}

bool PlayerSoundObject::play(const std::string& name) const {
    return SoundController::playAtPosition(name, _player.position(), 1, _player.isOwner);
}

void PlayerSoundObject::update() {
    if (_player.world.gameOver()) return;
    if (_player.isAlive() && _player.isActive()) {
        runEngine();
    } else {
        stopEngine();
        if (_player.isDissmissed()) {
            stopBurning();
        } else {
            _burning = true;
            play(_burnVoice);
        }
    }
    if (_skillFire && !play(_burnVoice)) SoundController::stop(_burnVoice);
}

void PlayerSoundObject::runEngine() {
    const double full = _player.numericalObject.lineAccFactor;
    const double share = full > 0 ? std::abs(_player.hull.currLineAcc()) / full : 0;
    if (share == 0) return stopEngine();
    _engine = true;
    if (_player.isOwner) {
        SoundController::resume(_engineVoice, share);
    } else if (!SoundController::playAtPosition(_engineVoice, _player.position(), share)) {
        stopEngine();
    }
}

void PlayerSoundObject::stopEngine() {
    if (!std::exchange(_engine, false)) return;
    if (_player.isOwner) {
        SoundController::pause(_engineVoice);
    } else {
        SoundController::stop(_engineVoice);
    }
}

void PlayerSoundObject::stopBurning() {
    if (std::exchange(_burning, false)) SoundController::stop(_burnVoice);
}

void PlayerSoundObject::stopAll() {
    stopEngine();
    stopBurning();
}

void PlayerSoundObject::fire() { play("tank_fire"); }
void PlayerSoundObject::N2O() { play("N2O"); }
void PlayerSoundObject::crush() { play("tank_crush"); }
void PlayerSoundObject::playHunterMark() { SoundController::play("hunter_mark"); }

void PlayerSoundObject::explosion(glm::dvec2 position) {
    const bool critical = std::ranges::any_of(_player.world.players(), [&](const auto& tank) {
        return tank->numericalObject.hittedPlayerId == _player.id &&
               tank->displayObject().specEff_critical_strike;
    });
    SoundController::playAtPosition(critical ? "high_injury_explosion" : "explosion", position, 1,
                                    _player.isOwner);
}

void PlayerSoundObject::playSkillFire(bool on) {
    _skillFire = on;
    if (on) {
        play(_burnVoice);
    } else {
        SoundController::stop(_burnVoice);
    }
}
