#pragma once
#include <algorithm>
#include <cmath>

#include "runtime/base/Json.h"
#include "tools/models/Texture.h"

// Functions for figures that consist of soft shapes. ball(), rod(), block() and disc() return the distance of
// a place from the surface of the shape, negative inside. x is to the figure's left, y up and z ahead.

float ball(vec3 at, vec3 half);
float rod(vec3 at, vec3 from, vec3 to, vec2 radius);  // `radius` is given for both ends
float block(vec3 at, vec3 half, float round);
// A disc around an axis: half.x is half its thickness, and half.y its radius.
float disc(float along, vec2 away, vec2 half, float round);
float overlap(float one, float other, float round);  // the intersection, with a rounded edge
vec3 leant(vec3 at, float degrees);                  // converts `at` to the axes of a body that leans back

vec3 painted(const Json& color);  // converts a colour such as "C98B69"

enum class FigureMaterial {
    Skin,
    Lips,
    Teeth,
    Gum,
    Eye,
    Lash,
    Hair,
    Cap,
    Coat,
    Scarf,
    Rubber,
    Steel,
    Signal,
    Lens
};

// The distance to the nearest of several bodies, and its material.
struct SurfaceDistance {
    float distance = 100;
    FigureMaterial material = FigureMaterial::Skin;
    void add(float other, FigureMaterial of) {
        if (other < distance) distance = other, material = of;
    }
    // Merges the body with another one. `soft` is the size of the rounded joint.
    void join(float other, float soft) {
        distance = std::min(distance, other) - blend(distance - other, soft);
    }
    void carve(float other, float soft) {
        distance = std::max(distance, -other) + blend(distance + other, soft);
    }

private:
    static float blend(float apart, float soft) {
        const float part = std::max(0.f, soft - std::abs(apart)) / soft;
        return part * part * soft / 4;
    }
};

class SdfFigure {
public:
    virtual ~SdfFigure() = default;
    Texture render(int width, int height) const;

protected:
    struct Spot {
        vec3 at, out, way;  // `out` is the normal, `way` the direction from the camera
        FigureMaterial material;
    };
    struct Surface {
        vec3 color{0};
        float shine = .2f, soft = .1f;  // `soft` is how far light reaches into the shaded side
        vec3 glow{0};
    };
    // `turn` is in radians; `halo` is the width of the shadow around the figure.
    explicit SdfFigure(float turn, float halo = 0) : _turn(turn), _halo(halo) {}
    vec3 turned(vec3 way) const;  // converts a direction from the camera's axes to those of the body
    virtual SurfaceDistance distanceAt(vec3 at) const = 0;
    virtual Surface surface(const Spot& spot) const = 0;

private:
    vec4 seen(vec2 place) const;
    vec3 lit(const Spot& spot) const;
    vec3 normal(vec3 at) const;
    float reached(vec3 at, vec3 lamp) const;
    float openness(vec3 at, vec3 out) const;

    const float _turn, _halo;
};
