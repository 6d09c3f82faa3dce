/*
 * Computes the value of an animated property at a given time and writes it to a target. updateAt()
 * gets the value from valueAt() of the concrete timeline and passes it to the setter that the
 * target supplies for the property path. Some timelines search a table of key times; the regular
 * ones have evenly spaced keys and find them by division.
 */
#include "engine/model/Timelines.h"

#include <algorithm>
#include <cmath>

#include "engine/resource/EngineSettings.h"
#include "runtime/base/Error.h"

// Returns the index of the key after `time`, kept between 1 and the last key. For the table 0, 10,
// 20, time 5 gives 1, while 10 and 99 give 2. The result 0 means that there are no two keys to
// interpolate between.
uint32_t TimelineHelper::getIndexForTime(const std::vector<uint32_t>& timeTable, uint32_t time) {
    if (timeTable.size() < 2) return 0;
    const auto later = std::upper_bound(timeTable.begin() + 1, timeTable.end() - 1, time);
    return later - timeTable.begin();
}

double TimelineHelper::getInterpolationRatio(const std::vector<uint32_t>& timeTable, uint32_t index,
                                             uint32_t time) {
    // `index` must be at least 1. As a double, `before` lets a time ahead of the first key give a
    // negative ratio instead of wrapping.
    const double before = timeTable.at(index - 1);
    return (time - before) / (timeTable.at(index) - before);
}

// Interpolates each channel, truncating to whole numbers.
static uint32_t mix(uint32_t from, uint32_t to, double ratio) {
    // Outside 0 to 1, a channel could leave its 8 bits and spill into its neighbours. Halfway from
    // 0 to 255 gives 127.
    ratio = std::clamp(ratio, 0.0, 1.0);
    uint32_t color = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const uint32_t channel = (1 - ratio) * (from >> shift & 255) + ratio * (to >> shift & 255);
        color |= channel << shift;
    }
    return color;
}

static uint32_t last(const std::vector<uint32_t>& timeTable) {
    return timeTable.empty() ? 0 : timeTable.back();
}

AbstractTimeline::AbstractTimeline(std::string path, uint32_t duration)
    : _duration(duration), _propertyPath(std::move(path)) {
    // "_affectors[0]._strength" becomes "_affectors.0._strength".
    if (const size_t open = _propertyPath.find('['); open != std::string::npos) _propertyPath[open] = '.';
    if (const size_t close = _propertyPath.find(']'); close != std::string::npos)
        _propertyPath.erase(close, 1);
}

void AbstractTimeline::updateAt(int time, Animated& target) {
    const double value = valueAt(time);
    // A known target reuses its setter, so the path is resolved once per target.
    for (const auto& [known, set] : _setters) {
        if (known == &target) return set(value);
    }
    // Drops entries whose target pointer has become null, so that the list doesn't keep growing as
    // targets come and go.
    std::erase_if(_setters, [](const auto& entry) { return !entry.first; });
    const auto set = target.animatedProperty(_propertyPath);
    if (!set) throw Error("The object has no animated property " + _propertyPath);
    _setters.emplace_back(&target, set);
    set(value);
}

ScalarTimeline::ScalarTimeline(std::string path, std::vector<uint32_t> timeTable, std::vector<double> values,
                               bool interpolate)
    : AbstractTimeline(std::move(path), last(timeTable)),
      _timeTable(std::move(timeTable)),
      _values(std::move(values)),
      _interpolate(interpolate) {}

double ScalarTimeline::getScalarAt(double seconds) const {
    // Negative seconds count as 0, and fractions of a frame are dropped. Beyond the last key, the
    // last value holds.
    return valueAt(uint32_t(std::max(0.0, seconds * engineSettings().SEC2FRAME)), true);
}

double ScalarTimeline::valueAt(uint32_t time, bool clamped) const {
    const uint32_t index = TimelineHelper::getIndexForTime(_timeTable, time);
    if (index == 0 || !_interpolate) return _values.at(index);
    double ratio = TimelineHelper::getInterpolationRatio(_timeTable, index, time);
    // Unclamped values continue along the line: with 0 at time 0 and 10 at time 10, time 15 gives
    // 15.
    if (clamped) ratio = std::clamp(ratio, 0.0, 1.0);
    return (1 - ratio) * _values.at(index - 1) + ratio * _values.at(index);
}

ColorTimeline::ColorTimeline(std::string path, std::vector<uint32_t> timeTable, std::vector<uint32_t> values)
    : AbstractTimeline(std::move(path), last(timeTable)),
      _timeTable(make<std::vector<uint32_t>>(std::move(timeTable))),
      _values(std::move(values)) {}

Ref<AbstractTimeline> ColorTimeline::clone() const {
    auto copy = make<ColorTimeline>(propertyPath(), *_timeTable, _values);
    // Both timelines then share one time table. The setters aren't taken over, so the copy
    // resolves the path for its own targets.
    copy->_timeTable = _timeTable;
    return copy;
}

double ColorTimeline::valueAt(int time) const {
    const uint32_t index = TimelineHelper::getIndexForTime(*_timeTable, time);
    if (index == 0) return _values.at(0);
    return mix(_values.at(index - 1), _values.at(index),
               TimelineHelper::getInterpolationRatio(*_timeTable, index, time));
}

namespace {
// The keys before and after a time, and the interpolation ratio between them. Negative times count from the
// end.
struct Step {
    uint32_t before, after;
    double ratio;

    Step(int time, uint32_t duration, uint32_t deltaTime) {
        // The position in keys, with its fraction: time 25 with keys 10 apart gives 2.5, so
        // `before` is 2, `after` 3 and the ratio 0.5. If `deltaTime` is 0, the first key is used.
        // Positions below 0 are raised to 0, but there is no upper limit: past the last key, at()
        // in the callers throws.
        const double keys = deltaTime ? (time < 0 ? double(duration) + time : time) / deltaTime : 0;
        before = std::max(0.0, std::floor(keys));
        after = std::max(0.0, std::ceil(keys));
        ratio = time < 0 ? 1 - (keys - before) : keys - before;
    }
};
}  // namespace

// Five keys 10 apart last 40, as there are only four gaps. Without keys, the subtraction would
// wrap around.
static uint32_t regular(uint32_t deltaTime, size_t keys) { return keys ? deltaTime * (keys - 1) : 0; }

ColorRegularTimeline::ColorRegularTimeline(std::string path, uint32_t deltaTime, std::vector<uint32_t> values)
    : AbstractTimeline(std::move(path), regular(deltaTime, values.size())),
      _deltaTime(deltaTime),
      _values(std::move(values)) {}

double ColorRegularTimeline::valueAt(int time) const {
    const Step step(time, _duration, _deltaTime);
    return mix(_values.at(step.before), _values.at(step.after), step.ratio);
}

BoolenTimeline::BoolenTimeline(std::string path, uint32_t deltaTime, std::vector<bool> values)
    : AbstractTimeline(std::move(path), regular(deltaTime, values.size())),
      _deltaTime(deltaTime),
      _values(std::move(values)) {}

double BoolenTimeline::valueAt(int time) const {
    // Flags can't be mixed, so each holds until the next key: with keys 10 apart, times 10 to 19
    // use the second value.
    return _values.at(Step(time, _duration, _deltaTime).before);
}
