#include "Outdoors.h"

#include <glm/geometric.hpp>
#include <map>

namespace {

Hour evening() {
    return {.sun = glm::normalize(vec3(-.18f, -.86f, .46f)),
            .sunshine = {2.75f, 1.76f, 1},
            .low = {.23f, .27f, .38f},
            .high = {.12f, .25f, .58f},
            .below = {.1f, .075f, .04f},
            .haze = rgb(0xB6B6AC),
            .horizon = rgb(0xEBC796),
            .pale = rgb(0xE6D6B4),
            .middle = rgb(0x8FB2C2),
            .top = rgb(0x3B688F),
            .glow = rgb(0xFFDC9C),
            .cloud = rgb(0xFFE4B8),
            .shade = rgb(0x8C93A8),
            .hills = {rgb(0x9DA9B4), rgb(0x84928F), rgb(0x757F62)}};
}

// A little later and warmer.
Hour dusk() {
    Hour hour = evening();
    hour.sunshine *= vec3(1.1f, 1, .9f);
    hour.haze = rgb(0xBFB3A6);
    hour.horizon = rgb(0xF0BE86);
    hour.pale = rgb(0xEDCFA6);
    hour.middle = rgb(0x9FAEBC);
    hour.top = rgb(0x466A92);
    hour.glow = rgb(0xFFD08A);
    hour.cloud = rgb(0xFFD9A8);
    return hour;
}

// Cool, with the sun on the other side.
Hour morning() {
    Hour hour = evening();
    hour.sun = glm::normalize(vec3(.18f, .86f, .46f));
    hour.sunshine = {2.4f, 1.82f, 1.3f};
    hour.low = {.24f, .3f, .41f};
    hour.haze = rgb(0xB2BCB8);
    hour.horizon = rgb(0xE8D6B0);
    hour.pale = rgb(0xDCE0CC);
    hour.middle = rgb(0x8FBACB);
    hour.top = rgb(0x3D78A2);
    hour.glow = rgb(0xFFEABC);
    hour.cloud = rgb(0xFFF2DA);
    return hour;
}

}  // namespace

const Hour& hourNamed(const std::string& name) {
    static const std::map<std::string, Hour> hours{
        {"evening", evening()}, {"dusk", dusk()}, {"morning", morning()}};
    return hours.at(name);
}
