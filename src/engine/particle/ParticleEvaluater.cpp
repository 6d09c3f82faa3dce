/*
 * Collects curves with one value per key and merges their frames into a single ascending table.
 * evaluate() then applies each curve to the shared target.
 */
#include "engine/particle/ParticleEvaluater.h"

#include <algorithm>
#include <iterator>

#include "runtime/Error.h"

// Sets a key of a curve.
static void put(ScalarTimeline& curve, uint32_t frame, double value) {
    const auto key = std::lower_bound(curve._timeTable.begin(), curve._timeTable.end(), frame);
    // Both vectors use the same index, so a key and its value stay together: between the frames 0
    // and 10, frame 5 goes in at index 1.
    const auto place = curve._values.begin() + (key - curve._timeTable.begin());
    if (key != curve._timeTable.end() && *key == frame) {
        *place = value;
    } else {
        curve._values.insert(place, value);
        curve._timeTable.insert(key, frame);
    }
}

void ParticleEvaluater::addTimeline(const std::string& propertyPath, std::vector<uint32_t> timeTable,
                                    std::vector<double> values) {
    if (timeTable.empty() || timeTable.size() != values.size())
        throw Error("A curve needs a value for each key");
    const auto curve = make<ScalarTimeline>(propertyPath, timeTable, values);
    const auto present = std::find_if(_timelines.begin(), _timelines.end(), [&](const auto& timeline) {
        return timeline->propertyPath() == curve->propertyPath();
    });
    if (present != _timelines.end()) {
        put(**present, timeTable[0], values[0]);
    } else {
        if (timeTable[0] != 0) put(*curve, 0, 0);
        _timelines.push_back(curve);
        // put() may have added frame 0, which the merged table needs too.
        timeTable = curve->_timeTable;
    }
    std::vector<uint32_t> all;
    // set_union needs both tables in ascending order and keeps a shared frame once: {0, 10} and
    // {0, 5} become {0, 5, 10}.
    std::set_union(_timeTable.begin(), _timeTable.end(), timeTable.begin(), timeTable.end(),
                   std::back_inserter(all));
    _timeTable = std::move(all);
}

void ParticleEvaluater::evaluate(int frame) {
    for (const auto& curve : _timelines)
        curve->updateAt(std::min<int64_t>(frame, curve->duration()), _target);
}
