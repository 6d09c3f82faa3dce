#include "Outdoors.h"

#include <glm/geometric.hpp>
#include <map>

namespace {

Hour evening() {
    return {.sun = glm::normalize(vec3(-.18f, -.86f, .46f)),
            .sunshine = {2.9f, 2, 1.15f},
            .low = {.56f, .5f, .78f},
            .high = {.3f, .42f, .94f},
            .below = {.36f, .27f, .2f},
            .haze = rgb(0xC2A78C),
            .horizon = rgb(0xF8C480),
            .pale = rgb(0xE9B690),
            .middle = rgb(0x9C9CA8),
            .top = rgb(0x3C5C88),
            .glow = rgb(0xFFD890),
            .cloud = rgb(0xFFD09A),
            .shade = rgb(0x75708C),
            .hills = {rgb(0xA99A9C), rgb(0x857F7C), rgb(0x68673F)},
            .cool = {.92f, .95f, 1.36f},
            .warm = {1.2f, 1, .62f}};
}

// The sun is about to go, and dust hangs in its last light.
Hour dusk() {
    Hour hour = evening();
    hour.sunshine = {3, 1.8f, 1};
    hour.low = {.74f, .6f, .94f};
    hour.high = {.42f, .46f, 1.04f};
    hour.haze = rgb(0xB98F80);
    hour.horizon = rgb(0xF59C5C);
    hour.pale = rgb(0xD98A70);
    hour.middle = rgb(0x8A6C86);
    hour.top = rgb(0x3A3C68);
    hour.glow = rgb(0xFFC070);
    hour.cloud = rgb(0xFFAE7C);
    hour.shade = rgb(0x66506E);
    hour.hills[0] = rgb(0x9A7C8A);
    hour.hills[1] = rgb(0x7E6468);
    hour.hills[2] = rgb(0x705C48);
    hour.cool = {1, .9f, 1.36f};
    hour.warm = {1.26f, .97f, .6f};
    return hour;
}

// Cool and clear, with the sun on the other side.
Hour morning() {
    Hour hour = evening();
    hour.sun = glm::normalize(vec3(.18f, .86f, .46f));
    hour.sunshine = {2.9f, 2.2f, 1.35f};
    hour.low = {.54f, .54f, .86f};
    hour.high = {.34f, .44f, 1.02f};
    hour.below = {.3f, .27f, .2f};
    hour.haze = rgb(0xB4C0B4);
    hour.horizon = rgb(0xF6E0A8);
    hour.pale = rgb(0xD2DCC4);
    hour.middle = rgb(0x7FB0BE);
    hour.top = rgb(0x2E6A92);
    hour.glow = rgb(0xFFEDB8);
    hour.cloud = rgb(0xFFF0CE);
    hour.shade = rgb(0xA2B8C2);
    hour.hills[0] = rgb(0x94AAB8);
    hour.hills[1] = rgb(0x72908E);
    hour.hills[2] = rgb(0x587050);
    hour.cool = {.92f, .95f, 1.34f};
    hour.warm = {1.14f, 1.02f, .7f};
    return hour;
}

}  // namespace

const Hour& hourNamed(const std::string& name) {
    static const std::map<std::string, Hour> hours{
        {"evening", evening()}, {"dusk", dusk()}, {"morning", morning()}};
    return hours.at(name);
}
