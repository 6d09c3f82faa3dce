/*
 * Finds out how layout units are mapped onto a screen from the name of its size. resolutionAtlas()
 * compares that name with the rows of one constant table, and DEVICE_RESOLUTION_DICT offers the
 * same rows to code that walks them, for example to test holds().
 */
#include "ui/core/UIResolutionAtlas.h"

#include <algorithm>

// Known screen sizes. An iOS device searches all rows, beginning with those of iOS devices. Other devices
// skip the rows of iOS devices.
static constexpr UIResolutionAtlas Atlases[]{
    {"IPHONE6P", {2208, 1242}, {2208, 1242}, {1.15 * 1.5, 1.15 * 1.5}},
    {"IPHONE6P_BIG", {2001, 1125}, {2001, 1125}, {1.0421875 * 1.5, 1.0416666666666667 * 1.5}},
    {"IPHONE6", {1334, 750}, {1334, 750}, {1.1742957746478873, 1.171875}},
    {"IPHONEX", {2436, 1125}, {2436, 1125}, {1.765625, 1.7578125}, 88},
    {"IPHONEXR", {1792, 828}, {1792, 828}, {1.4, 1.29375}, 64},
    {"IPADPRO11", {2388, 1668}, {2388, 1668}, {1.166015625 * 2, 1.0859375 * 2}},
    {"IPADPRO10", {2224, 1668}, {2224, 1668}, {1.0859375 * 2, 1.0859375 * 2}},
    {"IPADPRO", {2732, 2048}, {2732, 2048}, {1.333984375 * 2, 1.3333333333333333 * 2}},
    {"IPHONEXSMAX", {2688, 1242}, {2688, 1242}, {2.1, 1.940625}, 88},
    {"B20", {2960, 1600}, {1920, 1280}, {2, 2}},
    {"B15", {2160, 1200}, {1440, 960}, {1.5, 1.5}},
    {"M", {1480, 800}, {1024, 640}, {1, 1}},
    {"P20", {2400, 1080}, {2220, 1080}, {1.7, 1.7}},
    {"S10", {3120, 1440}, {3040, 1440}, {1.3333333333333333 * 1.7, 1.3333333333333333 * 1.7}},
};
const std::span<const UIResolutionAtlas> DEVICE_RESOLUTION_DICT = Atlases;

const UIResolutionAtlas* resolutionAtlas(std::string_view size) {
    // The match is exact, including case: "S10" finds its row, while "s10" gives null.
    const auto found = std::ranges::find(Atlases, size, &UIResolutionAtlas::size);
    // For an array the iterator is a plain pointer, so the result stays valid while the program
    // runs.
    return found == std::end(Atlases) ? nullptr : found;
}
