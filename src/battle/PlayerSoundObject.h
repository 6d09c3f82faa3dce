#pragma once
#include <glm/vec2.hpp>
#include <string>

#include "data/SkillCodes.h"
#include "sound/SoundListener.h"

namespace battle {
class Player;
}

// A tank's sounds. The local tank's are also the ears by which all others are heard.
class PlayerSoundObject : SoundListener {
public:
    explicit PlayerSoundObject(battle::Player& player);
    ~PlayerSoundObject() override;

    void update();  // in each of the tank's steps
    void fire();
    void explosion(glm::dvec2 position);  // of a shell of this tank
    void N2O();
    void crush();
    void reload();
    void playSkill(SKILL_SPECIAL_EFFECT_TYPE type);  // its effect begins on this tank

private:
    glm::dvec2 listenerPosition() const override;
    glm::dvec2 listenerRight() const override;

    std::string voice(const char* sound) const;  // this tank's own: "burn.7"
    bool play(const std::string& name) const;    // false: out of hearing
    void runEngine(double share);                // of its full force
    void burn(bool burns);

    battle::Player& _player;
    const std::string _engineVoice, _burnVoice;
    bool _engine = false, _burning = false;
};
