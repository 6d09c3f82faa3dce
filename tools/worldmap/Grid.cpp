/*
 * Blurs grids, makes noise, and measures, tests and smooths lines of points. The functions share
 * no state, so they can be called in any order.
 */
#include "tools/worldmap/Grid.h"

namespace worldmap {

FloatGrid blurred(FloatGrid field, int radius) {
    FloatGrid other = field;
    // The passes run down, across, down and across; two box blurs along each axis come close to a
    // soft bell shape. at() repeats the cells at the edge, so the divisor also holds there.
    for (int pass = 0; pass < 4; ++pass) {
        const int dx = pass % 2, dy = 1 - dx;
        for (int y = 0; y < field.height; ++y) {
            for (int x = 0; x < field.width; ++x) {
                float sum = 0;
                for (int i = -radius; i <= radius; ++i) sum += field.at(x + i * dx, y + i * dy);
                other[y * field.width + x] = sum / float(2 * radius + 1);
            }
        }
        std::swap(field, other);
    }
    return field;
}

float clouds(vec2 p, float size, int octaves, uint32_t seed) {
    float sum = 0, weight = 1.3f;
    p /= size;
    for (int octave = 0; octave < octaves; ++octave, ++seed, weight *= 0.55f) {
        // Rotates the place; otherwise, the grid would be visible.
        p = vec2(0.8f * p.x - 0.6f * p.y, 0.6f * p.x + 0.8f * p.y);
        const vec2 corner = glm::floor(p), t = glm::smoothstep(0.f, 1.f, p - corner);
        const int x = int(corner.x), y = int(corner.y);
        sum += weight * (glm::mix(glm::mix(chance(x, y, seed), chance(x + 1, y, seed), t.x),
                                  glm::mix(chance(x, y + 1, seed), chance(x + 1, y + 1, seed), t.x), t.y) -
                         0.5f);
        p *= 2.03f;
    }
    return sum;
}

float distanceTo(const Line& line, vec2 p) {
    float least = glm::distance(line[0], p);
    for (size_t i = 1; i < line.size(); ++i) {
        const vec2 way = line[i] - line[i - 1];
        // The lower bound keeps two equal points in a row from dividing by zero.
        const float along = glm::dot(p - line[i - 1], way) / std::max(glm::dot(way, way), 1e-6f);
        least = std::min(least, glm::distance(line[i - 1] + way * std::clamp(along, 0.f, 1.f), p));
    }
    return least;
}

bool encloses(const Line& polygon, vec2 p) {
    bool inside = false;
    vec2 a = polygon.back();
    for (const vec2 b : polygon) {
        // Counts the edges to the right of `p`: an odd number means inside. Level edges fail the
        // first test, so the division is never by zero. The polygon must not be empty.
        inside ^= (a.y > p.y) != (b.y > p.y) && p.x < a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x);
        a = b;
    }
    return inside;
}

Line smoothed(Line line, int passes) {
    for (int pass = 0; pass < passes; ++pass) {
        // Without this copy, each point would be averaged with a neighbour that has already moved.
        const Line before = line;
        for (size_t i = 1; i + 1 < line.size(); ++i)
            line[i] = (before[i - 1] + before[i + 1]) * 0.25f + before[i] * 0.5f;
    }
    return line;
}

}  // namespace worldmap
