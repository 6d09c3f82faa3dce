/*
 * Turns the 3D shape of a tank into two flat, partly transparent pictures that differ only in the
 * part that is lit. The faces turned to a fixed eye are projected to outlines, which are then
 * scaled to the canvas and rasterised once into a grid of samples that keeps the nearest face at
 * each place. Both pictures are coloured from that one grid, so their shapes match exactly. The
 * outlines must be fitted before the grid is filled, because filling takes their coordinates as
 * sample positions.
 */
#include <algorithm>

#include "Assets.h"
#include "runtime/display/Image.h"
#include "tools/models/TankShape.h"
#include "tools/models/Texture.h"

// Pictures of each tank as a glass model. On them, the technology page shows whether a technology is for the
// turret or the hull, by lighting that part.

namespace {

constexpr int Density = 2, Width = 448, Height = 210;
constexpr int Subpixels = 2;  // samples per pixel in each direction

struct Piece {
    std::vector<vec3> outline;  // in the picture; z is the inverse of the distance
    vec3 normal;
    float facing;  // how much it faces the viewer, 0 to 1
    bool isTurret;
};

std::vector<Piece> piecesOf(const TankShape& tank) {
    const vec3 eye(9.6f, 6.6f, 3.9f), to(.25f, 0, 1.02f);
    const mat4 view = glm::lookAt(eye, to, vec3(0, 0, 1));
    std::vector<Piece> pieces;
    for (const Solid* part : {&tank.body, &tank.upper}) {
        for (const Face& face : part->faces) {
            const vec3 normal = face.normal();
            const float facing = glm::dot(normal, glm::normalize(eye - face.points[0]));
            // Drops faces that are edge-on or turned away, so the far side doesn't show through
            // the glass.
            if (facing <= 0) continue;
            Piece& piece = pieces.emplace_back(Piece{{}, normal, facing, part == &tank.upper});
            for (const vec3& point : face.points) {
                const vec3 seen(view * vec4(point, 1));
                // The view looks along negative z, so -seen.z is the depth. The inverse depth,
                // unlike the depth itself, changes linearly across a projected face, so `fill` may
                // interpolate it. y is flipped because rows count downwards.
                piece.outline.push_back(vec3(seen.x, -seen.y, 1) / -seen.z);
            }
        }
    }
    return pieces;
}

// Makes the tank as large as the picture and its margins allow, and puts it at the lower edge.
void fit(std::vector<Piece>& pieces) {
    vec2 low(INFINITY), high(-INFINITY);
    for (const Piece& piece : pieces) {
        for (const vec2 point : piece.outline) low = glm::min(low, point), high = glm::max(high, point);
    }
    constexpr float Margin = 6, Above = 12;
    const vec2 room(Width - 2 * Margin, Height - Margin - Above), size = high - low;
    // One scale for both directions keeps the proportions. An outline of 2 by 1 gets min(436 / 2,
    // 192 / 1) = 192 and covers x from 32 to 416 and y from 12 to 204.
    const float scale = std::min(room.x / size.x, room.y / size.y);
    const vec2 corner((Width - size.x * scale) / 2, Height - Margin - size.y * scale);
    for (Piece& piece : pieces) {
        for (vec3& point : piece.outline)
            point = vec3((corner + (vec2(point) - low) * scale) * float(Density * Subpixels), point.z);
    }
}

struct Sample {
    // An inverse distance, so larger is closer, and 0 loses to every face in front of the eye.
    float near = 0;
    const Piece* piece = nullptr;
};

class Drawing {
public:
    // Splits each outline into a fan of triangles around its first point, which suits convex
    // faces. The samples keep pointers into `pieces`, so that vector must outlive the drawing and
    // stay unchanged.
    explicit Drawing(const std::vector<Piece>& pieces) {
        for (const Piece& piece : pieces) {
            for (size_t i = 2; i < piece.outline.size(); ++i)
                fill(piece, piece.outline[0], piece.outline[i - 1], piece.outline[i]);
        }
    }

    Image picture(bool litTurret) const {
        Texture picture(Wide, High);
        for (int y = 0; y < High; ++y) {
            for (int x = 0; x < Wide; ++x) {
                const Piece* piece = at(x, y).piece;
                const bool lit = piece && piece->isTurret == litTurret;
                const vec3 glass = lit ? rgb(0x4FC8FF) : rgb(0x2A86C4),
                           edge = lit ? rgb(0xD8F6FF) : rgb(0x6CC0EC);
                // Glass is brighter at a grazing angle.
                const float rim = piece ? 1 - piece->facing : 0, beam = y / (3 * Subpixels) % 2 ? 1 : .8f;
                // Lines replace the glass colour. Elsewhere `beam` dims every other band of six
                // rows of samples, and a sample without a piece gets alpha 0.
                if (isEdge(x, y))
                    picture.at(x, y) = vec4(edge, lit ? .95f : .6f);
                else
                    picture.at(x, y) =
                        vec4(glass, piece ? beam * (lit ? .4f + .4f * rim : .2f + .3f * rim) : 0);
            }
        }
        Image image = *Image::decode(picture.reduced(Subpixels).png(true));
        image.setDensity(Density);
        return image;
    }

private:
    static constexpr int Wide = Width * Density * Subpixels, High = Height * Density * Subpixels;

    // Places outside the grid read the nearest border sample, so `isEdge` can look past the border
    // without drawing a line along it.
    const Sample& at(int x, int y) const {
        return _samples[size_t(std::clamp(y, 0, High - 1)) * Wide + std::clamp(x, 0, Wide - 1)];
    }

    void fill(const Piece& piece, vec3 a, vec3 b, vec3 c) {
        const vec2 u(b - a), v(c - a);
        const float area = u.x * v.y - u.y * v.x;
        // A triangle seen edge-on covers nothing, and its area is a divisor below.
        if (std::abs(area) < 1e-6f) return;
        const vec3 low = glm::min(a, glm::min(b, c)), high = glm::max(a, glm::max(b, c));
        for (int y = std::max(0, int(low.y)); y <= std::min(High - 1, int(high.y)); ++y) {
            for (int x = std::max(0, int(low.x)); x <= std::min(Wide - 1, int(high.x)); ++x) {
                const vec2 p = vec2(x, y) + .5f - vec2(a);
                // The weights of `b` and `c` at the sample's centre. Dividing by the signed area
                // makes them valid for either winding.
                const float s = (p.x * v.y - p.y * v.x) / area, t = (u.x * p.y - u.y * p.x) / area;
                const float near = a.z + s * (b.z - a.z) + t * (c.z - a.z);
                Sample& sample = _samples[size_t(y) * Wide + x];
                if (s >= 0 && t >= 0 && s + t <= 1 && near > sample.near) sample = {near, &piece};
            }
        }
    }

    // Returns whether the surface ends or bends here. The picture has a bright line there.
    bool isEdge(int x, int y) const {
        const Sample& here = at(x, y);
        if (!here.piece) return false;
        for (const glm::ivec2 way : {glm::ivec2(2, 0), {-2, 0}, {0, 2}, {0, -2}}) {
            const Sample& there = at(x + way.x, y + way.y);
            // Where depths jump, only the nearer side gets the line: with 0.1 here, a neighbour at
            // 0.098 is below 0.0985 and counts, while one at 0.102 is too near even for the test
            // of normals. That test finds bends of more than about 37 degrees.
            if (!there.piece || there.near < .985f * here.near ||
                (there.near < 1.015f * here.near && glm::dot(there.piece->normal, here.piece->normal) < .8f))
                return true;
        }
        return false;
    }

    std::vector<Sample> _samples{size_t(Wide) * High};
};

}  // namespace

ASSETS(blueprints, "models/tanks", ".json") {
    const Json plan = readJson(sources[0]);
    const TankShape tank(plan);
    if (tank.wreck) return;
    std::vector<Piece> pieces = piecesOf(tank);
    fit(pieces);
    const Drawing drawing(pieces);
    const std::string file = "assets/ui2d/tech/Blueprint_" + std::to_string(int(plan["id"].number()));
    out.ship(file + "_Turret.png", drawing.picture(true).png());
    out.ship(file + "_Hull.png", drawing.picture(false).png());
}
