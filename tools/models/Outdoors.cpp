#include "Outdoors.h"

#include <glm/geometric.hpp>
#include <map>

namespace {

Hour evening() {
    return {.sun = glm::normalize(vec3(-.18f, -.86f, .46f)),
            .sunshine = {3.5f, 2.3f, 1.2f},
            .low = {.38f, .36f, .64f},
            .high = {.17f, .27f, .7f},
            .below = {.36f, .27f, .2f},
            .haze = rgb(0xE4D0AC),
            .horizon = rgb(0xFFD080),
            .lee = rgb(0xD8C4BC),
            .pale = rgb(0xFFD498),
            .middle = rgb(0xDCD4BC),
            .top = rgb(0x3880C0),
            .glow = rgb(0xFFE09C),
            .cloud = rgb(0xFFE8C0),
            .shade = rgb(0xB49CBC),
            .hills = {rgb(0x94B6E4), rgb(0x748C68), rgb(0x788040)},
            .ridge = vec4(rgb(0xFFC094), .85f),
            .disc = 5.2f,
            .clouds = {{-15, 2.4f, 28, 7.6f, .1f},
                       {11, 2.6f, 14, 3, -.3f},
                       {62, 2.6f, 34, 6.4f, -.3f},
                       {122, 2.6f, 32, 6, -.4f},
                       {166, 2.4f, 38, 7.6f, .3f},
                       {242, 2.6f, 34, 6.4f, .3f},
                       {302, 2.6f, 36, 6.8f, .2f}},
            .cool = {.92f, .95f, 1.36f},
            .warm = {1.17f, 1.01f, .68f}};
}

// Shortly before sunset, with dust in the light.
Hour dusk() {
    Hour hour = evening();
    hour.sunshine = {4.8f, 2.7f, 1.1f};
    hour.low = {.4f, .48f, .9f};
    hour.high = {.22f, .34f, .95f};
    hour.haze = rgb(0xECBC98);
    hour.horizon = rgb(0xFFB058);
    hour.lee = rgb(0x8C9CB8);
    hour.pale = rgb(0xFF9C64);
    hour.middle = rgb(0xB07898);
    hour.top = rgb(0x44509C);
    hour.glow = rgb(0xFFB860);
    hour.cloud = rgb(0xFFCC94);
    hour.shade = rgb(0x6C7098);
    hour.disc = 4;
    hour.clouds = {{-15, 2.2f, 30, 7.6f, .1f}, {12, 2.4f, 14, 3, -.3f},     {62, 2.6f, 34, 6, -.4f},
                   {128, 2.6f, 30, 5.4f, .3f}, {168, 2.2f, 40, 7.6f, -.3f}, {244, 2.6f, 34, 6.4f, .3f},
                   {303, 2.4f, 36, 6.8f, -.3f}};
    hour.hills[0] = rgb(0x5878A0);
    hour.hills[1] = rgb(0x6C6C94);
    hour.hills[2] = rgb(0x80704C);
    hour.ridge = vec4(rgb(0xFFB070), .85f);
    hour.cool = {.84f, .97f, 1.22f};
    hour.warm = {1.26f, 1, .55f};
    return hour;
}

// Cool and clear, with the sun on the other side.
Hour morning() {
    Hour hour = evening();
    hour.sun = glm::normalize(vec3(.18f, .86f, .46f));
    hour.sunshine = {4.4f, 3.2f, 1.65f};
    hour.low = {.33f, .38f, .72f};
    hour.high = {.2f, .32f, .84f};
    hour.below = {.42f, .36f, .22f};
    hour.haze = rgb(0xBEDCEC);
    hour.horizon = rgb(0xFFF0CC);
    hour.lee = rgb(0xA0C2DC);
    hour.pale = rgb(0xD4ECE4);
    hour.middle = rgb(0x84C8E4);
    hour.top = rgb(0x2478C4);
    hour.glow = rgb(0xFFF2C4);
    hour.cloud = rgb(0xFFF6E4);
    hour.shade = rgb(0x9CB8DC);
    hour.disc = 6;
    hour.clouds = {{-13, 2.6f, 22, 7, .1f},   {17, 2.8f, 16, 3.4f, -.3f},  {52, 3, 32, 6.2f, -.3f},
                   {98, 2.8f, 30, 5.8f, .3f}, {166, 2.6f, 36, 7.4f, -.3f}, {238, 3, 32, 6.2f, .3f},
                   {310, 2.8f, 34, 6.6f, .3f}};
    hour.hills[0] = rgb(0x6094CC);
    hour.hills[1] = rgb(0x5C9494);
    hour.hills[2] = rgb(0x5C8444);
    hour.ridge = vec4(rgb(0xFFF4D8), .8f);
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
