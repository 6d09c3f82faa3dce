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
            .horizon = rgb(0xFFD283),
            .pale = rgb(0xFBC384),
            .middle = rgb(0xDCBBA2),
            .top = rgb(0x7C9CBC),
            .glow = rgb(0xFFD88C),
            .cloud = rgb(0xFFD6A0),
            .shade = rgb(0x8E86A4),
            .hills = {rgb(0xA598B4), rgb(0x8C8C80), rgb(0x75703F)},
            .disc = 5.2f,
            .clouds = {{-13, 2.6f, 27, 5.8f, -.25f, 0},
                       {7, 2.7f, 9, 1.5f, .3f, .3f},
                       {25, 2.8f, 15, 3, -.3f, .08f},
                       {46, 3, 20, 4.4f, .3f, .05f},
                       {74, 2.8f, 11, 1.5f, -.3f, .3f},
                       {122, 3, 22, 4, -.4f, 0},
                       {166, 2.6f, 28, 5.8f, .25f, 0},
                       {189, 2.7f, 9, 1.4f, 0, .3f},
                       {207, 2.8f, 14, 2.9f, .3f, .08f},
                       {228, 3, 23, 5, -.3f, 0},
                       {262, 2.8f, 13, 1.6f, .3f, .3f},
                       {304, 2.8f, 26, 5.4f, .2f, 0}},
            .streaks = .45f,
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
    hour.horizon = rgb(0xFF9C50);
    hour.pale = rgb(0xEE7C5C);
    hour.middle = rgb(0xA85A78);
    hour.top = rgb(0x4A3A70);
    hour.glow = rgb(0xFFB860);
    hour.cloud = rgb(0xFF9A66);
    hour.shade = rgb(0x6A4A70);
    hour.disc = 4;
    hour.clouds = {{-17, 2.4f, 30, 6.8f, .2f, 0},     {10, 2.8f, 12, 2.2f, .3f, .15f},
                   {50, 2.8f, 21, 4.4f, -.4f, .05f},  {76, 2.7f, 11, 1.7f, 0, .25f},
                   {128, 2.8f, 19, 3.6f, .3f, .05f},  {168, 2.4f, 31, 6.6f, -.3f, 0},
                   {195, 2.8f, 11, 1.8f, 0, .25f},    {232, 2.8f, 23, 5.2f, .3f, .05f},
                   {264, 2.7f, 12, 1.8f, -.2f, .25f}, {303, 2.6f, 29, 6, -.3f, 0}};
    hour.streaks = .85f;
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
    hour.horizon = rgb(0xF4F0D2);
    hour.pale = rgb(0xCBE4E0);
    hour.middle = rgb(0x8CC4DC);
    hour.top = rgb(0x4A94C4);
    hour.glow = rgb(0xFFF2C4);
    hour.cloud = rgb(0xF4E8D4);
    hour.shade = rgb(0x8C9CC4);
    hour.disc = 6;
    hour.clouds = {
        {-19, 2.7f, 27, 5.8f, -.1f, 0},    {9, 3.4f, 14, 2.7f, -.3f, .1f},   {24, 3.1f, 8, 1.2f, .3f, .3f},
        {48, 3.2f, 19, 4.4f, -.3f, .05f},  {70, 3.6f, 11, 2, .2f, .12f},     {96, 3, 20, 4.6f, .3f, .05f},
        {126, 3.4f, 14, 2.4f, -.2f, .12f}, {167, 2.9f, 24, 5.8f, -.3f, 0},   {191, 3.6f, 11, 2, .3f, .15f},
        {222, 3.1f, 20, 4.6f, .3f, .05f},  {254, 2.8f, 11, 1.5f, -.2f, .3f}, {310, 2.9f, 22, 5, .3f, .05f},
        {332, 3.6f, 9, 1.7f, 0, .2f}};
    hour.hills[0] = rgb(0x86A6C2);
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
