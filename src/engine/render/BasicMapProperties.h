/*
 * Holds the keys under which shaders look up textures, so that they needn't repeat the strings.
 */
#pragma once
#include "engine/render/PropertySet.h"

// The names of a material's textures.
struct BasicMapProperties {
    // The string is what counts in a lookup, and it can differ from the constant's name, as in
    // BUMP_MAP. SHADOW_MAP is looked up in the scene rather than in the mesh.
    inline static const Name DECAL_MAP = "decalMap", SHADOW_MAP = "shadowmap", PATTERN_MAP = "patternMap",
                             EMISSIVE_MAP = "emissiveMap", AMBIENT_MAP = "ambientMap",
                             DIFFUSE_MAP = "diffuseMap", SPECULAR_MAP = "specularMap",
                             SPECULAR_FACTOR_MAP = "specularFactorMap", SHININESS_MAP = "shininessMap",
                             BUMP_MAP = "lightHeightMap", NORMAL_MAP = "lightNormalMap",
                             TRANSPARENT_COLOR_MAP = "transparentColorMap", REFLECTION_MAP = "reflectionMap",
                             DISPLACEMENT_COLOR_MAP = "displacementColorMap",
                             VECTOR_DISPLACEMENT_COLOR_MAP = "vectorDisplacementColorMap";
};
