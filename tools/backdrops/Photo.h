#pragma once
#include <cmath>
#include <functional>
#include <memory>

#include "Flame.h"
#include "tools/models/Atlas.h"

struct TankShape;

// Follows light through a scene of solids and takes a picture, for what the player sees while nothing can
// move yet. Colours that are given as one sees them (Paint) are not yet `linear` light.
class Photo {
public:
    struct Surface {
        vec3 color;          // linear
        vec3 glow{0};        // light of its own
        float gloss = 0;     // 0 to 1
        bool leafy = false;  // lets light through
        float mirror = 0;    // 0 to 1: how clearly it shows what stands on it
        vec3 metal{0};       // what it throws back straight on, in its own colour
    };
    using Look = std::function<Surface(const Atlas::Spot&)>;
    struct Lamp {
        vec3 at;
        float radius;      // the larger, the softer its shadows
        vec3 color;        // what it gives where the camera looks
        float cone = 360;  // degrees that it shines into, straight down
        float beam = 0;    // how much of it is seen in the dusty air
    };
    struct Puff {  // of smoke or dust
        vec3 at;
        float radius, thickness;
        vec3 color;
        bool burns;
    };

    vec3 eye{0}, look{0};
    float degrees = 40;  // from the lower to the upper edge
    vec2 shift{0};       // of the middle, in heights of the picture
    std::vector<Lamp> lamps;
    std::function<vec3(vec3 way)> sky;
    vec3 haze{0};
    float clear = 100;       // metres after which much is lost in the haze
    float focus = INFINITY;  // metres beyond which all gets softer
    std::vector<Puff> puffs;
    std::vector<Flame> flames;  // before all smoke

    Photo();
    ~Photo();
    // The look is asked for places as the solid has them, before it was put here.
    // What is not `seen` itself still throws its shadow and is mirrored: something is drawn over its place
    // later.
    void add(const Solid& solid, const mat4& place, Look look, bool seen = true);
    Texture take(int width, int height, int rays);  // linear

private:
    class World;
    class Light;
    class Exposure;
    const std::unique_ptr<World> _world;
};

// Its paint, and its headlights as bright as they are told to be.
Photo::Look lookOf(const TankShape& tank, float lights);

// Linear light, of which what shines bleeds a little, to colours as one sees them.
void develop(Texture& picture);
