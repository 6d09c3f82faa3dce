/*
 * Describes an officer's head and shoulders as a distance field, and gives the colour at each
 * place on it. distanceAt() converts the place to the axes of the head with posed(), shapes the
 * skin, works the eyes and mouth into it, and then lays cap, hair and headphones over them, while
 * the clothes stay in the axes of the body. Paired parts are built once, in mirrored coordinates.
 * surface() goes through posed() again, so that the colours move with the head.
 */
#include "Officer.h"

#include <glm/gtc/noise.hpp>

#include "tools/models/Solid.h"

using enum FigureMaterial;

namespace {

constexpr vec3 Neck(0, -1, -.1f), Eyeball(.305f, 0, .545f);
constexpr float EyeRadius = .228f;

float number(const Json& value) { return float(value.number()); }
vec3 mirrored(vec3 at) { return {std::abs(at.x), at.y, at.z}; }

// A padded cap, and goggles that are pushed up on it.
void dress(SurfaceDistance& body, vec3 at) {
    const vec3 crown = at - vec3(0, .3f, -.08f);
    // The cap's lower edge falls from y = .5 in front (z from .5) to y = -.02 behind (z up to
    // -.3); `brim` is the height above that edge.
    const float brim = at.y - .5f + .52f * glm::smoothstep(.5f, -.3f, at.z);
    // The factor 7.5 gives 15 whole ridges in a full turn, so they meet without a step where the
    // angle jumps from pi to -pi. surface() darkens the grooves with the same factor, so change
    // both together.
    const float pads = .035f * std::abs(std::cos(std::atan2(crown.x, crown.y + .35f) * 7.5f));
    body.add(std::max(ball(crown, {.88f, .86f, .96f}) - pads, -brim) - .02f, Cap);
    body.add(std::max(ball(crown, {.905f, .885f, .985f}), std::abs(brim - .03f) - .045f) - .015f, Rubber);

    const vec3 goggles = leant(at - vec3(0, .71f, .845f), 28);
    body.add(std::max(ball(crown, {.95f, .93f, 1.03f}), std::abs(goggles.y + .02f) - .065f), Rubber);
    const float side = std::abs(at.x);
    const vec3 pane(side - .29f, goggles.y + .12f * side, goggles.z + .5f * side * side);
    body.add(block(pane, {.31f, .215f, .12f}, .1f), Rubber);
    // The lens reaches .095 + .06 = .155 forward, beyond the frame's .12; otherwise, the frame
    // would hide it.
    body.add(block(pane - vec3(0, 0, .095f), {.235f, .145f, .06f}, .055f), Lens);
}

// The officer's hair, which is parted on her left, with a plait on her right.
void comb(SurfaceDistance& body, vec3 at) {
    const float part = at.x - .22f, temple = .75f * (at.z - .34f - .62f * at.y),
                fringe = .45f - (part < 0 ? .16f * glm::smoothstep(0.f, -.82f, part) : .5f * part);
    const float strands = .007f * std::sin(70 * at.y + 50 * std::abs(part));
    // Hair grows behind the temples down to y = -.5, or anywhere above the fringe, but only within
    // the ball. The strands alone can change the value by about .007 * 86 = .6 per unit, on top of
    // the ball's own change, so it overstates the distance; the factor .7 makes up for most of
    // that.
    body.add(.7f * overlap(std::min(std::max(temple, -.5f - at.y), fringe - at.y),
                           ball(at - vec3(0, .14f, -.04f), {.78f, .92f, .87f}) - strands, .05f),
             Hair);
    const float plait = .06f * std::abs(std::sin(at.y * 9));
    body.add(rod(at, {-.62f, -.5f, -.2f}, {-.72f, -1.25f, .32f}, vec2(.13f + plait)), Hair);
    body.add(rod(at, {-.72f, -1.25f, .32f}, {-.66f, -1.75f, .5f}, vec2(.1f + plait)), Hair);
}

// Headphones, and a microphone in front of the mouth.
void wire(SurfaceDistance& body, vec3 at, vec3 twin) {
    const vec3 ear = twin - vec3(.86f, -.08f, -.02f);
    const vec2 round(ear.y, ear.z);
    body.add(disc(ear.x, round, {.13f, .33f}, .06f), Rubber);
    body.add(disc(ear.x - .1f, round, {.08f, .24f}, .03f), Steel);
    body.add(disc(ear.x - .17f, round, {.03f, .1f}, .02f), Signal);
    // The microphone's arm uses `at` instead of `twin`, so it is only on her left.
    body.add(rod(at, {.92f, -.3f, .12f}, {.74f, -.66f, .62f}, vec2(.03f)), Steel);
    body.add(rod(at, {.74f, -.66f, .62f}, {.52f, -.7f, .84f}, vec2(.03f)), Steel);
    body.add(ball(at - vec3(.46f, -.69f, .86f), {.11f, .075f, .075f}), Rubber);
}

// A scarf, and a coat with an open collar.
void clothe(SurfaceDistance& body, vec3 at, vec3 twin) {
    const vec3 neck = at - vec3(0, -1.2f + .1f * at.z, -.06f);
    const float folds = .03f * std::sin(neck.y * 28 + at.x * 5);
    body.add(glm::length(vec2(glm::length(vec2(neck.x, neck.z)) - .42f, neck.y * .75f)) - .2f - folds, Scarf);
    // The coat is joined on its own first. In `body`, join() would melt the shoulders and collar
    // into the scarf or the head, whichever is nearest.
    SurfaceDistance coat;
    coat.distance = ball(at - vec3(0, -2.5f, -.2f), {1.05f, 1.1f, .7f});
    coat.join(ball(twin - vec3(.95f, -2.1f, -.2f), {.42f, .55f, .46f}), .4f);
    const vec3 flap = twin - vec3(.42f, -1.62f, .42f);
    // The factors .8 and .6 turn the flap without stretching it, since .8 * .8 + .6 * .6 = 1. The
    // third coordinate tilts it to follow the chest.
    coat.join(block({.8f * flap.x + .6f * flap.y, .8f * flap.y - .6f * flap.x,
                     flap.z + .55f * flap.x - .25f * flap.y},
                    {.16f, .3f, .07f}, .05f),
              .04f);
    body.add(coat.distance, Coat);
    body.add(block(twin - vec3(.95f, -1.575f, -.2f), {.17f, .05f, .13f}, .04f), Signal);
}

// Returns the reflection in the goggles, which show the evening sky.
vec3 glass(vec3 mirror) {
    const float sun = std::pow(std::max(0.f, glm::dot(mirror, glm::normalize(vec3(.35f, .25f, .9f)))), 120.f);
    // The horizon is at height 0: dark ground below, and above it a glow that fades until height
    // .5.
    const float height = mirror.y - .62f;
    const vec3 sky =
        glm::mix(vec3(1.5f, .42f, .05f), vec3(.4f, .06f, .03f), glm::smoothstep(0.f, .5f, height));
    return glm::mix(vec3(.16f, .05f, .02f), sky, glm::smoothstep(-.04f, 0.f, height)) + 5 * sun;
}

}  // namespace

// `lean` and `nod` are in degrees. The lids are heights as a share of the eyeball's radius, and
// the brows are shifts in the units of the head.
Officer::Mood::Mood(const Json& plan)
    : lean(number(plan["lean"])),
      nod(number(plan["nod"])),
      upper(number(plan["lids"][0])),
      lower(number(plan["lids"][1])),
      inner(number(plan["brows"][0])),
      outer(number(plan["brows"][1])),
      smile(number(plan["smile"])),
      laugh(number(plan["laugh"])) {}

// posed() reads _mood, so the class must declare _mood before _gaze. The added .7 pulls the gaze
// forwards: a target exactly to the side of the head gives an angle of atan(1 / .7), about 55
// degrees.
Officer::Officer(const Json& plan, const Json& mood)
    : SdfFigure(glm::radians(number(mood["turn"]))),
      _mood(mood),
      // She looks at the player, but her eyes never turn fully to the side.
      _gaze(glm::normalize(glm::normalize(posed(turned({.1f, -.1f, 9}))) + vec3(0, 0, .7f))) {
    const Json lips("A85548"), teeth("F0EAE0"), gum("3A1210"), white("E8E4DC"), lashes("22140E"),
        rubber("23282A"), steel("6A747A"), signal("F07D1A");
    // surface() uses the material as an index into this list, so the order must match
    // FigureMaterial. There is no colour for Lens, which surface() handles before it looks here.
    for (const Json& color : {plan["skin"], lips, teeth, gum, white, lashes, plan["hair"], plan["cap"],
                              plan["coat"], plan["scarf"], rubber, steel, signal})
        _colors.push_back(painted(color));
}

// Converts a place to the axes of the head, which leans and nods on the neck.
vec3 Officer::posed(vec3 at) const {
    // The pose takes full effect above y = -.9 and none below -1.5, so the neck bends gradually
    // and the shoulders stay still.
    const float share = glm::smoothstep(-1.5f, -.9f, at.y), lean = glm::radians(_mood.lean) * share;
    const vec3 from = at - Neck;
    return leant({std::cos(lean) * from.x - std::sin(lean) * from.y,
                  std::sin(lean) * from.x + std::cos(lean) * from.y, from.z},
                 -_mood.nod * share) +
           Neck;
}

SurfaceDistance Officer::distanceAt(vec3 at) const {
    const vec3 head = posed(at), twin = mirrored(head);
    SurfaceDistance body = skull(head, twin);
    // The eyes and mouth have to come before the cap and hair, since carve() and join() change
    // whatever is nearest, not just skin.
    if (body.distance < .3f) {  // farther away, the details on the skin don't matter
        see(body, head, twin);
        speak(body, head);
    }
    dress(body, head);
    comb(body, head);
    wire(body, head, twin);
    // In the other case the bound is at least .6, so it can't create a surface of its own.
    if (at.y < -.4f)
        clothe(body, at, mirrored(at));
    else  // the clothes begin lower; `at.y + 1` is roughly the distance to them
        body.distance = std::min(body.distance, at.y + 1);
    return body;
}

SurfaceDistance Officer::skull(vec3 at, vec3 twin) const {
    SurfaceDistance body;
    body.distance = ball(at - vec3(0, .14f, -.04f), {.74f, .88f, .84f});
    body.join(ball(at - vec3(0, -.4f, .23f), {.48f, .44f, .5f}), .35f);                             // jaw
    body.join(ball(twin - vec3(.33f, -.24f + .55f * _mood.laugh, .47f), {.25f, .2f, .24f}), .22f);  // cheeks
    body.join(ball(at - vec3(0, -.75f, .55f), {.18f, .12f, .15f}), .26f);                           // chin
    body.join(ball(twin - vec3(.5f, 0, .47f), {.1f, .16f, .13f}), .16f);                            // temples
    // The eye sockets are hollowed before the nose is joined, so that they don't eat into its
    // bridge.
    body.carve(ball(twin - vec3(.29f, .02f, .86f), {.2f, .12f, .15f}), .2f);
    body.join(rod(at, {0, .12f, .74f}, {0, -.16f, .87f}, vec2(.045f)), .14f);  // nose
    body.join(ball(at - vec3(0, -.21f, .89f), {.085f, .07f, .085f}), .07f);
    body.join(ball(twin - vec3(.075f, -.225f, .835f), {.052f, .045f, .055f}), .05f);
    body.join(rod(at, {0, -.6f, 0}, {0, -1.7f, -.16f}, vec2(.3f)), .16f);  // neck
    return body;
}

// Adds the eyes. The lids are shells around the eyeballs. `across` is the position between the two corners of
// an eye, from -1 to 1.
void Officer::see(SurfaceDistance& body, vec3 at, vec3 twin) const {
    const vec3 eye = twin - Eyeball;
    const float far = glm::length(eye);
    const vec3 way = eye / std::max(far, 1e-4f);
    // `arch` is 1 in the middle of the eye and 0 at its corners, where both lids meet. `up` is
    // measured from a slit whose outer corner is slightly higher.
    const float across = way.x / .86f - .03f, arch = 1 - across * across, up = way.y - .12f * way.x;
    // `gap` is negative in the opening between the lids. With upper = .6 and lower = .3, a place
    // in the middle with up = .4 has above = .228 * -.2 = -.046 and below = -.16, so it is open.
    // The last term of `above` closes the eye beyond its corners, and the limit on `arch` keeps
    // pow() from a negative base, which would give NaN.
    const float above = EyeRadius *
                        (up - _mood.upper * std::pow(std::max(arch, 0.f), .7f) + 2 * std::max(0.f, -arch)),
                below = EyeRadius * (-up - _mood.lower * std::max(arch, 0.f)), gap = std::max(above, below);
    body.carve(std::max(far - EyeRadius - .005f, gap - .01f), .03f);
    // The lid is a shell from .008 inside the eyeball's surface to .032 outside it, everywhere but
    // in the opening, and only at the front.
    body.join(std::max({std::abs(far - EyeRadius - .012f) - .02f, -gap, .04f - eye.z}), .06f);
    body.add(std::max(far - EyeRadius, -eye.z), Eye);

    // Half the thickness of the lashes: from .004 at the inner corner up to .019 towards the outer
    // one, then thin again.
    const float lashes =
        .004f + .015f * glm::smoothstep(-1.05f, .5f, across) * glm::smoothstep(1.f, .7f, across);
    body.add(.7f * std::max({std::abs(above - .6f * lashes) - lashes, far - EyeRadius - .045f,
                             EyeRadius - far, .02f - eye.z, (std::abs(across) - .98f) * EyeRadius}),
             Lash);

    // Brows lie on the skin.
    const vec3 flat(twin.x, twin.y, 0), middle(.33f, .317f + (_mood.inner + _mood.outer) / 2, 0);
    const float brow = std::min(rod(flat, {.13f, .267f + _mood.inner, 0}, middle, {.036f, .034f}),
                                rod(flat, middle, {.56f, .232f + _mood.outer, 0}, {.034f, .008f}));
    // `brow` ignores the depth, so it is a bar through the whole head. The overlap keeps what is
    // within .026 of the skin, and the limit on z removes its other end at the back. This needs
    // the finished lids in body.distance.
    body.add(.7f * std::max(.3f - at.z, overlap(brow, body.distance - .026f, .016f)), Hair);
}

void Officer::speak(SurfaceDistance& body, vec3 at) const {
    const float side = at.x / (.93f + .1f * _mood.smile), open = _mood.laugh;
    // Bends the mouth: at x = .2, a smile of 1 raises the corners by .04, and they always lie .042
    // further back, round the face.
    const vec3 mouth =
        vec3(side, at.y - _mood.smile * at.x * at.x, at.z + 1.05f * at.x * at.x) - vec3(0, -.51f, .775f);
    // A closed mouth needs no hollow, as the lips overlap. The gum lies deeper than the teeth,
    // which end open / 5 below the middle.
    if (open > 0) {
        body.carve(ball(mouth, {.21f, .015f + open / 2, .12f}), .02f);
        body.add(std::max(ball(mouth + vec3(0, open / 10, .09f), {.2f, .08f, .09f}), -mouth.y - open / 5),
                 Teeth);
        body.add(ball(mouth + vec3(0, 0, .12f), {.2f, .1f, .09f}), Gum);
    }
    // The lips part most in the middle and still touch at side = .2, where 25 * side * side is 1.
    // `bow` is the small dip in the upper lip.
    const float parted = open / 2 * std::max(0.f, 1 - 25 * side * side),
                bow = .014f * std::exp(-std::pow(side / .035f, 2.f));
    body.add(ball(mouth - vec3(0, .021f - bow + parted, 0), {.235f, .032f, .06f}), Lips);
    body.add(ball(mouth + vec3(0, .029f + parted - side * side / 2, .005f), {.21f, .042f, .068f}), Lips);
}

// --- Colours ---

SdfFigure::Surface Officer::surface(const Spot& spot) const {
    const vec3 mirror = glm::reflect(spot.way, spot.out);
    if (spot.material == Lens) return {.shine = 0, .glow = glass(mirror)};
    const vec3 at = posed(spot.at), color = _colors[size_t(spot.material)];
    const float pad = std::abs(std::cos(std::atan2(at.x, at.y + .08f) * 7.5f)),
                weave = (1 + .12f * glm::simplex(3.3f * at)) *
                        (1 + .035f * std::sin(120 * at.x + 40 * at.z) * std::sin(120 * at.y));
    switch (spot.material) {
        case Skin:
            return {skin(at), .2f, .25f};
        case Lips:
        case Teeth:
            return {color, .2f, .25f};
        case Eye: {
            // The lamp is given from the photographer's side, so its glint doesn't turn with her
            // body.
            const float lamp = glm::dot(mirror, glm::normalize(turned({.42f, .5f, 1})));
            return {eyeball(at), .2f, .25f, vec3(4 * glm::smoothstep(.965f, .985f, lamp))};
        }
        case Hair:
            return {color * (1 + .22f * glm::simplex(at * vec3(20, 4, 20)))};
        case Cap:
            return {color * weave * (.55f + .45f * glm::smoothstep(.02f, .16f, pad)), .08f};
        case Coat:
        case Scarf:
            return {color * weave, .08f};
        case Rubber:
        case Steel:
        case Signal:
            return {color, .6f};
        default:
            return {color};
    }
}

vec3 Officer::skin(vec3 at) const {  // warm cheeks and nose, with freckles
    // Fades from 1 at `place` to 1 / e at a distance of `size`; mirroring gives both cheeks the
    // same blush.
    const auto near = [&](vec3 place, float size) {
        const vec3 off = (mirrored(at) - place) / size;
        return std::exp(-glm::dot(off, off));
    };
    const float warm = std::min(1.f, near({.42f, -.27f, .66f}, .22f) + near({0, -.21f, .95f}, .13f)),
                freckle = warm * glm::smoothstep(.62f, .8f, glm::simplex(17.f * at));
    return _colors[size_t(Skin)] * glm::mix(vec3(1), vec3(1.05f, .76f, .67f), .6f * warm) *
           (1 - .25f * freckle);
}

vec3 Officer::eyeball(vec3 at) const {
    constexpr float Iris = .56f, Pupil = .25f;
    // Picks the centre of the eye by side instead of mirroring the place, since a mirrored gaze
    // would make her squint.
    const vec3 way = glm::normalize(at - vec3(at.x < 0 ? -Eyeball.x : Eyeball.x, Eyeball.y, Eyeball.z));
    const float off = std::acos(std::clamp(glm::dot(way, _gaze), -1.f, 1.f));
    // `off` is the angle from the gaze in radians. The layers go on in order: iris, its dark rim,
    // the pupil, and last the white, which covers everything beyond the iris.
    vec3 color = glm::mix(rgb(0x7C6430), rgb(0x4F5C36), glm::smoothstep(Pupil, Pupil + .14f, off));
    color *= 1 + .35f * glm::smoothstep(.1f, -.35f, way.y - _gaze.y);  // the lower part is lighter
    color = glm::mix(color, rgb(0x0D0D08), glm::smoothstep(Iris - .08f, Iris - .01f, off));
    color = glm::mix(rgb(0x050505), color, glm::smoothstep(Pupil - .03f, Pupil + .03f, off));
    return glm::mix(color, _colors[size_t(Eye)], glm::smoothstep(Iris - .02f, Iris + .03f, off));
}
