/*
 * Holds the keys under which shaders look up the settings, factors and some textures of a
 * material.
 */
#pragma once
#include "engine/render/PropertySet.h"

// The names of a material's properties that shaders read.
struct BasicProperties {
    // Many readers test whether a property exists, so a string that doesn't match the material's
    // key silently switches a feature off. For example, ALPHA_THRESHOLD enables both the alpha
    // test and the use of alpha as opacity. DIFFUSE_MAP has the same string as in
    // BasicMapProperties, and the two must stay equal.
    inline static const Name VERTEX_COLORS = "vertexColors", DIFFUSE_COLOR = "diffuseColor",
                             DIFFUSE_MAP = "diffuseMap", SKIN_MAP = "skinMap",
                             DIFFUSE_TRANSFORM = "diffuseTransform", DIFFUSE_FILTERING = "diffuseFiltering",
                             DIFFUSE_MIPMAPPING = "diffuseMipMapping", DIFFUSE_WRAPPING = "diffuseWrapping",
                             DIFFUSE_FORMAT = "diffuseFormat", DIFFUSE_PREMULTIPLY_ALPHA = "premultiplyAlpha",
                             ALPHA_THRESHOLD = "alphaThreshold", ALPHA_MAP = "alphaMap", UV_SCALE = "uvScale",
                             UV_OFFSET = "uvOffset", BLENDING = "blending", DEPTH_TEST = "depthTest",
                             TRIANGLE_CULLING = "triangleCulling", DEPTH_WRITE_ENABLED = "depthWriteEnabled",
                             STENCIL_TRIANGLE_FACE = "stencilTriangleFace",
                             STENCIL_COMPARE_MODE = "stencilCompareMode",
                             STENCIL_ACTION_BOTH_PASS = "stencilActionOnBothPass",
                             STENCIL_ACTION_DEPTH_FAIL = "stencilActionOnDepthFail",
                             STENCIL_ACTION_DEPTH_PASS_STENCIL_FAIL = "stencilActionOnDepthPassStencilFail",
                             STENCIL_REFERENCE_VALUE = "stencilReferenceValue",
                             STENCIL_READ_MASK = "stencilReadMask", STENCIL_WRITE_MASK = "stencilWriteMask",
                             LAYER = "layer", TC_U_MULTIPLIER = "tcUMultiplier",
                             TC_V_MULTIPLIER = "tcVMultiplier";
};
