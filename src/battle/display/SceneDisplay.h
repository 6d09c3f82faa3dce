#pragma once
#include "battle/BattleDisplay.h"

// Displays battles in the 3D scene, as long as this object exists.
struct SceneDisplay : BattleDisplay {
    SceneDisplay() { setCurrent(this); }

    Ref<BattleCamera> camera(GameplayWorld& world) override;
    Ref<SkillShow> skills(GameplayWorld& world) override;
    Ref<TankShow> tank(battle::Player& player) override;
    Ref<HeadMark> headMark() override;
    Ref<EdgeIcon> edgeIcon(AbstractEntity& entity, const std::string& imageFile) override;
    Ref<ParachuteShow> parachute(Parachute& drop) override;
    void updatePlayersIcon(const GameplayWorld& world, double dt) override;

private:
    std::vector<class PlayerIconDisplayObject*> _plates;  // a member only to reuse its memory
};
