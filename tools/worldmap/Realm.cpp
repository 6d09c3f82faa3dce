#include <functional>
#include <map>
#include <queue>

#include "runtime/base/Error.h"
#include "tools/worldmap/World.h"

namespace worldmap {

namespace {

// Ground that is more than this many pixels away from the starting points of all lands belongs to nobody.
constexpr float AbroadFrom = 170;
// All lands grow at the same time until they meet. For each step of its size, a land has a lead of this many
// pixels, so larger lands get more ground.
constexpr float HeadStart = 20;
// An outline may be this many pixels off the real border: fewer points cost less frame time.
constexpr float Tolerance = 0.42f;
constexpr float Blocked = 1e9f;

// Divides the map among the `Start` cells: each cell goes to the start that reaches it at the lowest cost.
struct CheapestPaths {
    struct Start {
        int cell, who;
        float cost;
    };
    Grid<int> who{Terrain::Step, Realm::Sea}, from{Terrain::Step, -1};
    FloatGrid cost{Terrain::Step, Blocked};

    template <class Price>
    CheapestPaths(const std::vector<Start>& starts, Price priceOfStep) {
        using Entry = std::pair<float, int>;
        std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
        for (const Start& start : starts) {
            who[start.cell] = start.who;
            open.push({cost[start.cell] = start.cost, start.cell});
        }
        while (!open.empty()) {
            const auto [paid, cell] = open.top();
            open.pop();
            if (paid > cost[cell]) continue;
            cost.around(cell, [&, paid = paid, cell = cell](int next, float way) {
                if (cost[next] <= paid) return;
                const float total = paid + priceOfStep(cell, next, way);
                if (total >= cost[next]) return;
                who[next] = who[cell];
                from[next] = cell;
                open.push({cost[next] = total, next});
            });
        }
    }

    Line wayHome(int cell) const {
        Line way;
        for (; cell >= 0; cell = from[cell]) way.push_back(from.middle(cell));
        return way;
    }
};

// Gives each cell to the most frequent owner around it, which removes very narrow strips of land.
Grid<int> tidied(const Grid<int>& owner) {
    Grid<int> tidy = owner;
    for (int cell = 0; cell < owner.size(); ++cell) {
        bool atBorder = false;
        owner.around(cell, [&](int next, float) { atBorder |= owner[next] != owner[cell]; });
        if (!atBorder) continue;
        std::map<int, int> votes;
        for (int i = 0; i < 25; ++i)
            ++votes[owner.at(cell % owner.width + i % 5 - 2, cell / owner.width + i / 5 - 2)];
        tidy[cell] = std::ranges::max_element(votes, {}, [](const auto& vote) { return vote.second; })->first;
    }
    return tidy;
}

// Adds the points after `first` up to `last` that are needed to keep the line within the tolerance.
void thin(const Line& line, size_t first, size_t last, Line& kept) {
    const Line chord{line[first], line[last]};
    size_t farthest = first;
    float most = Tolerance;
    for (size_t i = first + 1; i < last; ++i) {
        if (const float off = distanceTo(chord, line[i]); off > most) most = off, farthest = i;
    }
    if (farthest == first) return kept.push_back(line[last]);
    thin(line, first, farthest, kept);
    thin(line, farthest, last, kept);
}

// Simplifies a border between two owners. The result is the same from either end, so that neighbours meet
// without a gap.
Line eased(Line border, bool isCoast) {
    const bool backwards = std::pair(border[0].x, border[0].y) > std::pair(border.back().x, border.back().y);
    if (backwards) std::ranges::reverse(border);
    border = smoothed(std::move(border), isCoast ? 5 : 16);
    Line kept{border[0]};
    thin(border, 0, border.size() - 1, kept);
    if (backwards) std::ranges::reverse(kept);
    return kept;
}

float areaOf(const Line& polygon) {  // negative for a hole
    float twice = 0;
    for (size_t i = 1; i + 1 < polygon.size(); ++i) {
        const vec2 a = polygon[i] - polygon[0], b = polygon[i + 1] - polygon[0];
        twice += a.x * b.y - a.y * b.x;
    }
    return twice / 2;
}

// Returns the outlines of all areas whose owners `belongs` accepts, the largest first.
std::vector<Line> outlinesOf(const Grid<int>& owner, const std::function<bool(int)>& belongs) {
    using Corner = glm::ivec2;  // the top left corner of the cell with the same coordinates
    constexpr Corner Ways[]{{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
    constexpr Corner OnTheRight[]{{0, 0}, {-1, 0}, {-1, -1}, {0, -1}};
    const auto beside = [&](Corner corner, int way) {
        const Corner cell = corner + OnTheRight[way % 4];
        return owner.at(cell.x, cell.y);
    };
    const auto isJunction = [&](Corner corner) {
        int borders = 0;
        for (int way = 0; way < 4; ++way) borders += beside(corner, way) != beside(corner, way + 1);
        return borders > 2;
    };

    std::vector<Line> outlines;
    std::vector<bool> passed(owner.size());  // cells whose upper side is already part of an outline
    for (int cell = owner.width; cell < owner.size(); ++cell) {
        if (owner[cell] < 0 || passed[cell] || !belongs(owner[cell]) || belongs(owner[cell - owner.width]))
            continue;
        std::vector<Corner> ring;
        const Corner start{cell % owner.width, cell / owner.width};
        Corner corner = start;
        int way = 0;
        do {
            if (way == 0) passed[corner.y * owner.width + corner.x] = true;
            ring.push_back(corner);
            corner += Ways[way];
            way = (way + (!belongs(beside(corner, way)) ? 1 : belongs(beside(corner, way + 3)) ? 3 : 0)) % 4;
        } while (corner != start || way != 0);

        std::ranges::rotate(ring, std::ranges::find_if(ring, isJunction));
        ring.push_back(Corner(ring[0]));
        Line outline, border;
        for (size_t i = 0; i < ring.size(); ++i) {
            border.push_back(vec2(ring[i] * owner.step));
            if (i == 0 || (i + 1 < ring.size() && !isJunction(ring[i]))) continue;
            const Corner between = ring[i - border.size() / 2];
            const bool isCoast = std::ranges::any_of(
                std::array{0, 1, 2, 3}, [&](int way) { return beside(between, way) == Realm::Sea; });
            const Line piece = eased(border, isCoast);
            outline.insert(outline.end(), piece.begin(), piece.end() - 1);
            border = {border.back()};
        }
        if (areaOf(outline) > 400) outlines.push_back(std::move(outline));
    }
    std::ranges::stable_sort(outlines, std::greater{}, areaOf);
    return outlines;
}

// Divides the map into lands. Rivers and slopes slow the growth of a land, so most borders are there.
Grid<int> ownersOf(const Recipe& recipe, const Terrain& terrain) {
    FloatGrid toll = FloatGrid::of(
        Terrain::Step, [&](vec2 p) { return std::exp(1.1f * clouds(p, 26, 2, recipe.seed + 70)); });
    for (const Terrain::River& river : terrain.rivers) {
        for (size_t i = 0; i < river.line.size(); ++i) {
            toll.around(toll.cellAt(river.line[i]), [&](int cell, float) {
                toll[cell] = std::max(toll[cell], std::min(4 + 5 * river.widths[i], 16.f));
            });
        }
    }
    std::vector<CheapestPaths::Start> starts;
    for (int i = 0; const Recipe::Seat& seat : recipe.seats) {
        if (terrain.inland(seat.place) <= 0) throw Error(seat.name + " lies in the water");
        starts.push_back({toll.cellAt(seat.place), i++, -HeadStart * float(seat.size - 1)});
    }
    const auto isSea = [&](int cell) { return terrain.inland[cell] <= 0 && terrain.lake[cell] <= 0; };
    for (int cell = 0; cell < toll.size(); ++cell) {
        if (!isSea(cell) && (toll.isEdge(cell) || terrain.fromSeats(toll.middle(cell)) > AbroadFrom))
            starts.push_back({cell, Realm::Abroad, 0});
    }
    const CheapestPaths paths(starts, [&](int cell, int next, float way) {
        if (isSea(next)) return Blocked;
        return way * toll[next] + 1.2f * std::abs(terrain.height[next] - terrain.height[cell]);
    });
    return tidied(tidied(paths.who));
}

vec2 middleOf(const Line& outline) {
    vec2 low = outline[0], high = low;
    for (const vec2 p : outline) low = glm::min(low, p), high = glm::max(high, p);
    return (low + high) / 2.f;
}

// Finds a place for a town on free, level ground near `wanted`. The town gets smaller if that is necessary.
Realm::Town townAt(vec2 wanted, int size, float scale, const Terrain& terrain,
                   const std::function<bool(vec2)>& isFree) {
    Realm::Town best{};
    float least = Blocked;
    for (const float share : {1.f, 0.88f, 0.76f, 0.66f}) {
        const vec2 half = share * scale * Realm::Town::halfOf(size);
        const float roof = share * scale * Realm::Town::roofOf(size);
        for (int i = 0; i < 41 * 21; ++i) {
            const vec2 p = wanted + 4.f * vec2(i % 41 - 20, i / 41 - 10);
            float price = 160 * (1 - share) + 2 * terrain.height(p) + glm::distance(p, wanted);
            for (float y = -roof; y <= half.y && price < least; y += Terrain::Step) {
                for (float x = -half.x; x <= half.x; x += Terrain::Step) {
                    const vec2 there = p + vec2(x, y);
                    const bool isWet = terrain.stream[terrain.stream.cellAt(there)] > 1;
                    if (isWet || !isFree(there)) price += 0.85f;
                }
            }
            if (price < least) least = price, best = {p, share * scale};
        }
    }
    return best;
}

// Returns roads from town to town over the easiest passes. Omits a road if the way through a third town is
// hardly longer.
std::vector<Line> roadsOf(const Realm& realm, const Terrain& terrain, uint32_t seed) {
    const FloatGrid& height = terrain.height;
    std::vector<CheapestPaths::Start> starts;
    for (int i = 0; const Realm::Town& town : realm.towns)
        starts.push_back({height.cellAt(town.place), i++, 0});
    const CheapestPaths paths(starts, [&](int cell, int next, float way) {
        if (realm.owner[next] < 0 || terrain.inland[next] < 3) return Blocked;
        const float ground = std::exp(clouds(height.middle(next), 22, 1, seed + 80));
        return way * (ground + (terrain.catchment[next] > 3000 ? 4 : 0)) +
               9 * std::abs(height[next] - height[cell]);
    });
    std::map<std::pair<int, int>, std::tuple<float, int, int>> passes;
    for (int cell = 0; cell < height.size(); ++cell) {
        if (paths.who[cell] < 0) continue;
        height.around(cell, [&](int next, float) {
            if (paths.who[next] <= paths.who[cell]) return;
            const std::tuple pass(paths.cost[cell] + paths.cost[next], cell, next);
            auto& best = passes.try_emplace({paths.who[cell], paths.who[next]}, pass).first->second;
            best = std::min(best, pass);
        });
    }
    const auto costOf = [&](int a, int b) {
        const auto pass = passes.find(std::minmax(a, b));
        return pass == passes.end() ? Blocked : std::get<0>(pass->second);
    };
    std::vector<Line> roads;
    for (const auto& [ends, pass] : passes) {
        const auto& [cost, here, there] = pass;
        bool needed = true;
        for (int third = 0; third < int(realm.towns.size()); ++third)
            needed &= std::max(costOf(ends.first, third), costOf(third, ends.second)) >= cost;
        if (!needed) continue;
        Line road = paths.wayHome(here);
        std::ranges::reverse(road);
        std::ranges::copy(paths.wayHome(there), std::back_inserter(road));
        roads.push_back(smoothed(std::move(road), 14));
    }
    return roads;
}

}  // namespace

Realm::Realm(const Recipe& recipe, const Terrain& terrain) : owner(ownersOf(recipe, terrain)) {
    const auto isInside = [&](vec2 p, float margin, const auto& belongs) {
        return std::ranges::all_of(
            std::array{vec2(margin, 0), vec2(-margin, 0), vec2(0, margin), vec2(0, -margin)},
            [&](vec2 way) { return belongs(owner[owner.cellAt(p + way)]); });
    };
    // On the small map, the client writes the owner's name over the middle of each zone, but slightly higher
    // in the zone "EAST". A pixel of the painting is half a layout unit on this map.
    std::vector<vec2> labels;
    for (size_t zone = 0; zone < recipe.zones.size(); ++zone) {
        const auto pieces =
            outlinesOf(owner, [&](int who) { return who >= 0 && recipe.seats[who].zone == zone; });
        // A zone may consist of several pieces. Only the largest has a label; the others' ids end in _SMALL.
        for (const Line& piece : pieces)
            zones.push_back({recipe.zones[zone] + (&piece == &pieces[0] ? "" : "_SMALL"), piece});
        labels.push_back(middleOf(pieces[0]) - vec2(0, recipe.zones[zone] == "EAST" ? 50 : 0));
    }
    const auto isLabelled = [&](vec2 p) {
        return std::ranges::any_of(labels, [&](vec2 label) {
            const vec2 way = p - label;
            return std::abs(way.x) < 248 && way.y > -90 && way.y < 200;
        });
    };
    for (int i = 0; i < int(recipe.seats.size()); ++i) {
        const Recipe::Seat& seat = recipe.seats[i];
        const auto pieces = outlinesOf(owner, [&](int who) { return who == i; });
        if (pieces.empty()) throw Error(seat.name + " has no room");
        lands.push_back({seat.name, pieces[0]});
        // The client writes the name of the land across its middle, so the town must be elsewhere.
        const vec2 middle = middleOf(pieces[0]), name(9 + 2.2f * float(seat.name.size()), 14);
        const auto isFree = [&](vec2 p) {
            return glm::any(glm::greaterThan(glm::abs(p - middle), name)) &&
                   isInside(p, 4, [&](int who) { return who == i; });
        };
        const auto isInZone = [&](vec2 p) {
            return !isLabelled(p) &&
                   isInside(p, 6, [&](int who) { return who >= 0 && recipe.seats[who].zone == seat.zone; });
        };
        const vec2 below = middle + vec2(0, 16 + 1.4f * Town::roofOf(seat.size));
        towns.push_back(townAt(below, seat.size, 1.4f, terrain, isFree));
        // The small map shows only large towns, and none that a label would partly cover.
        Town& landmark = landmarks.emplace_back(
            townAt(towns[i].place, seat.size, 0.9f * float(seat.size - 1), terrain, isInZone));
        const vec2 half = landmark.scale * Town::halfOf(seat.size);
        for (const float x : {-half.x, half.x})
            for (const float y : {-landmark.scale * Town::roofOf(seat.size), half.y})
                if (isLabelled(landmark.place + vec2(x, y))) landmark.scale = 0;
    }
    roads = roadsOf(*this, terrain, recipe.seed);
}

}  // namespace worldmap
