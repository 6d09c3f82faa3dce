#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "data/SkillCodes.h"
#include "sound/SoundListener.h"

namespace battle {
class Player;
}

// A tank's sounds. The local tank is also the listener for all sounds.
class PlayerSoundObject : SoundListener {
public:
    explicit PlayerSoundObject(battle::Player& player);
    ~PlayerSoundObject() override;

    void update();  // called in each of the tank's steps
    void fire();
    void explosion(glm::dvec2 position);  // a shell of this tank explodes
    void N2O();
    void crush();
    void reload();
    void playSkill(SKILL_SPECIAL_EFFECT_TYPE type);  // called when the effect begins on this tank

private:
    glm::dvec2 listenerPosition() const override;
    glm::dvec2 listenerRight() const override;

    std::string voice(const char* sound) const;  // the name of this tank's own voice: "burn.7"
    bool play(const std::string& name) const;    // returns false if the tank is too far away to be heard
    void runEngine(double share);  // `share` is the engine's current force, from 0 to 1 (full force)
    void burn(bool burns);

    battle::Player& _player;
    const std::string _engineVoice, _burnVoice;
    bool _engine = false, _burning = false;
};
