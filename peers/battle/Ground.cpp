/*
 * Turns the drawing of a map into a grid of wall distances and reachable cells, and answers
 * questions about space and routes from it. The constructor works in a fixed order: `measure`
 * fills the distances, `flood` uses them to mark open cells, and `findPlaces` needs both, as well
 * as the final centre. Afterwards the queries only read this data. `path` tries a straight line
 * first and searches the grid only if that fails.
 */
#include "peers/battle/Ground.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <map>
#include <queue>

#include "data/rows/BattleRows.h"
#include "field/SvgParser.h"
#include "peers/hall/HallTables.h"
#include "runtime/base/Codecs.h"
#include "runtime/base/Error.h"
#include "runtime/system/Files.h"
#include "shell/QXUtility.h"

namespace arena {

namespace {

constexpr double CameraRoom = 25;  // free space behind a tank; with less, the camera would be too close
constexpr size_t MorePlaces = 18, RingBaseSize = 5;

// Returns 0 inside the wall. A point counts as inside if it lies to the left of, or on, every
// edge, which suits convex outlines with counterclockwise corners. For the edge from (0, 0) to (2,
// 0), the point (1, 1) passes, since 2 * 1 >= 0 * 1.
double distanceTo(const Outline& wall, Point point) {
    double nearest = QXUtility::FAR_AWAY;
    bool inside = true;
    for (size_t i = 0; i < wall.size(); ++i) {
        const Point a = wall[i], b = wall[(i + 1) % wall.size()];
        // Skips repeated corners, since an edge without length has no direction.
        if (a == b) continue;
        inside = inside && (b.x - a.x) * (point.y - a.y) >= (b.y - a.y) * (point.x - a.x);
        nearest = std::min(nearest, QXUtility::b2PointToLineDistance(a, b, point));
    }
    return inside ? 0 : nearest;
}

// Returns FAR_AWAY if there are no places yet.
double distanceTo(const std::vector<SpawnPoint>& places, Point point) {
    double nearest = QXUtility::FAR_AWAY;
    for (const SpawnPoint& place : places) nearest = std::min(nearest, glm::distance(place.position, point));
    return nearest;
}

MapLayout shippedLayout(uint32_t map) {
    const auto row = hall::table<DB_MAP_INFO>().find(&DB_MAP_INFO::map_id, map);
    if (!row) throw Error("[Ground] there is no map " + std::to_string(map));
    const std::string name = "assets/model/scene/" + row->name + "/" + row->name + ".svg";
    auto file = DiskFiles(appFolder(), {}, {}).read(Root::App, name);
    if (!file) throw Error("[Ground] file not found: " + name);
    MapLayout layout;
    SvgParser::parseSVG(view(unlzma(std::move(*file)).bytes), layout);
    return layout;
}

}  // namespace

// Angle 0 points along positive y, and angles grow counterclockwise: a quarter turn gives (-1, 0).
// `angleOf` is the inverse and accepts vectors of any length other than 0.
Point heading(double angle) { return {-std::sin(angle), std::cos(angle)}; }
double angleOf(Point direction) { return std::atan2(-direction.x, direction.y); }

const Ground& Ground::of(uint32_t map) {
    static std::map<uint32_t, Ground> shipped;  // entries are never removed, so references to them stay valid
    const auto known = shipped.find(map);
    // Loads a map on its first request. If loading throws, no entry is stored, and the next
    // request tries again.
    return (known != shipped.end() ? known : shipped.emplace(map, shippedLayout(map)).first)->second;
}

Ground::Ground(MapLayout drawn) : layout(std::move(drawn)) {
    for (const SpawnPoint& spawn : layout.playerSpawnPoints) {
        // The comparison serves as the index: 1 for the blue team, 0 for any other.
        bases[spawn.team == SpawnPoint::BLUE_TEAM].push_back(spawn);
        centre += spawn.position / double(layout.playerSpawnPoints.size());
    }
    // `flood` and `nearestOpen` read the first spawn point of base 0 without checking that it
    // exists.
    if (bases[0].empty() || bases[1].empty() || layout.svgPhysicalObjects.empty())
        throw Error("[Ground] the map has no walls, or no spawn points for one of the teams");
    measure();
    flood();
    // Must come after `flood`, since `nearestOpen` reads the open cells. The average of the spawn
    // points may lie inside a wall, so it is moved to open ground; a domination point is used as
    // it is.
    centre = layout.dominationPoints.empty() ? nearestOpen(centre) : layout.dominationPoints[0].position;
    findPlaces();
}

void Ground::measure() {
    const auto bounds = [](const Outline& outline, Point& lower, Point& upper) {
        for (const Point corner : outline) lower = glm::min(lower, corner), upper = glm::max(upper, corner);
    };
    // Starts from the centre, so that the grid covers it even if it lies outside all walls.
    Point upper = _corner = centre;
    for (const auto& wall : layout.svgPhysicalObjects) bounds(wall.outline, _corner, upper);
    // The extra columns put the last one beyond the walls. A width of 101 gives 50 + 2 = 52
    // columns, at offsets from 0 to 102.
    _columns = int((upper.x - _corner.x) / CELL) + 2;
    _rows = int((upper.y - _corner.y) / CELL) + 2;
    _clearance.assign(size_t(_columns) * _rows, FAR);
    for (const auto& wall : layout.svgPhysicalObjects) {
        Point low = wall.outline[0], high = low;
        bounds(wall.outline, low, high);
        // Cells farther than FAR from the wall's bounding box would keep their value anyway, so
        // they are skipped. `cellAt` keeps the range within the grid.
        const int first = cellAt(low - FAR), last = cellAt(high + FAR);
        for (int row = first / _columns; row <= last / _columns; ++row) {
            for (int cell = row * _columns + first % _columns; cell <= row * _columns + last % _columns;
                 ++cell)
                _clearance[cell] =
                    std::min<float>(_clearance[cell], distanceTo(wall.outline, middleOf(cell)));
        }
    }
}

// Marks the cells that a tank can reach from the first base. Cells at the edge are never open, so every open
// cell has eight neighbours.
void Ground::flood() {
    _open.assign(_clearance.size(), false);
    for (std::vector<int> next{cellAt(bases[0][0].position)}; !next.empty();) {
        const int cell = next.back(), column = cell % _columns, row = cell / _columns;
        next.pop_back();
        const bool rim = column == 0 || row == 0 || column == _columns - 1 || row == _rows - 1;
        // A cell can be on the stack several times, but is expanded only once. Rejecting the rim
        // before adding neighbours keeps all indices within the grid.
        if (rim || _open[cell] || _clearance[cell] < MIN_CLEARANCE) continue;
        _open[cell] = true;
        next.insert(next.end(), {cell - 1, cell + 1, cell - _columns, cell + _columns});
    }
}

void Ground::findPlaces() {
    std::vector<SpawnPoint> fit;
    for (int cell = 0; cell < int(_open.size()); ++cell) {
        const Point at = middleOf(cell);
        // The minimum distance to the centre also keeps `normalize` from getting a zero vector.
        if (!_open[cell] || _clearance[cell] < 5 || glm::distance(at, centre) < 30) continue;
        const Point ahead = glm::normalize(centre - at);
        if (isDrivable(at, at + ahead * 18.0) && isDrivable(at, at - ahead * CameraRoom, 1.5))
            fit.push_back({.position = at, .angle = angleOf(ahead)});
    }
    places = layout.playerSpawnPoints;
    // Each round adds the candidate whose nearest chosen place is farthest away, which spreads the
    // places over the map. Once chosen, a candidate has distance 0 and loses to those elsewhere.
    for (size_t i = 0; i < MorePlaces && !fit.empty(); ++i)
        places.push_back(
            std::ranges::max(fit, {}, [&](const auto& p) { return distanceTo(places, p.position); }));

    // Three teams start on a circle around the centre, so that all have the same distance to it.
    fit.insert(fit.end(), layout.playerSpawnPoints.begin(), layout.playerSpawnPoints.end());
    const double radius = distanceTo(layout.playerSpawnPoints, centre);
    for (size_t team = 0; team < ringBases.size(); ++team) {
        // The three directions are 120 degrees apart. Team 0 gets (0, -1), team 1 about (0.87,
        // 0.5) and team 2 about (-0.87, 0.5).
        const Point middle = centre + heading(std::numbers::pi * (1 + 2.0 * team / 3)) * radius;
        std::ranges::stable_sort(fit, {},
                                 [&](const SpawnPoint& p) { return glm::distance(p.position, middle); });
        // Takes the nearest places first, but keeps them at least 12 apart, so a base can end up
        // with fewer than RingBaseSize.
        for (const SpawnPoint& place : fit) {
            if (ringBases[team].size() < RingBaseSize && distanceTo(ringBases[team], place.position) >= 12)
                ringBases[team].push_back(place);
        }
    }
}

// Picks the nearest cell. Points outside the grid get a cell at its edge, which is never open.
// With the corner at (0, 0) and 10 columns, (5.2, 3.9) rounds to column 3 and row 2, so cell 23.
int Ground::cellAt(Point point) const {
    const Point at =
        glm::clamp(glm::round((point - _corner) / CELL), Point(0), Point(_columns - 1, _rows - 1));
    return int(at.y) * _columns + int(at.x);
}

Point Ground::middleOf(int cell) const { return _corner + Point(cell % _columns, cell / _columns) * CELL; }

double Ground::clearance(Point point) const {
    const double x = (point.x - _corner.x) / CELL, y = (point.y - _corner.y) / CELL;
    // Written as a negation so that NaN also gives 0. The upper limits leave room for the next
    // column and row, which are read below.
    if (!(x >= 0 && y >= 0 && x < _columns - 1 && y < _rows - 1)) return 0;
    const float* cell = &_clearance[int(y) * _columns + int(x)];
    const double u = x - int(x), v = y - int(y);
    // Blends the four surrounding cells by distance. Between values of 4 and 8, a quarter of the
    // way along, the result is 5.
    return (cell[0] * (1 - u) + cell[1] * u) * (1 - v) +
           (cell[_columns] * (1 - u) + cell[_columns + 1] * u) * v;
}

bool Ground::isOpen(Point point) const { return _open[cellAt(point)]; }

Point Ground::nearestOpen(Point point) const {
    // An open point is returned unchanged, not moved to the middle of its cell.
    if (isOpen(point)) return point;
    const Point from = middleOf(cellAt(point));
    for (double radius = CELL; radius < (_columns + _rows) * CELL; radius += CELL) {
        // Steps along the circle by an arc of half a cell, whatever the radius.
        for (double angle = 0; angle < 2 * std::numbers::pi; angle += CELL / radius / 2) {
            const int cell = cellAt(from + heading(angle) * radius);
            if (_open[cell]) return middleOf(cell);
        }
    }
    return bases[0][0].position;
}

// Returns whether a tank can drive there in a straight line. Ignores the first metres, since a tank that
// touches a wall can still drive away from it.
bool Ground::isDrivable(Point from, Point to, double room) const {
    const double length = glm::distance(from, to);
    for (double way = CELL; way < length;) {
        const double spare = clearance(from + (to - from) * (way / length)) - room;
        if (spare < 0) return false;
        // Moving by some distance can't bring a wall closer by more than that, so the spare room
        // can be skipped at once: with a clearance of 7.7 and a room of 2.7, it advances 5. The
        // minimum of 1 keeps the loop moving when little is spare.
        way += std::max(spare, 1.0);
    }
    // The loop may jump past the end, so the end is checked separately. This is also the only
    // check if both points are the same.
    return clearance(to) >= room;
}

std::vector<Point> Ground::path(Point from, Point to) const {
    to = nearestOpen(to);
    // The additional 0.5 rejects straight lines that would only just fit.
    if (isDrivable(from, to, MIN_CLEARANCE + 0.5)) return {to};
    const int start = cellAt(nearestOpen(from)), goal = cellAt(to);
    std::vector<float> cost(_open.size(), INFINITY);
    std::vector<int> before(_open.size(), -1);
    std::vector<char> done(_open.size(), false);
    using Entry = std::pair<float, int>;
    std::priority_queue<Entry, std::vector<Entry>, std::greater<>> next;
    cost[start] = 0;
    for (next.emplace(0, start); !next.empty() && !done[goal];) {
        const int cell = next.top().second;
        next.pop();
        // A cell is queued again whenever a cheaper way to it is found. The first entry taken out
        // settles it, and later ones are dropped.
        if (std::exchange(done[cell], true)) continue;
        for (int dy = -1; dy <= 1; ++dy) {
            for (int dx = -1; dx <= 1; ++dx) {
                const int beside = cell + dy * _columns + dx;
                if (!_open[beside] || done[beside]) continue;
                // Paths along a wall cost more, since a tank needs extra space to turn.
                const float step = (dx && dy ? 1.414f : 1.f) * CELL * (_clearance[beside] < 4.5 ? 2 : 1);
                if (cost[cell] + step >= cost[beside]) continue;
                cost[beside] = cost[cell] + step;
                before[beside] = cell;
                // Overestimates the remaining cost on purpose, which finds a slightly longer path many times
                // faster.
                next.emplace(cost[beside] + 1.4 * glm::distance(middleOf(beside), to), beside);
            }
        }
    }
    std::vector<Point> way{to};
    // Walks back from the goal to the start, whose predecessor is -1. The exact goal stands in for
    // the middle of its cell. If the search never reached the goal, the result is the goal alone.
    for (int cell = before[goal]; cell >= 0; cell = before[cell]) way.push_back(middleOf(cell));
    return way;
}

}  // namespace arena
