/*
 * Turns each lump into a bumpy ball with a flat underside, made of 20 facets or, if it is fine,
 * 80, and hands those not buried in other lumps to `facet`. The dice are drawn twice per lump in
 * list order, so a lump added at the end leaves the shapes before it as they were.
 */
#include "Lumps.h"

#include <glm/gtc/noise.hpp>

void heap(const std::vector<Lump>& lumps, float down, Dice& dice,
          const std::function<void(const Lump&, vec3 a, vec3 b, vec3 c, vec3 normal)>& facet) {
    const float g = 1.618f;
    const vec3 corners[]{{-1, g, 0},  {1, g, 0},  {-1, -g, 0}, {1, -g, 0}, {0, -1, g},  {0, 1, g},
                         {0, -1, -g}, {0, 1, -g}, {g, 0, -1},  {g, 0, 1},  {-g, 0, -1}, {-g, 0, 1}};
    constexpr int faces[][3]{{0, 11, 5}, {0, 5, 1},  {0, 1, 7},   {0, 7, 10}, {0, 10, 11},
                             {1, 5, 9},  {5, 11, 4}, {11, 10, 2}, {10, 7, 6}, {7, 1, 8},
                             {3, 9, 4},  {3, 4, 2},  {3, 2, 6},   {3, 6, 8},  {3, 8, 9},
                             {4, 9, 5},  {2, 4, 11}, {6, 2, 10},  {8, 6, 7},  {9, 8, 1}};
    for (const Lump& lump : lumps) {
        const float turn = dice(0, 6.28f), c = std::cos(turn), s = std::sin(turn), seed = dice(0, 50);
        // The bumps depend only on the corner's direction and the lump's seed, so facets that
        // share a corner meet without a crack. `down` is in units of the lump's size.
        const auto place = [&](vec3 corner) {
            const vec3 p =
                glm::normalize(corner) * (1 + .13f * glm::simplex(glm::normalize(corner) * 1.3f + seed));
            const vec3 turned(c * p.x - s * p.y, s * p.x + c * p.y, std::max(p.z, -down));
            return lump.at + turned * lump.size;
        };
        // The limit is below 1 because the noise can pull the surface in by about .13.
        const auto isInside = [&](vec3 p) {
            for (const Lump& other : lumps) {
                if (&other != &lump && glm::length((p - other.at) / other.size) < .86f &&
                    p.z > other.at.z - down * other.size.z)
                    return true;
            }
            return false;
        };
        const auto one = [&](vec3 a, vec3 b, vec3 c) {
            a = place(a), b = place(b), c = place(c);
            const vec3 across = glm::cross(b - a, c - a), normal = glm::normalize(across);
            if (glm::length(across) < 1e-3f * glm::dot(lump.size, lump.size)) return;
            if (isInside(a) && isInside(b) && isInside(c)) return;
            // The normal is made to point away from the lump's middle, but the corners keep their
            // order, so `facet` can't tell the front from that order.
            facet(lump, a, b, c, glm::dot(normal, a + b + c - 3.f * lump.at) < 0 ? -normal : normal);
        };
        for (const auto& face : faces) {
            const vec3 a = corners[face[0]], b = corners[face[1]], c = corners[face[2]];
            if (lump.fine) {
                // The sum a + b needs no halving, since place() uses only its direction.
                one(a, a + b, a + c);
                one(b, b + c, a + b);
                one(c, a + c, b + c);
                one(a + b, b + c, a + c);
            } else {
                one(a, b, c);
            }
        }
    }
}
