/*
 * Evaluates keyframe curves at single frames and samples a particle's curves for colour, size and
 * rotation into `looks`, one entry per frame of age.
 */
#include "engine/particle/ParticleEmitter.h"

#include <algorithm>

double ParticleCurve::at(int frame) const {
    if (keys.size() < 2) return keys.empty() ? 0 : keys[0].value;
    // Finds the first key after `frame`, so a frame that lies on a key gets exactly its value.
    // Keys 10 and 20 with the values 2 and 4 give 3 at frame 15.
    const auto next = std::upper_bound(keys.begin(), keys.end(), frame,
                                       [](int frame, const Key& key) { return frame < key.frame; });
    if (next == keys.begin()) return next->value;
    const Key& last = next[-1];
    if (next == keys.end()) return last.value;
    const double ratio = double(frame - last.frame) / (next->frame - last.frame);
    return (1 - ratio) * last.value + ratio * next->value;
}

dvec3 at(const ParticleCurves& curves, int frame) {
    return {curves[0].at(frame), curves[1].at(frame), curves[2].at(frame)};
}

void Particle::bakeLooks() {
    constexpr int MaxFrames = 3600;  // frames, which is longer than any particle lives
    int last = 0;
    const auto reach = [&](const auto& curves) {
        for (const ParticleCurve& curve : curves) {
            if (!curve.keys.empty()) last = std::clamp(curve.keys.back().frame, last, MaxFrames);
        }
    };
    reach(_color);
    reach(_size);
    reach(_rotation);
    // Frame 0 gets an entry even if there are no keys. The entries are appended, so a second call
    // would add them again.
    looks.reserve(last + 1);
    for (int frame = 0; frame <= last; ++frame) {
        const auto& [red, green, blue, alpha] = _color;
        looks.push_back(
            {.color = vec4(red.at(frame), green.at(frame), blue.at(frame), alpha.at(frame)) / 255.f,
             .size = vec2(_size[0].at(frame), _size[1].at(frame)),
             .rotation = at(_rotation, frame)});
    }
}
