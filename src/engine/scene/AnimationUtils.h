#pragma once

class AbstractSceneNode;

// Controls all animations of a node and its descendants together.
class AnimationUtils {
public:
    static void gotoAndPlay(AbstractSceneNode& node, int ms);
    // An animation that is playing stops and shows the time `ms`. An animation that was already stopped shows
    // it when it is played again.
    static void gotoAndStop(AbstractSceneNode& node, int ms);
};
