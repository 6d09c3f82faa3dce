#pragma once

class AbstractSceneNode;

// Controls all animations of a node and its descendants together.
class AnimationUtils {
public:
    static void gotoAndPlay(AbstractSceneNode& node, int ms);
    static void gotoAndStop(AbstractSceneNode& node, int ms);  // shows that time if they were playing
};
