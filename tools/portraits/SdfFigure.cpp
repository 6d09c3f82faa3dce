/*
 * Draws a figure by following a ray for each sample until distanceAt() of the derived class says
 * that the surface is near. seen() follows the ray, and lit() colours the place it hits with the
 * answer of surface(). normal(), reached() and openness() probe distanceAt() again around that
 * place. render() spreads the rows over the cores, so both overrides run concurrently and must not
 * change shared state.
 */
#include "SdfFigure.h"

#include "tools/models/AllCores.h"
#include "tools/models/Film.h"
#include "tools/models/Solid.h"

float ball(vec3 at, vec3 half) {
    // `far` is 1 on the surface, and dividing by its slope makes a length of it: with half.x 2, a
    // place at x 4 has far 2 and gives 2 * 1 / 1 = 2. The lower bound avoids a division by zero in
    // the centre.
    const float far = glm::length(at / half);
    return far * (far - 1) / std::max(1e-4f, glm::length(at / (half * half)));
}

float rod(vec3 at, vec3 from, vec3 to, vec2 radius) {
    const vec3 way = to - from;
    // The clamp makes the ends round. `from` and `to` must differ, or this divides by zero.
    const float along = std::clamp(glm::dot(at - from, way) / glm::dot(way, way), 0.f, 1.f);
    return glm::length(at - from - way * along) - glm::mix(radius.x, radius.y, along);
}

float block(vec3 at, vec3 half, float round) {
    const vec3 off = glm::abs(at) - half + round;
    return glm::length(glm::max(off, vec3(0))) + std::min(0.f, std::max({off.x, off.y, off.z})) - round;
}

float disc(float along, vec2 away, vec2 half, float round) {
    return block({along, glm::length(away), 0}, {half, 1}, round);
}

float overlap(float one, float other, float round) {
    // Where both surfaces meet, at 0 and 0, a `round` of .2 gives .28 - .2 = .08: the sharp edge
    // already lies outside.
    const vec2 off = vec2(one, other) + round;
    return glm::length(glm::max(off, vec2(0))) + std::min(0.f, std::max(off.x, off.y)) - round;
}

vec3 leant(vec3 at, float degrees) {
    const float angle = glm::radians(degrees), c = std::cos(angle), s = std::sin(angle);
    return {at.x, c * at.y - s * at.z, s * at.y + c * at.z};
}

vec3 painted(const Json& color) { return rgb(std::stoul(color.text(), nullptr, 16)); }

Texture SdfFigure::render(int width, int height) const {
    Texture fine(2 * width, 2 * height);
    onAllCores(fine.height, [&](int y) {
        for (int x = 0; x < fine.width; ++x)
            fine.at(x, y) = seen((vec2(x, y) - vec2(width, height)) / float(fine.height));
    });
    Texture picture = fine.reduced();
    for (vec4& pixel : picture.pixels) {  // removes the black that empty samples have mixed in
        if (pixel.a > 0) pixel = vec4(vec3(pixel) / pixel.a, pixel.a);
    }
    return picture;
}

vec3 SdfFigure::turned(vec3 way) const {
    return {way.x * std::cos(_turn) - way.z * std::sin(_turn), way.y,
            way.x * std::sin(_turn) + way.z * std::cos(_turn)};
}

vec4 SdfFigure::seen(vec2 place) const {
    // Turns the camera instead of the figure, so that places, normals and the lamps in lit() stay
    // in the body's axes. place.y grows downwards, hence its sign.
    const vec3 eye = turned({.1f, -.28f, 9}), way = glm::normalize(turned({place.x, -place.y, -2.75f}));
    float nearest = _halo;
    // The figure must lie between 7 and 11 units from the eye. The loop ends, since a distance too
    // small to advance the ray counts as a hit.
    for (float far = 7; far < 11;) {
        const vec3 at = eye + way * far;
        const SurfaceDistance found = distanceAt(at);
        nearest = std::min(nearest, found.distance);
        if (found.distance < .0015f) return vec4(film(lit({at, normal(at), way, found.material})), 1);
        far += found.distance * .65f;  // a shorter step, since some shapes overestimate their distance
    }
    // A ray that passes at half the halo's width gets an alpha of .7 * .5 * .5 = .175.
    return vec4(0, 0, 0, _halo > 0 ? .7f * std::pow(1 - nearest / _halo, 2.f) : 0);
}

// Returns the colour in the light of a warm lamp ahead, a cool one behind on one side and a glow on the
// other.
vec3 SdfFigure::lit(const Spot& spot) const {
    const Surface surface = this->surface(spot);
    const vec3 out = spot.out, lamp = glm::normalize(vec3(.85f, .95f, 1.1f)),
               cool = glm::normalize(vec3(-.9f, .35f, -.55f)), glow = glm::normalize(vec3(.95f, .3f, -.6f));
    const auto facing = [&](vec3 to) { return std::max(0.f, glm::dot(out, to)); };
    // `soft` lets light reach past the edge of the shade: with .5, a dot product of -.2 still
    // gives .3 / 1.5 = .2. The shadow ray starts .02 off the surface, so that the surface doesn't
    // shade itself.
    const float open = openness(spot.at, out),
                key = std::max(0.f, (glm::dot(out, lamp) + surface.soft) / (1 + surface.soft)) *
                      glm::mix(reached(spot.at + out * .02f, lamp), 1.f, surface.soft);
    const vec3 light =
        vec3(3.3f, 2.5f, 1.65f) * key +
        open * (vec3(.34f, .42f, .55f) * (.6f + .4f * out.y) + vec3(.28f, .2f, .12f) * facing({0, 0, 1}) +
                vec3(1.1f, 1.5f, 2.1f) * facing(cool) + vec3(1.8f, .9f, .4f) * facing(glow));
    const float shine = std::pow(std::max(0.f, glm::dot(glm::reflect(spot.way, out), lamp)), 18.f),
                rim = std::pow(1 - std::max(0.f, -glm::dot(out, spot.way)), 3.f);
    return linear(surface.color) * light + surface.glow +
           surface.shine * (vec3(2.2f, 1.8f, 1.3f) * shine * key + vec3(.25f, .3f, .38f) * rim * open);
}

vec3 SdfFigure::normal(vec3 at) const {
    constexpr float Step = .002f;
    vec3 sum(0);
    // The four directions add up to zero, so the distance they have in common cancels out and only
    // its slope remains.
    for (const vec3 way : {vec3(1, -1, -1), vec3(-1, -1, 1), vec3(-1, 1, -1), vec3(1)})
        sum += way * distanceAt(at + way * Step).distance;
    return glm::normalize(sum);
}

// Returns how much of a lamp is visible from a place, from 0 to 1.
float SdfFigure::reached(vec3 at, vec3 lamp) const {
    float open = 1;
    for (float far = .04f; far < 2.5f && open > .01f;) {
        const float distance = distanceAt(at + lamp * far).distance;
        // A near miss gives a half shadow that widens with the way: a body .05 beside the ray
        // shades it to .45 at 1 unit, but not at all at .4.
        open = std::min(open, 9 * distance / far);
        // The lower limit keeps the ray moving inside a body, and the upper one keeps it from
        // skipping thin parts.
        far += std::clamp(distance, .02f, .25f);
    }
    return std::max(0.f, open);
}

// Returns how much of the surroundings is visible from a place, from 0 to 1.
float SdfFigure::openness(vec3 at, vec3 out) const {
    float open = 1;
    // Above an open plane each probe finds its own height and takes nothing away. In a fold, where
    // the first one finds .04 instead of .09, it takes .05 * .9 = .045; farther probes count half
    // as much each time.
    for (int i = 1; i < 5; ++i)
        open -= (.09f * i - distanceAt(at + out * (.09f * i)).distance) * 1.8f / float(1 << i);
    return std::clamp(open, 0.f, 1.f);
}
