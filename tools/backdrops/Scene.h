#pragma once
#include "runtime/base/Json.h"
#include "tools/models/Texture.h"

// The place in which a page of lists is read: out of focus and dark, so that it is felt and not looked at.
Texture paintScene(const Json& plan);
