#pragma once
#include "Photo.h"

// Where what the player has reached is honoured: an aisle between two rows of tanks (the plan has them), each
// in a pool of light, with a banner over it. x is towards who looks, y to the right of the picture, in
// metres.
void addParade(Photo& photo);

// One such banner, by its upper edge; y is across it.
void addBanner(Photo& photo, const mat4& place);
