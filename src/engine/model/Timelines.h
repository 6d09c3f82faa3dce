#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Animated.h"

struct TimelineHelper {
    // Returns the index of the first key after `time`, at least 1 and at most the last index; 0 if there are
    // fewer than two keys.
    static uint32_t getIndexForTime(const std::vector<uint32_t>& timeTable, uint32_t time);
    // Returns the position of `time` between the keys `index - 1` and `index`: from 0 to 1, or outside that
    // range if `time` isn't between them.
    static double getInterpolationRatio(const std::vector<uint32_t>& timeTable, uint32_t index,
                                        uint32_t time);
};

// Keyframes for one property of an object. Times are in milliseconds, or in frames for particles. Keys and
// duration may be edited in place; the duration isn't updated when the keys change.
class AbstractTimeline {
public:
    uint32_t _duration;

    virtual ~AbstractTimeline() = default;
    uint32_t duration() const { return _duration; }
    const std::string& propertyPath() const { return _propertyPath; }
    // Sets the property of `target` to the value at `time`. Looks up the setter only once for each target.
    void updateAt(int time, Animated& target);
    virtual Ref<AbstractTimeline> clone() const = 0;

protected:
    AbstractTimeline(std::string path, uint32_t duration);
    virtual double valueAt(int time) const = 0;

private:
    std::string _propertyPath;
    std::vector<std::pair<Weak<Animated>, Animated::Setter>> _setters;
};

class ScalarTimeline : public AbstractTimeline {
public:
    std::vector<uint32_t> _timeTable;
    std::vector<double> _values;
    bool _interpolate;

    ScalarTimeline(std::string path, std::vector<uint32_t> timeTable, std::vector<double> values,
                   bool interpolate = true);
    double getScalarAt(double seconds) const;
    Ref<AbstractTimeline> clone() const override {
        return make<ScalarTimeline>(propertyPath(), _timeTable, _values, _interpolate);
    }

protected:
    double valueAt(int time) const override { return valueAt(uint32_t(time), false); }

private:
    double valueAt(uint32_t time, bool clamped) const;
};

// Colours are 0xRRGGBBAA.
class ColorTimeline : public AbstractTimeline {
public:
    Ref<std::vector<uint32_t>> _timeTable;  // clones share it
    std::vector<uint32_t> _values;

    ColorTimeline(std::string path, std::vector<uint32_t> timeTable, std::vector<uint32_t> values);
    Ref<AbstractTimeline> clone() const override;

protected:
    double valueAt(int time) const override;
};

// Like ColorTimeline, but with a key every `_deltaTime` milliseconds.
class ColorRegularTimeline : public AbstractTimeline {
public:
    uint32_t _deltaTime;
    std::vector<uint32_t> _values;

    ColorRegularTimeline(std::string path, uint32_t deltaTime, std::vector<uint32_t> values);
    Ref<AbstractTimeline> clone() const override {
        return make<ColorRegularTimeline>(propertyPath(), _deltaTime, _values);
    }

protected:
    double valueAt(int time) const override;
};

class BoolenTimeline : public AbstractTimeline {
public:
    uint32_t _deltaTime;
    std::vector<bool> _values;

    BoolenTimeline(std::string path, uint32_t deltaTime, std::vector<bool> values);
    Ref<AbstractTimeline> clone() const override {
        return make<BoolenTimeline>(propertyPath(), _deltaTime, _values);
    }

protected:
    double valueAt(int time) const override;
};
