#pragma once
#include "RayTracedScene.h"
#include "runtime/base/Json.h"

// Adds the hall in which prizes and achievements are presented: a lit stage in the dark, with the evening sky
// behind it. x points towards the viewer, y to the right of the picture, in metres; the stage is in the
// middle.
void addParade(RayTracedScene& scene);

// The same outdoors: a yard with rows of tanks, under an evening sky with fireworks.
void addSalute(RayTracedScene& scene);

// The yard after a battle, lit according to the result. A tank will be drawn in the middle.
void addApron(RayTracedScene& scene, const Json& plan);

// Adds a banner by its upper edge; y is across it. Festive banners are light.
void addBanner(RayTracedScene& scene, const mat4& place, bool isFestive = false);
// Adds a festive banner on a mast that stands `behind` it, towards x.
void addMast(RayTracedScene& scene, vec3 top, float behind = -.2f);
