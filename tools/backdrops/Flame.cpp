#include "Flame.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/noise.hpp>
#include <glm/gtx/norm.hpp>

namespace {

// A tongue of the muzzle flash. Its lengths are fractions of the whole flame's length. The first tongue
// continues the barrel; the others leave through the sides of the muzzle brake.
struct Tongue {
    vec3 way;
    float length, width, start;
};
const std::array Tongues{
    Tongue{glm::normalize(vec3(1, 0, .02f)), 1, .15f, 0},
    Tongue{glm::normalize(vec3(1, .5f, .42f)), .6f, .07f, .03f},
    Tongue{glm::normalize(vec3(1, -.6f, .25f)), .52f, .065f, .03f},
    Tongue{glm::normalize(vec3(1, .1f, -.6f)), .48f, .065f, .03f},
};

// Returns the heat at a place: 0 outside the flame, and above 1 in its core.
float heat(vec3 p) {
    // Stretches the noise along the direction of the gas.
    const vec3 drawn(2.6f * p.x, 9.f * p.y, 9.f * p.z);
    const float torn = .62f * glm::simplex(drawn + 3.f) + .38f * glm::simplex(2.3f * drawn + 11.f);
    float most = 0;
    for (const Tongue& tongue : Tongues) {
        const float far = glm::dot(p, tongue.way), x = (far - tongue.start) / tongue.length;
        if (x < 0 || x > 1.1f) continue;
        const float off = glm::length(p - far * tongue.way),
                    half = tongue.width * (.16f + 1.9f * std::sqrt(x) * std::max(0.f, 1 - x));
        most = std::max(most, 1 - off / half - (.25f + 1.5f * x) * (.5f + torn) * x);
    }
    return most;
}

vec3 light(float heat, float far) {
    const float hot = std::clamp(2.1f * heat - .6f * far, 0.f, 1.f);
    const vec3 red(1.6f, .2f, .03f), orange(5, 1.5f, .25f), white(15, 11, 6.5f);
    return hot < .4f ? glm::mix(red, orange, hot / .4f) : glm::mix(orange, white, (hot - .4f) / .6f);
}

}  // namespace

vec4 Flame::seen(vec3 eye, vec3 toward, float distance) const {
    const vec3 middle = muzzle + .52f * reach * way - eye;
    const float radius = .62f * reach, near = glm::dot(middle, toward),
                half = radius * radius - glm::length2(middle - near * toward);
    if (half <= 0) return {0, 0, 0, 1};
    const float from = std::max(0.f, near - std::sqrt(half)), to = std::min(distance, near + std::sqrt(half));
    constexpr int Steps = 72;
    const float step = (to - from) / Steps;
    const vec3 side = glm::normalize(glm::cross(vec3(0, 0, 1), way)), up = glm::cross(way, side);
    vec3 sum(0);
    float left = 1;
    for (int i = 0; i < Steps && step > 0 && left > .01f; ++i) {
        const vec3 off = (eye + toward * (from + step * (i + .5f)) - muzzle) / reach,
                   p(glm::dot(off, way), glm::dot(off, side), glm::dot(off, up));
        const float hot = heat(p);
        if (hot <= 0) continue;
        const float kept = std::exp(-step / reach * 90 * std::min(1.f, 2.5f * hot));
        sum += left * (1 - kept) * light(hot, p.x);
        left *= kept;
    }
    return {sum, left};
}
