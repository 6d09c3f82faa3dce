#pragma once
#include <algorithm>
#include <cmath>

#include "runtime/base/Json.h"
#include "tools/models/Texture.h"

// Soft bodies that run into one another, in the light of the hangar. Places are x to the left hand, y up and
// z ahead; each shape tells how far it is to there, less inside.

float ball(vec3 at, vec3 half);
float rod(vec3 at, vec3 from, vec3 to, vec2 radius);  // thicker at one end
float block(vec3 at, vec3 half, float round);
// Turned round an axis, from which it reaches to half.y, and so far along it as half.x.
float disc(float along, vec2 away, vec2 half, float round);
float overlap(float one, float other, float round);  // what is in both, with a rounded edge
vec3 leant(vec3 at, float degrees);                  // as of a body whose top leans back

vec3 painted(const Json& color);  // "C98B69"

enum class Stuff { Skin, Lips, Teeth, Gum, Eye, Lash, Hair, Cap, Coat, Scarf, Rubber, Steel, Signal, Lens };

// How far it is to the nearest of several bodies, and what that is made of.
struct Near {
    float distance = 100;
    Stuff stuff = Stuff::Skin;
    void add(float other, Stuff of) {
        if (other < distance) distance = other, stuff = of;
    }
    // The joint is as round as `soft`.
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

class Clay {
public:
    virtual ~Clay() = default;
    Texture photo(int width, int height) const;

protected:
    struct Spot {
        vec3 at, out, way;  // `out` of the surface, `way` from the eye
        Stuff stuff;
    };
    struct Surface {
        vec3 color{0};
        float shine = .2f, soft = .1f;  // light gets so far round it
        vec3 glow{0};
    };
    // In radians; `halo` is how far its shade reaches round it.
    explicit Clay(float turn, float halo = 0) : _turn(turn), _halo(halo) {}
    vec3 turned(vec3 way) const;  // from the photographer's sides to its own
    virtual Near near(vec3 at) const = 0;
    virtual Surface surface(const Spot& spot) const = 0;

private:
    vec4 seen(vec2 place) const;
    vec3 lit(const Spot& spot) const;
    vec3 normal(vec3 at) const;
    float reached(vec3 at, vec3 lamp) const;
    float openness(vec3 at, vec3 out) const;

    const float _turn, _halo;
};
