#pragma once
#include <array>

#include "field/MapLayout.h"

namespace arena {

using Point = glm::dvec2;

Point heading(double angle);
double angleOf(Point direction);

// Navigation data of a shipped map: free space, starting places and paths.
class Ground {
public:
    static constexpr double MIN_CLEARANCE = 2.7;  // smallest distance between a tank's centre and a wall

    static const Ground& of(uint32_t map);  // throws if the map is no battlefield
    explicit Ground(MapLayout layout);

    const MapLayout layout;
    Point centre{0, 0};
    std::vector<SpawnPoint> places;                    // all over the map, for battles without teams
    std::array<std::vector<SpawnPoint>, 2> bases;      // for two teams, from the layout
    std::array<std::vector<SpawnPoint>, 3> ringBases;  // for three teams, on a circle around the centre

    double clearance(Point point) const;  // distance to the nearest wall, at most FAR
    bool isOpen(Point point) const;       // whether a tank can get there
    Point nearestOpen(Point point) const;
    // Whether a tank can drive there in a straight line.
    bool isDrivable(Point from, Point to, double room = MIN_CLEARANCE) const;
    // Returns the waypoints in reverse order: the goal first, the next one last.
    std::vector<Point> path(Point from, Point to) const;

private:
    static constexpr double CELL = 2, FAR = 12;

    int cellAt(Point point) const;
    Point middleOf(int cell) const;
    void measure();
    void flood();
    void findPlaces();

    Point _corner{0, 0};
    int _columns = 0, _rows = 0;
    std::vector<float> _clearance;
    std::vector<char> _open;
};

}  // namespace arena
