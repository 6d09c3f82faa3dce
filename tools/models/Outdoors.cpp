/*
 * Defines the light and sky colours for three times of day and hands them out by name. `evening`
 * holds the full set, and the other two start from a copy of it and overwrite values, so whatever
 * they don't overwrite follows any change to the evening. All sets are built together at the first
 * lookup and then shared.
 */
#include "Outdoors.h"

#include <glm/geometric.hpp>
#include <map>

namespace {

Daylight evening() {
    // Here z is up, unlike in the models: `Mountains` uses it as the sun's height. After
    // normalizing it is about .46, so the sun stands about 28 degrees high. The fields must keep
    // the order in which `Daylight` declares them.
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
Daylight dusk() {
    // Only `sun` and `below` stay as in the evening.
    Daylight daylight = evening();
    // Red is over four times as strong as blue here, compared with about three times in the
    // evening.
    daylight.sunshine = {4.8f, 2.7f, 1.1f};
    daylight.low = {.4f, .48f, .9f};
    daylight.high = {.22f, .34f, .95f};
    daylight.haze = rgb(0xECBC98);
    daylight.horizon = rgb(0xFFB058);
    daylight.lee = rgb(0x8C9CB8);
    daylight.pale = rgb(0xFF9C64);
    daylight.middle = rgb(0xB07898);
    daylight.top = rgb(0x44509C);
    daylight.glow = rgb(0xFFB860);
    daylight.cloud = rgb(0xFFCC94);
    daylight.shade = rgb(0x6C7098);
    daylight.disc = 4;
    daylight.clouds = {{-15, 2.2f, 30, 7.6f, .1f}, {12, 2.4f, 14, 3, -.3f},     {62, 2.6f, 34, 6, -.4f},
                       {128, 2.6f, 30, 5.4f, .3f}, {168, 2.2f, 40, 7.6f, -.3f}, {244, 2.6f, 34, 6.4f, .3f},
                       {303, 2.4f, 36, 6.8f, -.3f}};
    // `Mountains` blends from `hills[1]` nearby to `hills[0]` far away, and tints woods with
    // `hills[2]`.
    daylight.hills[0] = rgb(0x5878A0);
    daylight.hills[1] = rgb(0x6C6C94);
    daylight.hills[2] = rgb(0x80704C);
    daylight.ridge = vec4(rgb(0xFFB070), .85f);
    daylight.cool = {.84f, .97f, 1.22f};
    daylight.warm = {1.26f, 1, .55f};
    return daylight;
}

// Cool and clear. The sun is not on the same side as in the evening.
Daylight morning() {
    Daylight daylight = evening();
    // As high as in the evening, but on the opposite side. `Mountains` uses absolute values of x
    // and y, so its light comes from the same side in both.
    daylight.sun = glm::normalize(vec3(.18f, .86f, .46f));
    daylight.sunshine = {4.4f, 3.2f, 1.65f};
    daylight.low = {.33f, .38f, .72f};
    daylight.high = {.2f, .32f, .84f};
    daylight.below = {.42f, .36f, .22f};
    daylight.haze = rgb(0xBEDCEC);
    daylight.horizon = rgb(0xFFF0CC);
    daylight.lee = rgb(0xA0C2DC);
    daylight.pale = rgb(0xD4ECE4);
    daylight.middle = rgb(0x84C8E4);
    daylight.top = rgb(0x2478C4);
    daylight.glow = rgb(0xFFF2C4);
    daylight.cloud = rgb(0xFFF6E4);
    daylight.shade = rgb(0x9CB8DC);
    daylight.disc = 6;
    daylight.clouds = {{-13, 2.6f, 22, 7, .1f},   {17, 2.8f, 16, 3.4f, -.3f},  {52, 3, 32, 6.2f, -.3f},
                       {98, 2.8f, 30, 5.8f, .3f}, {166, 2.6f, 36, 7.4f, -.3f}, {238, 3, 32, 6.2f, .3f},
                       {310, 2.8f, 34, 6.6f, .3f}};
    daylight.hills[0] = rgb(0x6094CC);
    daylight.hills[1] = rgb(0x5C9494);
    daylight.hills[2] = rgb(0x5C8444);
    daylight.ridge = vec4(rgb(0xFFF4D8), .8f);
    daylight.cool = {.92f, .95f, 1.34f};
    daylight.warm = {1.14f, 1.02f, .7f};
    return daylight;
}

}  // namespace

const Daylight& daylightNamed(const std::string& name) {
    static const std::map<std::string, Daylight> daylights{
        {"evening", evening()}, {"dusk", dusk()}, {"morning", morning()}};
    // Throws `std::out_of_range` for an unknown name. The reference stays valid until the program
    // ends, as the map is static and doesn't change.
    return daylights.at(name);
}
