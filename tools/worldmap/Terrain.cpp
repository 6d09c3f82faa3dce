#include <queue>

#include "runtime/base/Error.h"
#include "runtime/base/Json.h"
#include "tools/worldmap/World.h"

namespace worldmap {

namespace {

// Ground within this many pixels of a land's starting point is dry land, even if the recipe puts the sea
// there.
constexpr float SeatRadius = 46;
constexpr float RiverCatchment = 3000;  // square pixels; water from a smaller area makes no visible river

Line lineOf(const Json& numbers) {
    Line line;
    for (size_t i = 0; i + 1 < numbers.array().size(); i += 2)
        line.emplace_back(numbers[i].number(), numbers[i + 1].number());
    if (line.empty()) throw Error("a line of the world map has no point");
    return line;
}

std::vector<Recipe::Range> rangesOf(const Json& list) {
    std::vector<Recipe::Range> ranges;
    for (const Json& range : list.array())
        ranges.push_back(
            {lineOf(range["line"]), float(range["width"].number()), float(range["strength"].number())});
    return ranges;
}

// Displaces a place, so that the straight lines of the recipe look natural.
vec2 wandering(vec2 p, uint32_t seed) {
    return p + 34.f * vec2(clouds(p, 130, 4, seed + 10), clouds(p, 130, 4, seed + 20));
}

float strengthAt(const std::vector<Recipe::Range>& ranges, vec2 p) {
    float strongest = 0;
    for (const Recipe::Range& range : ranges) {
        const float off = distanceTo(range.line, p) / range.width;
        strongest = std::max(strongest, range.strength * std::exp(-off * off));
    }
    return strongest;
}

// Determines where the water of each cell goes.
struct Drainage {
    std::vector<int> order;  // each cell comes after the one that takes its water
    Grid<int> taker;         // the cell that takes the water; -1 on water and at the edge of the painting
    FloatGrid catchment;

    // Floods the land from the water upwards, so that hollows have an outlet, too.
    Drainage(const FloatGrid& height, const FloatGrid& inland, uint32_t seed)
        : taker(height.step, -1), catchment(height.step, float(height.step * height.step)) {
        using Entry = std::pair<float, int>;
        std::priority_queue<Entry, std::vector<Entry>, std::greater<>> rising;
        FloatGrid level(height.step, -1);  // negative until the flood has reached a cell
        for (int cell = 0; cell < height.size(); ++cell) {
            const float dry = inland(height.middle(cell));
            if (dry > 0 && !height.isEdge(cell)) continue;
            level[cell] = dry > 0 ? height[cell] : 0;
            if (dry > -4.f * float(height.step)) rising.push({level[cell], cell});
        }
        std::vector<bool> flooded(height.size());
        while (!rising.empty()) {
            const int cell = rising.top().second;
            rising.pop();
            flooded[cell] = true;
            float steepest = 0;
            height.around(cell, [&](int next, float way) {
                if (level[next] < 0) {
                    level[next] = std::max(height[next], level[cell] + 1e-4f);
                    taker[next] = cell;
                    rising.push({level[next], next});
                } else if (flooded[next] && taker[cell] >= 0) {
                    // Adds chance, since valleys would run in only eight directions if water always took the
                    // steepest way.
                    const float slope =
                        (level[cell] - level[next]) / way * (0.35f + chance(cell, next, seed));
                    if (slope > steepest) steepest = slope, taker[cell] = next;
                }
            });
            if (taker[cell] >= 0) order.push_back(cell);
        }
        for (auto cell = order.rbegin(); cell != order.rend(); ++cell)
            catchment[taker[*cell]] += catchment[*cell];
    }
};

// Erodes the land until its slopes are in balance: uplift makes them steeper, and running water makes them
// flatter.
void erode(FloatGrid& height, const FloatGrid& uplift, const Drainage& drainage) {
    FloatGrid worn(height.step);
    for (int cell = 0; cell < height.size(); ++cell) {
        if (height.isEdge(cell)) worn[cell] = 30 * uplift(height.middle(cell));
    }
    for (const int cell : drainage.order) {
        const int taker = drainage.taker[cell];
        const vec2 p = height.middle(cell);
        const float slope = 7 * uplift(p) * std::pow(drainage.catchment[cell] + 24, -0.42f);
        worn[cell] = worn[taker] + slope * glm::distance(p, height.middle(taker));
    }
    for (int cell = 0; cell < height.size(); ++cell) {
        float sum = 0, count = 0;
        worn.around(cell, [&](int next, float) { sum += worn[next], ++count; });
        height[cell] = 0.4f * height[cell] + 0.42f * worn[cell] + 0.18f * sum / count;
    }
}

std::vector<Terrain::River> riversOf(const Drainage& drainage, uint32_t seed) {
    const FloatGrid& catchment = drainage.catchment;
    std::vector<Terrain::River> rivers;
    std::vector<bool> drawn(catchment.size());
    for (auto spring = drainage.order.rbegin(); spring != drainage.order.rend(); ++spring) {
        if (drawn[*spring] || catchment[*spring] < RiverCatchment) continue;
        Terrain::River river;
        for (int cell = *spring; cell >= 0; cell = drainage.taker[cell]) {
            river.line.push_back(catchment.middle(cell));
            river.widths.push_back(
                std::min(0.016f * std::sqrt(catchment[cell] - 0.6f * RiverCatchment), 5.f));
            if (drawn[cell]) break;
            drawn[cell] = true;
        }
        river.line = smoothed(std::move(river.line), 10);
        // Bends the rivers, which would be straight on level ground.
        for (vec2& p : river.line) p += 8.f * vec2(clouds(p, 34, 1, seed + 90), clouds(p, 34, 1, seed + 91));
        rivers.push_back(std::move(river));
    }
    return rivers;
}

// Turns water that is connected neither to the sea nor to a lake into dry land.
void fillPools(FloatGrid& inland, const FloatGrid& lake) {
    std::vector<bool> wet(inland.size());
    std::vector<int> fresh;
    const auto flood = [&](int cell) {
        if (wet[cell] || inland[cell] > 0) return;
        wet[cell] = true;
        fresh.push_back(cell);
    };
    for (int cell = 0; cell < inland.size(); ++cell) {
        if (inland.isEdge(cell) || lake[cell] > 0) flood(cell);
    }
    while (!fresh.empty()) {
        const int cell = fresh.back();
        fresh.pop_back();
        inland.around(cell, [&](int next, float) { flood(next); });
    }
    for (int cell = 0; cell < inland.size(); ++cell) {
        if (!wet[cell]) inland[cell] = std::max(inland[cell], 1.f);
    }
}

}  // namespace

Recipe::Recipe(const Json& json)
    : seed(uint32_t(json["seed"].number())),
      lakes(rangesOf(json["lakes"])),
      mountains(rangesOf(json["mountains"])),
      moors(rangesOf(json["moors"])),
      compass(lineOf(json["compass"])[0]),
      ships(lineOf(json["ships"])),
      fires(lineOf(json["fires"])) {
    for (const Json& shore : json["shores"].array()) {
        Line& line = shores.emplace_back(lineOf(shore));
        line.push_back(vec2(line[0]));
    }
    for (const auto& [zone, lands] : json["zones"].object()) {
        for (const auto& [name, seat] : lands.object())
            seats.push_back({name, zones.size(), lineOf(seat)[0], int(seat[2].number())});
        zones.push_back(zone);
    }
}

Terrain::Terrain(const Recipe& recipe) {
    const uint32_t seed = recipe.seed;
    const FloatGrid coast = FloatGrid::of(8, [&](vec2 p) {
        float dry = -1e6f;
        for (const Line& shore : recipe.shores)
            dry = std::max(dry, distanceTo(shore, p) * (encloses(shore, p) ? 1 : -1));
        return dry;
    });
    const FloatGrid lakes = FloatGrid::of(4, [&](vec2 p) {
        float wet = -1e6f;
        for (const Recipe::Range& one : recipe.lakes)
            wet = std::max(wet, one.width - distanceTo(one.line, p));
        return wet;
    });
    fromSeats = FloatGrid::of(8, [&](vec2 p) {
        float least = 1e6f;
        for (const Recipe::Seat& seat : recipe.seats) least = std::min(least, glm::distance(seat.place, p));
        return least;
    });
    const auto keptDry = [&](vec2 p) { return SeatRadius - fromSeats(p); };
    const auto ragged = [&](vec2 p) { return clouds(p, 34, 4, seed + 30); };
    lake = blurred(
        FloatGrid::of(
            Step, [&](vec2 p) { return std::min(lakes(wandering(p, seed)), -keptDry(p)) + 7 * ragged(p); }),
        4);
    inland = FloatGrid::of(Step, [&](vec2 p) {
        const float dry = coast(wandering(p, seed)) + 22 * clouds(p, 70, 2, seed + 35);
        return std::min(std::max(dry, keptDry(p)) + 27 * ragged(p), -lake(p));
    });
    fillPools(inland, lake);
    moor = FloatGrid::of(4, [&](vec2 p) { return strengthAt(recipe.moors, wandering(p, seed)); });
    const FloatGrid uplift = FloatGrid::of(4, [&](vec2 p) {
        const float hills = glm::smoothstep(-0.1f, 0.9f, clouds(p, 260, 3, seed + 40));
        return (0.035f + 0.13f * hills + 0.14f * moor(p) + strengthAt(recipe.mountains, wandering(p, seed))) *
               (1 + 0.45f * clouds(p, 50, 3, seed + 50));
    });

    // The large valleys are computed on a coarse grid, which is fast. The finer grids add their branches.
    height =
        FloatGrid::of(8, [&](vec2 p) { return 60 * uplift(p) + 6 * (1.3f + clouds(p, 110, 4, seed + 60)); });
    for (const auto& [step, rounds] : {std::pair(8, 24), {4, 8}, {Step, 3}}) {
        height = FloatGrid::of(step, [&](vec2 p) {
            return height(p) + float(step) * uplift(p) * (1 + clouds(p, 5.f * float(step), 2, seed + step));
        });
        for (int round = 1; round <= rounds; ++round) {
            const Drainage drainage(height, inland, seed);
            erode(height, uplift, drainage);
            if (step != Step || round != rounds) continue;
            catchment = drainage.catchment;
            rivers = riversOf(drainage, seed);
        }
    }
    stream = FloatGrid(Step);
    for (const River& river : rivers) {
        for (size_t i = 0; i < river.line.size(); ++i) {
            stream.around(stream.cellAt(river.line[i]),
                          [&](int cell, float) { stream[cell] = std::max(stream[cell], river.widths[i]); });
        }
    }
}

}  // namespace worldmap
