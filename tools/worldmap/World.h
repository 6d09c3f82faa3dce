#pragma once
#include <string>

#include "tools/worldmap/Grid.h"

class Json;

// The land war's world, made in three steps: the ground, the lands on it, and the painting of both
// (Painting.h).
namespace worldmap {

// tools/assets/worldmap.cpp tells how one is written.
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
    std::vector<Line> shores;  // closed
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

    Field fromSeats;  // pixels from the nearest
    Field inland;     // pixels from the water; below 0 on it
    Field lake;       // above 0 where the water is not the sea
    Field height;
    Field catchment;  // square pixels whose rain runs through a cell
    Field moor;       // 0 to 1
    std::vector<River> rivers;
    Field stream;  // how wide a river runs through a cell or its neighbours; 0 where none does
};

struct Realm {
    struct Outline {
        std::string id;
        Line line;
    };
    struct Town {
        vec2 place;
        float scale;

        // How far it reaches to its sides and down, and up.
        static vec2 halfOf(int size) { return vec2(10, 7) + vec2(4.4f, 3) * float(size); }
        static float roofOf(int size) { return 10.5f + 4.7f * float(size); }
    };
    static constexpr int Sea = -1, Abroad = -2;

    Realm(const Recipe& recipe, const Terrain& terrain);

    Grid<int> owner;  // a seat's index, or one of the two above
    std::vector<Outline> zones, lands;
    std::vector<Town> towns, landmarks;  // from near by and from afar, one for each seat
    std::vector<Line> roads;
};

}  // namespace worldmap
