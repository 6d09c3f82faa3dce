#pragma once
#include "Photo.h"
#include "runtime/base/Json.h"

// Adds the hall in which prizes and achievements are presented: a lit stage in the dark, with the evening sky
// behind it. x points towards the viewer, y to the right of the picture, in metres; the stage is in the
// middle.
void addParade(Photo& photo);

// The same outdoors: a yard with rows of tanks, under an evening sky with fireworks.
void addSalute(Photo& photo);

// The yard after a battle, lit according to the result. A tank will be drawn in the middle.
void addApron(Photo& photo, const Json& plan);

// Adds a banner by its upper edge; y is across it. Festive banners are light.
void addBanner(Photo& photo, const mat4& place, bool isFestive = false);
// Adds a festive banner on a mast that stands `behind` it, towards x.
void addMast(Photo& photo, vec3 top, float behind = -.2f);
