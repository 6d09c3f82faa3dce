#pragma once
#include "RayTracedScene.h"
#include "runtime/base/Json.h"

// Adds the hall in which prizes and achievements are presented: a lit stage in the dark, with the evening sky
// behind it. x points towards the viewer, y to the right of the picture, in metres; the stage is in the
// middle.
void addParade(RayTracedScene& scene);

// Adds a yard with rows of tanks, under an evening sky with fireworks.
void addSalute(RayTracedScene& scene);

// Adds the yard that is shown with a battle's result. The result determines the light. The middle of the yard
// stays empty, since the game draws the player's tank there.
void addApron(RayTracedScene& scene, const Json& plan);

// Adds a banner. `place` is the middle of its upper edge; y is along the edge. Festive banners are orange.
void addBanner(RayTracedScene& scene, const mat4& place, bool isFestive = false);
// Adds a festive banner and its mast. `top` is the middle of the banner's upper edge. `behind` is the
// distance from the banner to the mast along x; it is negative if the viewer looks towards -x.
void addMast(RayTracedScene& scene, vec3 top, float behind = -.2f);
