#pragma once
#include <string>

#include "tools/worldmap/Grid.h"

class Json;

// The land war's world, made in three steps: the terrain, the lands on it, and the painting of both
// (Painting.h).
namespace worldmap {

// The description of a world; tools/assets/worldmap.cpp explains its format.
struct Recipe {
    struct Range {
        Line line;
        float width, strength;
    };
    struct Seat {  // the point from which a land grows, with the land's name and size
        std::string name;
        size_t zone;
        vec2 place;
        int size;  // 1 to 3
    };

    explicit Recipe(const Json& json);

    uint32_t seed;
    std::vector<Line> shores;  // closed lines
    std::vector<Range> lakes, mountains, moors;
    std::vector<std::string> zones;
    std::vector<Seat> seats;
    vec2 compass;
    Line ships, fires;
};

struct Terrain {
    static constexpr int Step = 2;
    struct River {
        Line line;
        std::vector<float> widths;  // width at each point of `line`
    };

    explicit Terrain(const Recipe& recipe);

    FloatGrid fromSeats;  // distance in pixels from the nearest point where a land starts
    FloatGrid inland;     // distance in pixels from the water; negative on the water
    FloatGrid lake;       // positive on water that isn't the sea
    FloatGrid height;
    FloatGrid catchment;  // area in square pixels whose rain runs through a cell
    FloatGrid moor;       // strength from 0 to 1
    std::vector<River> rivers;
    FloatGrid stream;  // width of the widest river in a cell or its neighbours; 0 if there is none
};

struct Realm {
    struct Outline {
        std::string id;
        Line line;
    };
    struct Town {
        vec2 place;
        float scale;

        // How far a town reaches to its sides and down (halfOf) and up (roofOf), in pixels.
        static vec2 halfOf(int size) { return vec2(10, 7) + vec2(4.4f, 3) * float(size); }
        static float roofOf(int size) { return 10.5f + 4.7f * float(size); }
    };
    static constexpr int Sea = -1, Abroad = -2;

    Realm(const Recipe& recipe, const Terrain& terrain);

    Grid<int> owner;  // index of a seat, or one of the two constants above
    std::vector<Outline> zones, lands;
    // Each seat has one town in each list. `towns` are on the enlarged map, `landmarks` on the small map.
    std::vector<Town> towns, landmarks;
    std::vector<Line> roads;
};

}  // namespace worldmap
