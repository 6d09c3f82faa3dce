#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include <glm/glm.hpp>

#include "tools/models/Dice.h"

namespace worldmap {

using glm::vec2;
using glm::vec3;
using Line = std::vector<vec2>;

// The size of the painting. All lengths in this folder are in pixels of the painting.
constexpr int Width = 3788, Height = 2048;

// A value for each square of `step` pixels.
template <class T>
struct Grid {
    int step = 1, width = 0, height = 0;
    std::vector<T> cells;

    Grid() = default;
    explicit Grid(int step, T value = {})
        : step(step),
          width((Width + step - 1) / step),
          height((Height + step - 1) / step),
          cells(size_t(width) * height, value) {}
    template <class Function>
    static Grid of(int step, Function valueAt) {
        Grid grid(step);
        for (int i = 0; i < grid.size(); ++i) grid[i] = valueAt(grid.middle(i));
        return grid;
    }

    int size() const { return width * height; }
    T& operator[](int cell) { return cells[cell]; }
    const T& operator[](int cell) const { return cells[cell]; }
    const T& at(int x, int y) const {  // outside the grid, returns the nearest cell
        return cells[std::clamp(y, 0, height - 1) * width + std::clamp(x, 0, width - 1)];
    }
    vec2 middle(int cell) const { return (vec2(cell % width, cell / width) + 0.5f) * float(step); }
    int cellAt(vec2 p) const { return int(&at(int(p.x) / step, int(p.y) / step) - cells.data()); }
    bool isEdge(int cell) const {
        const int x = cell % width, y = cell / width;
        return x == 0 || y == 0 || x == width - 1 || y == height - 1;
    }

    // Interpolates between the centres of the cells.
    T operator()(vec2 p) const {
        const vec2 place = p / float(step) - 0.5f;
        const int x = int(place.x + 1) - 1, y = int(place.y + 1) - 1;
        const vec2 t = place - vec2(x, y);
        return glm::mix(glm::mix(at(x, y), at(x + 1, y), t.x), glm::mix(at(x, y + 1), at(x + 1, y + 1), t.x),
                        t.y);
    }

    // Calls `visit` with each of the eight cells around one, and the distance to it in pixels.
    template <class Function>
    void around(int cell, Function visit) const {
        const int x = cell % width, y = cell / width;
        for (int dy = y > 0 ? -1 : 0; dy <= (y < height - 1); ++dy) {
            for (int dx = x > 0 ? -1 : 0; dx <= (x < width - 1); ++dx) {
                if (dx || dy) visit(cell + dy * width + dx, step * (dx && dy ? 1.4142f : 1));
            }
        }
    }
};
using FloatGrid = Grid<float>;

FloatGrid blurred(FloatGrid field, int radius);  // `radius` is in cells

// Returns noise of about -1 to 1, whose largest clouds are `size` pixels wide. It is the same on every
// machine.
float clouds(vec2 p, float size, int octaves, uint32_t seed);

float distanceTo(const Line& line, vec2 p);
bool encloses(const Line& polygon, vec2 p);
Line smoothed(Line line, int passes);  // the ends stay in place

}  // namespace worldmap
