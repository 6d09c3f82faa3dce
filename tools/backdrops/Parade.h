#pragma once
#include "Photo.h"
#include "runtime/base/Json.h"

// Where what the player has won or reached is honoured: a lit stage in a dark hall, with the evening behind
// it. x is towards who looks, y to the right of the picture, in metres; the stage is in the middle.
void addParade(Photo& photo);

// The same under an evening sky with fireworks: a yard on which tanks have driven up.
void addSalute(Photo& photo);

// The yard after a battle, in the light that its outcome deserves. A tank will stand in the middle.
void addApron(Photo& photo, const Json& plan);

// One such banner, by its upper edge; y is across it. A festive one is light.
void addBanner(Photo& photo, const mat4& place, bool isFestive = false);
// A festive one on its mast, which stands `behind` it, towards x.
void addMast(Photo& photo, vec3 top, float behind = -.2f);
