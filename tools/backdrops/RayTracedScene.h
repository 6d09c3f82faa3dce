#pragma once
#include <cmath>
#include <functional>
#include <memory>

#include "Flame.h"
#include "tools/models/Atlas.h"

struct TankShape;

// Renders a scene of solids by ray tracing, for pictures that need not move. The colours of a Paint are
// display colours; all others are linear light, see linear().
class RayTracedScene {
public:
    struct Surface {
        vec3 color;          // linear
        vec3 glow{0};        // light that it emits
        float gloss = 0;     // 0 to 1
        bool leafy = false;  // light passes through
        float mirror = 0;    // 0 to 1: how clearly it reflects
        vec3 metal{0};       // colour of a metal's reflections, if `mirror` isn't 0
    };
    using Look = std::function<Surface(const Atlas::Spot&)>;
    struct Lamp {
        vec3 at;
        float radius;      // larger lamps have softer shadows
        vec3 color;        // the light that reaches the point that the camera looks at
        float cone = 360;  // angle of the cone in degrees; it points straight down
        float beam = 0;    // how visible the beam is in dusty air
    };
    struct Puff {  // smoke, dust or fire
        vec3 at;
        float radius, thickness;
        vec3 color;
        bool burns;
    };

    vec3 eye{0}, look{0};
    float degrees = 40;  // vertical field of view
    vec2 shift{0};       // moves the picture's centre, in units of its height
    std::vector<Lamp> lamps;
    std::function<vec3(vec3 way)> sky;
    vec3 haze{0};
    float clear = 100;       // distance in metres at which haze hides most of a thing
    float focus = INFINITY;  // distance in metres beyond which everything is blurred
    std::vector<Puff> puffs;
    std::vector<Flame> flames;  // drawn over all smoke

    RayTracedScene();
    ~RayTracedScene();
    // `look` is called with positions in the solid's own coordinates. A solid that isn't `seen` still casts a
    // shadow and is reflected: something else is drawn in its place later.
    void add(const Solid& solid, const mat4& place, Look look, bool seen = true);
    Texture render(int width, int height, int rays);  // in linear light

private:
    class World;
    class Light;
    class Exposure;
    const std::unique_ptr<World> _world;
};

// Returns the paint of a tank. `lights` is the brightness of its headlights.
RayTracedScene::Look lookOf(const TankShape& tank, float lights);

// Converts linear light to display colours, with a glow around bright parts.
void develop(Texture& picture);
