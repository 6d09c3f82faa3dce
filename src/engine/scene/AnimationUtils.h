#pragma once

class AbstractSceneNode;

// All animations of a mesh, or of every mesh in a group, together.
class AnimationUtils {
public:
    static void gotoAndPlay(AbstractSceneNode& node, int ms);
    static void gotoAndStop(AbstractSceneNode& node, int ms);  // shows that time where they played
};
