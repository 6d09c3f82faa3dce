/*
 * Builds each light from a named clip and adds motion to it: single layers rotate through their
 * eachFrame, and onFrame callbacks stop or hide the clip. The layer names used here must exist in
 * the artwork.
 */
#include "ui/widgets/native/Lights.h"

#include "content/EmbedImageResources.h"
#include "runtime/display/Display.h"
#include "runtime/system/Runtime.h"

LightClip::LightClip(const std::string& name, const std::string& colour)
    : Clip(EmbedImageResources::clip(name),
           [&](const std::string& image) { return EmbedImageResources::image(image + colour); }) {}

void LightClip::turn(const char* name, double degrees) {
    Node* node = layer(name).get();
    node->eachFrame = [node, degrees] { node->rotation += degrees; };
}

void LightClip::pause(int frame, int64_t ms) {
    onFrame(frame, [this, ms] {
        stop();
        rt().loop.after(ms, Callback<>(this, &Clip::play));
    });
}

RewardLight::RewardLight(const std::string& colour) : LightClip("RewardLight", colour) {
    onFrame(frames(), [this] { stop(); });  // stops at the last frame, so the light flashes once
    turn("movieClip_1", -1);
    turn("movieClip_2", 3);
}

VictoryLight::VictoryLight() : LightClip("VictoryLight") {
    layer("light")->setMask(std::dynamic_pointer_cast<Shape>(layer("wings")));
    onFrame(frames(), [this] { stop(), visible = false; });
}

Loop::Loop() : LightClip("Loop") {
    Node* ring = layer("movieClip_6").get();
    // `rat` is read in each frame, so a new value changes the speed of existing instances at once,
    // while turn() keeps the degrees it was given.
    ring->eachFrame = [ring] { ring->rotation += rat; };
}
