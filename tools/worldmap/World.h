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
    struct Seat {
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
        std::vector<float> widths;  // at each point
    };

    explicit Terrain(const Recipe& recipe);

    FloatGrid fromSeats;  // distance in pixels from the nearest seat
    FloatGrid inland;     // distance in pixels from the water; negative on it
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

        // How far it reaches to its sides and down, and how far up.
        static vec2 halfOf(int size) { return vec2(10, 7) + vec2(4.4f, 3) * float(size); }
        static float roofOf(int size) { return 10.5f + 4.7f * float(size); }
    };
    static constexpr int Sea = -1, Abroad = -2;

    Realm(const Recipe& recipe, const Terrain& terrain);

    Grid<int> owner;  // index of a seat, or one of the two constants above
    std::vector<Outline> zones, lands;
    std::vector<Town> towns, landmarks;  // for the large and the small scale, one for each seat
    std::vector<Line> roads;
};

}  // namespace worldmap
