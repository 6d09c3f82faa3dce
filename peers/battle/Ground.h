#pragma once
#include <array>

#include "field/MapLayout.h"

namespace arena {

using Point = glm::dvec2;

Point heading(double angle);
double angleOf(Point direction);

// A shipped map as a driver sees it: where there is room, and how to get there.
class Ground {
public:
    static constexpr double ROOM = 2.7;  // from a tank's middle to a wall that it passes

    static const Ground& of(uint32_t map);  // throws for one that is no battlefield
    explicit Ground(MapLayout layout);

    const MapLayout layout;
    Point centre{0, 0};
    std::vector<SpawnPoint> places;                    // all over the map, for battles without teams
    std::array<std::vector<SpawnPoint>, 2> bases;      // of two teams, as the layout marks them
    std::array<std::vector<SpawnPoint>, 3> ringBases;  // of three

    double clearance(Point point) const;  // to the nearest wall, as far as it matters
    bool isOpen(Point point) const;       // a tank can get there
    Point nearestOpen(Point point) const;
    bool isDrivable(Point from, Point to, double room = ROOM) const;  // in a straight line
    std::vector<Point> path(Point from, Point to) const;              // the goal first, the next step last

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
