#include <cmath>
#include <glm/gtc/noise.hpp>

#include "Assets.h"
#include "runtime/display/Image.h"
#include "tools/models/AllCores.h"
#include "tools/models/Film.h"
#include "tools/models/Solid.h"
#include "tools/models/Texture.h"

// Who speaks to the player: a head and shoulders of soft bodies that run into one another, in the light of
// the hangar. One is described in assets/portraits/ by the colours of skin, hair, cap, coat and scarf, and by
// how many degrees the head is turned.
//
// Places are x to the left hand, y up and z ahead, in heads.

namespace {

constexpr int Width = 336, Height = 360, Density = 3;

enum Stuff { Skin, Hair, Cap, Coat, Scarf, Lips, Rubber, Steel, Signal, Brass, Lens };

// How far it is to the nearest of several bodies, and what that is made of.
struct Near {
    float distance = 100;
    Stuff stuff = Skin;
    void add(float other, Stuff of) {
        if (other < distance) distance = other, stuff = of;
    }
    // The joint is as round as `soft`.
    void join(float other, float soft) {
        const float part = std::max(0.f, soft - std::abs(distance - other)) / soft;
        distance = std::min(distance, other) - part * part * soft / 4;
    }
};

float ball(vec3 at, vec3 half) {
    const float far = glm::length(at / half);
    return far * (far - 1) / std::max(1e-4f, glm::length(at / (half * half)));
}
float rod(vec3 at, vec3 from, vec3 to, float radius) {
    const vec3 way = to - from;
    const float along = std::clamp(glm::dot(at - from, way) / glm::dot(way, way), 0.f, 1.f);
    return glm::length(at - from - way * along) - radius;
}
float block(vec3 at, vec3 half, float round) {
    const vec3 off = glm::abs(at) - half + round;
    return glm::length(glm::max(off, vec3(0))) + std::min(0.f, std::max({off.x, off.y, off.z})) - round;
}
// Turned round an axis, from which it reaches to half.y, and so far along it as half.x.
float disc(float along, vec2 away, vec2 half, float round) {
    return block({along, glm::length(away), 0}, {half, 1}, round);
}

Near face(vec3 at, vec3 twin) {
    Near near;
    near.distance = ball(at - vec3(0, .12f, -.02f), {.74f, .9f, .84f});
    near.join(ball(at - vec3(0, -.42f, .2f), {.5f, .5f, .52f}), .35f);
    near.join(ball(twin - vec3(.32f, -.2f, .48f), {.26f, .24f, .24f}), .25f);
    near.join(ball(at - vec3(0, -.78f, .47f), {.17f, .14f, .15f}), .28f);
    near.join(rod(at, {0, .14f, .76f}, {0, -.2f, .93f}, .055f), .16f);
    near.join(ball(at - vec3(0, -.23f, .92f), {.1f, .08f, .09f}), .08f);
    near.join(ball(twin - vec3(.085f, -.25f, .86f), {.06f, .05f, .06f}), .05f);
    near.join(rod(at, {0, -.6f, 0}, {0, -1.7f, -.16f}, .34f), .16f);
    const vec3 mouth(0, .75f * at.x * at.x, -at.x * at.x);  // it smiles
    near.add(ball(at - mouth - vec3(0, -.5f, .79f), {.19f, .045f, .07f}), Lips);
    near.add(ball(at - mouth - vec3(0, -.575f, .775f), {.15f, .055f, .075f}), Lips);
    return near;
}

// A padded cap with its badge, the hair below it, and goggles.
void dress(Near& near, vec3 at, vec3 twin) {
    const vec3 crown = at - vec3(0, .27f, -.08f);
    const float brim = at.y - .4f + .42f * glm::smoothstep(.5f, -.3f, at.z);
    const float pads = .035f * std::abs(std::cos(std::atan2(crown.x, crown.y + .35f) * 7.5f));
    near.add(std::max(ball(crown, {.88f, .86f, .96f}) - pads, -brim) - .02f, Cap);
    near.add(std::max(ball(crown, {.93f, .91f, 1.01f}), std::abs(brim - .03f) - .05f) - .015f, Rubber);
    const vec3 badge = at - vec3(0, .78f, .8f);
    near.add(disc(badge.z + .45f * badge.y, badge, {.06f, .13f}, .03f), Brass);

    const float plait = .06f * std::abs(std::sin(at.y * 9));
    near.add(ball(twin - vec3(.66f, .05f, .32f), {.12f, .36f, .26f}), Hair);
    near.add(rod(at, {-.62f, -.5f, -.2f}, {-.72f, -1.25f, .32f}, .13f + plait), Hair);
    near.add(rod(at, {-.72f, -1.25f, .32f}, {-.66f, -1.75f, .5f}, .1f + plait), Hair);

    const vec3 pane = vec3(twin.x, at.y + .12f * twin.x, at.z + .5f * at.x * at.x) - vec3(.31f, .2f, .86f);
    near.add(block(pane, {.34f, .26f, .13f}, .12f), Rubber);
    near.add(block(pane - vec3(0, 0, .1f), {.26f, .18f, .07f}, .065f), Lens);
    near.add(std::max(ball(at - vec3(0, .2f, -.05f), {.9f, 1.1f, 1}), std::abs(at.y - .2f) - .07f), Rubber);
}

// Headphones, and the microphone before the mouth.
void wire(Near& near, vec3 at, vec3 twin) {
    const vec3 ear = twin - vec3(.86f, -.08f, -.02f);
    const vec2 round(ear.y, ear.z);
    near.add(disc(ear.x, round, {.13f, .33f}, .06f), Rubber);
    near.add(disc(ear.x - .1f, round, {.08f, .24f}, .03f), Steel);
    near.add(disc(ear.x - .17f, round, {.03f, .1f}, .02f), Signal);
    near.add(rod(at, {.92f, -.3f, .12f}, {.74f, -.66f, .62f}, .03f), Steel);
    near.add(rod(at, {.74f, -.66f, .62f}, {.36f, -.68f, .93f}, .03f), Steel);
    near.add(ball(at - vec3(.3f, -.66f, .96f), {.12f, .08f, .08f}), Rubber);
}

// A scarf, and a coat with an open collar.
void clothe(Near& near, vec3 at, vec3 twin) {
    const vec3 neck = at - vec3(0, -1.2f + .1f * at.z, -.06f);
    const float folds = .03f * std::sin(neck.y * 28 + at.x * 5);
    near.add(glm::length(vec2(glm::length(vec2(neck.x, neck.z)) - .42f, neck.y * .75f)) - .2f - folds, Scarf);
    Near coat;
    coat.distance = ball(at - vec3(0, -2.5f, -.2f), {1.05f, 1.1f, .7f});
    coat.join(ball(twin - vec3(.95f, -2.1f, -.2f), {.42f, .55f, .46f}), .4f);
    const vec3 flap = twin - vec3(.42f, -1.62f, .42f);
    coat.join(block({.8f * flap.x + .6f * flap.y, .8f * flap.y - .6f * flap.x,
                     flap.z + .55f * flap.x - .25f * flap.y},
                    {.16f, .3f, .07f}, .05f),
              .04f);
    near.add(coat.distance, Coat);
    near.add(block(twin - vec3(.95f, -1.575f, -.2f), {.17f, .05f, .13f}, .04f), Signal);
}

Near officer(vec3 at) {
    const vec3 twin(std::abs(at.x), at.y, at.z);  // both sides are alike
    Near near = face(at, twin);
    dress(near, at, twin);
    wire(near, at, twin);
    if (at.y < -.4f)
        clothe(near, at, twin);
    else  // they are further below
        near.distance = std::min(near.distance, at.y + 1);
    return near;
}

vec3 normal(vec3 at) {
    constexpr float Step = .002f;
    vec3 sum(0);
    for (const vec3 way : {vec3(1, -1, -1), vec3(-1, -1, 1), vec3(-1, 1, -1), vec3(1)})
        sum += way * officer(at + way * Step).distance;
    return glm::normalize(sum);
}

// How much of a lamp is seen from there, 0 to 1.
float reached(vec3 at, vec3 lamp) {
    float open = 1;
    for (float far = .04f; far < 2.5f && open > .01f;) {
        const float near = officer(at + lamp * far).distance;
        open = std::min(open, 9 * near / far);
        far += std::clamp(near, .03f, .25f);
    }
    return std::max(0.f, open);
}

// And of all that lies round it.
float openness(vec3 at, vec3 normal) {
    float open = 1;
    for (int i = 1; i < 5; ++i)
        open -= (.09f * i - officer(at + normal * (.09f * i)).distance) * 1.8f / float(1 << i);
    return std::clamp(open, 0.f, 1.f);
}

// What wear and weave make of a colour.
vec3 textured(vec3 color, vec3 at, Stuff stuff) {
    const vec3 twin(std::abs(at.x), at.y, at.z);
    const float stain = 1 + .12f * glm::simplex(3.3f * at);
    if (stuff == Skin) {  // warm cheeks and nose, with freckles
        const auto near = [&](vec3 place, float size) {
            const vec3 off = (twin - place) / size;
            return std::exp(-glm::dot(off, off));
        };
        const float warm = std::min(1.f, near({.4f, -.26f, .66f}, .26f) + near({0, -.2f, .95f}, .16f)),
                    freckle = warm * glm::smoothstep(.62f, .8f, glm::simplex(17.f * at));
        return color * glm::mix(vec3(1), vec3(1.04f, .74f, .64f), .55f * warm) * (1 - .3f * freckle);
    }
    if (stuff == Hair) return color * (1 + .22f * glm::simplex(at * vec3(20, 4, 20)));
    if (stuff != Cap && stuff != Coat && stuff != Scarf) return color;
    const float weave = 1 + .05f * std::sin(120 * at.x + 40 * at.z) * std::sin(120 * at.y);
    const float pad = std::abs(std::cos(std::atan2(at.x, at.y + .08f) * 7.5f)),
                seam = stuff == Cap ? glm::smoothstep(.02f, .16f, pad) : 1;
    return color * stain * weave * (.55f + .45f * seam);
}

class Portrait {
public:
    explicit Portrait(const Json& plan) : _turn(glm::radians(float(plan["turn"].number()))) {
        for (const char* name : {"skin", "hair", "cap", "coat", "scarf"})
            _colors.push_back(rgb(std::stoul(plan[name].text(), nullptr, 16)));
        for (const uint32_t color : {0x9C5444, 0x23282A, 0x6A747A, 0xF07D1A, 0xB98A38})
            _colors.push_back(rgb(color));
    }

    Texture take() const {
        Texture fine(2 * Width, 2 * Height);
        onAllCores(fine.height, [&](int y) {
            for (int x = 0; x < fine.width; ++x)
                fine.at(x, y) = seen((vec2(x, y) - vec2(Width, Height)) / float(fine.height));
        });
        Texture picture = fine.reduced();
        for (vec4& pixel : picture.pixels) {  // without the dark of what is not there
            if (pixel.a > 0) pixel = vec4(vec3(pixel) / pixel.a, pixel.a);
        }
        return picture;
    }

private:
    vec3 turned(vec3 way) const {
        return {way.x * std::cos(_turn) - way.z * std::sin(_turn), way.y,
                way.x * std::sin(_turn) + way.z * std::cos(_turn)};
    }
    vec4 seen(vec2 place) const {
        const vec3 eye = turned({.1f, -.28f, 9}), way = glm::normalize(turned({place.x, -place.y, -2.75f}));
        for (float far = 7; far < 11;) {
            const vec3 at = eye + way * far;
            const Near near = officer(at);
            if (near.distance < .002f)
                return vec4(film(near.stuff == Lens ? glass(at, way) : lit(at, way, near.stuff)), 1);
            far += near.distance * .75f;
        }
        return vec4(0);
    }
    // A warm lamp ahead, a cool one behind on one side and a glow on the other.
    vec3 lit(vec3 at, vec3 way, Stuff stuff) const {
        const vec3 out = normal(at), lamp = glm::normalize(vec3(1)),
                   cool = glm::normalize(vec3(-.9f, .35f, -.55f)),
                   glow = glm::normalize(vec3(.95f, .3f, -.6f));
        const auto facing = [&](vec3 to) { return std::max(0.f, glm::dot(out, to)); };
        const float soft = stuff == Skin || stuff == Lips ? .25f : .1f, open = openness(at, out);
        const float key =
            std::max(0.f, (glm::dot(out, lamp) + soft) / (1 + soft)) * reached(at + out * .02f, lamp);
        const vec3 light =
            vec3(3.3f, 2.5f, 1.65f) * key +
            open * (vec3(.34f, .42f, .55f) * (.6f + .4f * out.y) + vec3(.28f, .2f, .12f) * facing({0, 0, 1}) +
                    vec3(1.1f, 1.5f, 2.1f) * facing(cool) + vec3(1.8f, .9f, .4f) * facing(glow));
        const bool hard = stuff >= Rubber;
        const float shine = std::pow(std::max(0.f, glm::dot(glm::reflect(way, out), lamp)), 18.f);
        const float rim = std::pow(1 - std::max(0.f, -glm::dot(out, way)), 3.f);
        return linear(textured(_colors[stuff], at, stuff)) * light +
               (hard ? .6f : .2f) *
                   (vec3(2.2f, 1.8f, 1.3f) * shine * key + vec3(.25f, .3f, .38f) * rim * open);
    }
    // The evening is seen in it.
    static vec3 glass(vec3 at, vec3 way) {
        const vec3 mirror = glm::reflect(way, normal(at));
        const float sun =
            std::pow(std::max(0.f, glm::dot(mirror, glm::normalize(vec3(.35f, .25f, .9f)))), 120.f);
        const vec3 sky =
            glm::mix(vec3(1.5f, .42f, .05f), vec3(.4f, .06f, .03f), glm::smoothstep(0.f, .5f, mirror.y));
        return glm::mix(vec3(.16f, .05f, .02f), sky, glm::smoothstep(-.04f, 0.f, mirror.y)) + 5 * sun;
    }

    const float _turn;
    std::vector<vec3> _colors;  // by what they are of
};

}  // namespace

ASSETS(portraits, "portraits", ".json") {
    auto picture = *Image::decode(Portrait(readJson(sources[0])).take().png(true));
    picture.setDensity(Density);
    out.ship("assets/ui2d/dialog/" + sources[0].name + ".png", picture.png());
}
