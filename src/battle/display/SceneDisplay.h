#pragma once
#include "battle/BattleDisplay.h"

// Shows battles in the 3D scene, for as long as it stands.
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
    std::vector<class PlayerIconDisplayObject*> _plates;  // of one frame, kept for its room
};
