/*
 * Builds a gloved hand as a distance field and colours it. distanceAt() and surface() both send
 * their place through upright(), so the seams stay aligned with the shape when the pose changes.
 * The material of the nearest body, set in distanceAt(), decides which colour surface() picks.
 */
#include "Glove.h"

#include <glm/gtc/noise.hpp>

namespace {

constexpr float Size = .85f;
// The pointing finger ends about here: upright() maps this place to (-.3, 1.06, 0), and the
// finger's last rod reaches y = .9 + .155 = 1.055.
constexpr vec3 Tip(-.44f, .22f, 0);

// Converts a place to the axes of the hand, which leans to its left.
vec3 upright(vec3 at) {
    const vec3 off = (at - Tip) / Size;
    const float c = std::cos(.2f), s = std::sin(.2f);
    return vec3(c * off.x + s * off.y, -s * off.x + c * off.y, off.z) + vec3(-.3f, 1.06f, 0);
}

}  // namespace

Glove::Glove(const Json& plan)
    : SdfFigure(0, .12f),
      _glove(painted(plan["glove"])),
      _cuff(painted(plan["cuff"])),
      _strap(painted(plan["strap"])) {}

SurfaceDistance Glove::distanceAt(vec3 place) const {
    const vec3 at = upright(place);
    SurfaceDistance body;
    body.distance = block(at - vec3(.1f, -.42f, -.02f), {.5f, .46f, .22f}, .2f);
    for (int i = 0; i < 3; ++i) {  // the bent fingers
        const float x = .13f + .25f * i, y = .12f - .05f * i * i;
        const vec2 thick(.15f - .008f * i);
        body.join(rod(at, {x - .02f, -.25f, .06f}, {x, y, .06f}, thick), .06f);
        body.join(rod(at, {x, y, .06f}, {x, y - .08f, -.35f}, thick), .03f);
    }
    body.join(rod(at, {-.24f, -.2f, .05f}, {-.29f, .36f, .09f}, {.2f, .185f}), .07f);
    body.join(rod(at, {-.29f, .36f, .09f}, {-.3f, .9f, .06f}, {.18f, .155f}), .03f);
    body.join(rod(at, {-.2f, -.7f, .08f}, {-.56f, -.34f, .14f}, {.2f, .18f}), .1f);  // thumb
    body.join(rod(at, {-.56f, -.34f, .14f}, {-.6f, .02f, .12f}, {.17f, .14f}), .03f);

    const vec3 wrist = at - vec3(.08f, -1.05f, 0);
    body.join(block(wrist - vec3(0, .1f, 0), {.33f, .2f, .18f}, .16f), .1f);
    body.add(block(wrist - vec3(0, -.09f, 0), {.42f, .16f, .26f}, .1f), FigureMaterial::Coat);
    body.add(block(wrist - vec3(0, .12f, 0), {.39f, .06f, .24f}, .05f), FigureMaterial::Signal);
    // upright() divided by Size, so the distance must be scaled back: .1 in the hand's units is
    // .085 outside.
    body.distance *= Size;
    return body;
}

SdfFigure::Surface Glove::surface(const Spot& spot) const {
    const vec3 at = upright(spot.at);
    const float worn = 1 + .1f * glm::simplex(4.f * at);
    if (spot.material == FigureMaterial::Signal) return {_strap, .6f};
    if (spot.material == FigureMaterial::Coat) return {_cuff * worn};
    // Three seams run from the knuckles to the wrist.
    const float across = 4 * at.x + .2f * (at.y + .2f),
                off = std::abs(across - std::clamp(std::round(across), 0.f, 2.f)),
                seam = off / .07f + 20 * std::max(0.f, std::abs(at.y + .42f) - .24f);
    // In the middle of a seam, `seam` is 0 and the colour drops to .45; from off = .07 it is full
    // again. The second term of `seam` ends the lines .24 above and below y = -.42.
    return {_glove * worn * (.45f + .55f * std::min(1.f, seam)), .35f, .15f};
}
