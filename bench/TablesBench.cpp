/*
 * Compares lookups by two keys in Rows with those in a std::unordered_map over the same 2,000
 * rows.
 */
#include <unordered_map>

#include "bench/Bench.h"
#include "data/Rows.h"
#include "data/rows/BattleRows.h"

namespace {

// Baseline: a hash map built by hand.
const Bench lookups("1,000 rows found by their keys", [](const Compare& compare) {
    constexpr uint32_t Skills = 200, Levels = 10;
    Rows<DB_SKILL_UPGRADE> rows;
    rows.replaceRows(Skills * Levels, [](size_t place, void* row) {
        auto& level = *static_cast<DB_SKILL_UPGRADE*>(row);
        // Place 1234 becomes skill 123, level 4, so each pair occurs once.
        level.skill_id = static_cast<uint32_t>(place) / Levels;
        level.level = static_cast<uint32_t>(place) % Levels;
    });
    std::unordered_map<uint32_t, Row<DB_SKILL_UPGRADE>> byHand;
    for (const auto& row : rows) byHand[row->skill_id * Levels + row->level] = row;

    const auto each = [](const auto& find) {
        // Asks only for pairs that exist, so the baseline can use the result of find() directly: i
        // = 30 gives skill 10, level 0. The pairs repeat after 200 steps.
        for (uint32_t i = 0; i < 1000; ++i) doNotOptimize(find(i * 7 % Skills, i % Levels));
    };
    compare(
        [&] {
            each([&](uint32_t skill, uint32_t level) { return byHand.find(skill * Levels + level)->second; });
        },
        [&] {
            each([&](uint32_t skill, uint32_t level) {
                return rows.find(&DB_SKILL_UPGRADE::skill_id, skill, &DB_SKILL_UPGRADE::level, level);
            });
        });
});

}  // namespace
