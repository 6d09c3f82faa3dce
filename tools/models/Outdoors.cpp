#include "Outdoors.h"

#include <glm/geometric.hpp>
#include <map>

namespace {

Hour evening() {
    return {.sun = glm::normalize(vec3(-.18f, -.86f, .46f)),
            .sunshine = {2.6f, 1.74f, 1.06f},
            .low = {.27f, .27f, .33f},
            .high = {.12f, .22f, .46f},
            .below = {.1f, .075f, .04f},
            .haze = rgb(0xB9A88E),
            .horizon = rgb(0xC9AE8B),
            .middle = rgb(0x7F9AAA),
            .top = rgb(0x34597F),
            .glow = rgb(0xFFD998),
            .cloud = rgb(0xF3DDBD)};
}

// A little later and warmer.
Hour dusk() {
    Hour hour = evening();
    hour.sunshine *= vec3(1.1f, 1, .9f);
    hour.haze = rgb(0xBDA588);
    hour.horizon = rgb(0xD0A980);
    hour.middle = rgb(0x8C97A2);
    hour.glow = rgb(0xFFCF88);
    hour.cloud = rgb(0xF5D5B2);
    return hour;
}

// Cool, with the sun on the other side.
Hour morning() {
    Hour hour = evening();
    hour.sun = glm::normalize(vec3(.18f, .86f, .46f));
    hour.sunshine = {2.4f, 1.82f, 1.3f};
    hour.low = {.27f, .3f, .37f};
    hour.haze = rgb(0xB3B0A2);
    hour.horizon = rgb(0xCBBEA4);
    hour.middle = rgb(0x86A6B6);
    hour.top = rgb(0x3A6A92);
    hour.glow = rgb(0xFFE6B8);
    hour.cloud = rgb(0xF2E8D6);
    return hour;
}

}  // namespace

const Hour& hourNamed(const std::string& name) {
    static const std::map<std::string, Hour> hours{
        {"evening", evening()}, {"dusk", dusk()}, {"morning", morning()}};
    return hours.at(name);
}
