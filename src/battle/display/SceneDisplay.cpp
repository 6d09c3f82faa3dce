/*
 * Supplies a battle with the 3D scene's implementation of each display part it asks for, such as
 * the camera, the tanks and the marks, and hands the update of the name plates on.
 */
#include "battle/display/SceneDisplay.h"

#include "battle/display/IconDisplayObject.h"
#include "battle/display/ParachuteDisplayObject.h"
#include "battle/display/PlayerDisplayObject.h"
#include "battle/display/PlayerFollowCameraController.h"
#include "battle/display/PlayerIconDisplayObject.h"
#include "battle/display/SpecialEffectManager.h"

Ref<BattleCamera> SceneDisplay::camera(GameplayWorld& world) {
    return make<PlayerFollowCameraController>(world);
}
Ref<SkillShow> SceneDisplay::skills(GameplayWorld& world) { return make<SpecialEffectManager>(world); }
Ref<TankShow> SceneDisplay::tank(battle::Player& player) { return make<PlayerDisplayObject>(player); }
Ref<HeadMark> SceneDisplay::headMark() { return make<HeadIcon3D>(); }
Ref<ParachuteShow> SceneDisplay::parachute(Parachute& drop) { return make<ParachuteDisplayObject>(drop); }
Ref<EdgeIcon> SceneDisplay::edgeIcon(AbstractEntity& entity, const std::string& imageFile) {
    return make<IconDisplayObject>(entity, imageFile);
}
// Each call clears and refills `_plates`, so its raw pointers count only during the call and must
// not be read between updates.
void SceneDisplay::updatePlayersIcon(const GameplayWorld& world, double dt) {
    PlayerIconDisplayObject::placeAll(world, dt, _plates);
}
