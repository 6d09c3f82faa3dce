#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <vector>

// The corners of a convex polygon in map space, counter-clockwise.
using Outline = std::vector<glm::dvec2>;

// A marked point of a map: where tanks or items appear, or the position of a bush or a zone.
struct SpawnPoint {
    static constexpr uint32_t NEUTRAL = 0, RED_TEAM = 1, BLUE_TEAM = 2;

    std::string name;
    uint32_t team = NEUTRAL;
    glm::dvec2 position{0, 0};
    double angle = 0;
};

struct Brushwood {
    std::string id;  // also the name of the bush's SpawnPoint and of its 3D model
};

struct SvgPhysicalObject {
    Outline outline;
    std::string userData;  // one of MapPhysicalObject's wall types
};

struct SvgBrushwoodObject {
    Outline outline;
    Brushwood userData;
};

// The contents of a map's SVG drawing, each list in the order in which SvgParser reads the file.
struct MapLayout {
    std::vector<SvgPhysicalObject> svgPhysicalObjects;
    std::vector<SpawnPoint> playerSpawnPoints, propSpawnPoints;
    std::vector<SvgBrushwoodObject> svgBrushwoodObjects;
    std::vector<SpawnPoint> brushwoodPoints, dominationPoints;
};
