/*
 * Walks a node and its descendants and applies the same seek, then play or stop, to their
 * animation controllers.
 */
#include "engine/scene/AnimationUtils.h"

#include "engine/scene/AnimationController.h"
#include "engine/scene/Group.h"

namespace {

template <class Each>
void eachAnimation(AbstractSceneNode& node, const Each& each) {
    // A controller shared by several nodes is reached once for each, which does no harm: the
    // repeated seek sets the same time, and a second stop() returns at once.
    for (const auto& controller : node.getControllersByType<AnimationController>()) each(*controller);
    if (auto* group = dynamic_cast<Group*>(&node)) {
        for (const auto& child : group->children()) eachAnimation(*child, each);
    }
}

}  // namespace

void AnimationUtils::gotoAndPlay(AbstractSceneNode& node, int ms) {
    eachAnimation(node, [ms](AnimationController& animation) { animation.seek(ms).play(); });
}
void AnimationUtils::gotoAndStop(AbstractSceneNode& node, int ms) {
    eachAnimation(node, [ms](AnimationController& animation) { animation.seek(ms).stop(); });
}
