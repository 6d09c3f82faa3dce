#pragma once
#include "engine/model/Timelines.h"

// The curves of one emitter or particle description, by frames, and all the frames at which one of them has a
// key.
class ParticleEvaluater {
public:
    explicit ParticleEvaluater(Animated& target) : _target(target) {}

    // A curve that does not start at frame 0 rises there from 0. Of a second curve for the same property only
    // the first key counts: it goes into the curve that is there.
    void addTimeline(const std::string& propertyPath, std::vector<uint32_t> timeTable,
                     std::vector<double> values);
    void evaluate(int frame);  // beyond its end a curve keeps its last value
    ScalarTimeline& getTimeline(uint32_t index = 0) const { return *_timelines.at(index); }
    uint32_t timelinesLength() const { return _timelines.size(); }
    const std::vector<uint32_t>& timeTable() const { return _timeTable; }

private:
    Animated& _target;
    std::vector<Ref<ScalarTimeline>> _timelines;
    std::vector<uint32_t> _timeTable;
};
