#include <algorithm>

#include <cairo.h>

#include "Assets.h"
#include "runtime/display/Image.h"
#include "tools/models/TankShape.h"

// Each tank as a model of glass, on which the technology page shows where a technology goes: into its turret
// or into its hull, which is alight.

namespace {

constexpr int Density = 2, Width = 448, Height = 210;

struct Piece {
    std::vector<vec2> outline;
    float away, facing;  // how far from the eye, and how much turned to it
    bool lit;
};

std::vector<Piece> piecesOf(const TankShape& tank, bool litTurret) {
    const vec3 eye(9.6f, 6.6f, 3.9f), to(.25f, 0, 1.02f);
    const mat4 view = glm::lookAt(eye, to, vec3(0, 0, 1));
    std::vector<Piece> pieces;
    for (const Solid* part : {&tank.body, &tank.upper}) {
        for (const Face& face : part->faces) {
            Piece& piece = pieces.emplace_back();
            vec3 middle(0);
            for (const vec3& point : face.points) {
                const vec3 seen(view * vec4(point, 1));
                piece.outline.push_back(vec2(seen.x, -seen.y) / -seen.z);
                middle += point / float(face.points.size());
            }
            piece.away = glm::distance(eye, middle);
            piece.facing = glm::dot(face.normal(), glm::normalize(eye - middle));
            piece.lit = (part == &tank.upper) == litTurret;
        }
    }
    std::ranges::stable_sort(pieces, std::greater(), &Piece::away);
    return pieces;
}

// As large as fits, standing on the picture's lower edge.
void fit(std::vector<Piece>& pieces) {
    vec2 low(INFINITY), high(-INFINITY);
    for (const Piece& piece : pieces) {
        for (const vec2& point : piece.outline) low = glm::min(low, point), high = glm::max(high, point);
    }
    constexpr float Margin = 6;
    const vec2 room(Width - 2 * Margin, Height - 2 * Margin), size = high - low;
    const float scale = std::min(room.x / size.x, room.y / size.y);
    const vec2 corner((Width - size.x * scale) / 2, Height - Margin - size.y * scale);
    for (Piece& piece : pieces) {
        for (vec2& point : piece.outline) point = corner + (point - low) * scale;
    }
}

Image blueprint(const TankShape& tank, bool litTurret) {
    std::vector<Piece> pieces = piecesOf(tank, litTurret);
    fit(pieces);
    Image image(Width * Density, Height * Density);
    image.setDensity(Density);
    image.paint([&](cairo_t* canvas) {
        cairo_scale(canvas, Density, Density);
        cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
        for (const Piece& piece : pieces) {
            cairo_new_path(canvas);
            for (const vec2& point : piece.outline) cairo_line_to(canvas, point.x, point.y);
            cairo_close_path(canvas);
            // Glass is brighter where one looks along it.
            const double front = piece.facing > 0 ? 1 : .35, rim = 1 - std::abs(piece.facing);
            const vec3 glass = piece.lit ? rgb(0x4FC8FF) : rgb(0x1C6FA8),
                       edge = piece.lit ? rgb(0xD8F6FF) : rgb(0x4AA6DC);
            cairo_set_source_rgba(canvas, glass.x, glass.y, glass.z,
                                  front * (piece.lit ? .2 + .3 * rim : .1 + .16 * rim));
            cairo_fill_preserve(canvas);
            cairo_set_line_width(canvas, piece.lit ? .6 : .5);
            cairo_set_source_rgba(canvas, edge.x, edge.y, edge.z, front * (piece.lit ? .5 : .3));
            cairo_stroke(canvas);
        }
    });
    return image;
}

}  // namespace

ASSETS(blueprints, "models/tanks", ".json") {
    const Json plan = readJson(sources[0]);
    const TankShape tank(plan);
    if (tank.wreck) return;
    const std::string file = "assets/ui2d/tech/Blueprint_" + std::to_string(int(plan["id"].number()));
    out.ship(file + "_Turret.png", blueprint(tank, true).png());
    out.ship(file + "_Hull.png", blueprint(tank, false).png());
}
