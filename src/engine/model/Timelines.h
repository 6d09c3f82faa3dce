#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Animated.h"

struct TimelineHelper {
    // The first key after `time`, but never the first of all, else the last.
    static uint32_t getIndexForTime(const std::vector<uint32_t>& timeTable, uint32_t time);
    // How far `time` is from the key before `index` to that one; beyond them below 0 or above 1.
    static double getInterpolationRatio(const std::vector<uint32_t>& timeTable, uint32_t index,
                                        uint32_t time);
};

// Key values at key times, for one property of whatever it is applied to. Its times are milliseconds, or
// frames where particles are concerned. Keys and duration may be edited in place; the duration does not
// follow the keys.
class AbstractTimeline {
public:
    uint32_t _duration;

    virtual ~AbstractTimeline() = default;
    uint32_t duration() const { return _duration; }
    const std::string& propertyPath() const { return _propertyPath; }
    // The way to the property is looked for once for each target.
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

// A key every so many milliseconds.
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
