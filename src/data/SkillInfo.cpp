/*
 * Prepares the numbers of a skill as texts, for one level and the level below it. The constructor
 * finds the rows, then `updateNumerical` turns each row into up to two entries, one for each show
 * type of the skill. The texts are stored, so they stay as they are until `updateNumerical` runs
 * again.
 */
#include "data/SkillInfo.h"

#include "data/GameQueries.h"
#include "data/Tables.h"
#include "data/TankCodes.h"
#include "data/rows/BattleRows.h"
#include "runtime/base/Numbers.h"
#include "shell/Texts.h"

namespace {

// Formats one number of a level with its unit. Times are stored in milliseconds and probabilities
// in hundredths of a percent: 2500 becomes 2.5 seconds, and 1550 becomes 15.5 %. An unknown type
// or NULL_ gives an empty text, which makes `numericals` skip the entry.
std::string shown(const DB_SKILL& skill, const DB_SKILL_UPGRADE& level, uint32_t type) {
    switch (SKILL_SHOW_TYPE(type)) {
        case SKILL_SHOW_TYPE::CD:
            return localizeTimeUnits(numberText(level.skill_cd / 1000.0) + "s");
        case SKILL_SHOW_TYPE::VALUE: {
            // Damage reduction is a percentage even though its value type is SKILL_NULL.
            const bool plain = skill.value_type == SKILL_VALUE_TYPE::SKILL_NULL &&
                               skill.effect_type_1 != SKILL_EFFECT_TYPE::SKILL_DAMAGE_REDUCTION;
            return numberText(level.value_number) + (plain ? "" : "%");
        }
        case SKILL_SHOW_TYPE::PROBABILITY:
            return numberText(level.trigger_probability / 100.0) + "%";
        case SKILL_SHOW_TYPE::TIME:
            return localizeTimeUnits(numberText(level.duration_time / 1000.0) + "s");
        case SKILL_SHOW_TYPE::RANGE:
            return numberText(level.range) + Texts::current().text("UNIT_METRE");
        case SKILL_SHOW_TYPE::NULL_:
            break;
    }
    return {};
}

// Returns the skill's value as text. A percentage of the tank's armor or attack is converted to points.
std::string amount(const DB_SKILL& skill, const DB_SKILL_UPGRADE& level) {
    const auto share = [&](ATTR_TYPE attribute, bool upgraded) {
        const int32_t now = num(TOTAL_ATTR_TYPE::DEFAULT), none = num(TOTAL_ATTR_TYPE::NONE);
        // The five part places get 0 unless the upgrades of the tank's parts count too.
        const int32_t part = upgraded ? now : 0;
        const int32_t total = GameQueries::current().getTotalAttribute(
            attribute, {now, now, part, part, part, part, part, none, none, none, none});
        // Rounds to whole points: 15 % of a total of 240 gives 36.
        return numberText(std::floor(total * level.value_number / 100 + 0.5));
    };
    switch (SKILL_VALUE_TYPE(skill.value_type)) {
        case SKILL_VALUE_TYPE::SKILL_NULL:
            return shown(skill, level, num(SKILL_SHOW_TYPE::VALUE));
        case SKILL_VALUE_TYPE::SKILL_ARMOR_BASE_PROBABILITY:
            return share(ATTR_TYPE::ARMOR, false);
        case SKILL_VALUE_TYPE::SKILL_ATTACK_BASE_PROBABILITY:
            return share(ATTR_TYPE::ATTACK, false);
        case SKILL_VALUE_TYPE::SKILL_ARMOR_UPGRADE_BASE_PROBABILITY:
            return share(ATTR_TYPE::ARMOR, true);
        case SKILL_VALUE_TYPE::SKILL_ATTACK_UPGRADE_BASE_PROBABILITY:
            return share(ATTR_TYPE::ATTACK, true);
    }
    return {};
}

}  // namespace

SkillInfo::SkillInfo(uint32_t skill_id, uint32_t level, uint32_t maxLevel)
    : _skill(table<DB_SKILL>()->find(&DB_SKILL::id, skill_id)), _isMax(level >= maxLevel) {
    const auto levels = table<DB_SKILL_UPGRADE>();
    const auto row = [&](uint32_t level) {
        return levels->find(&DB_SKILL_UPGRADE::skill_id, skill_id, &DB_SKILL_UPGRADE::level, level);
    };
    // A level above the maximum shows the maximum: level 12 of 10 uses the rows of levels 10 and
    // 9. If a row doesn't exist, its list of numbers stays empty.
    level = std::min(level, maxLevel);
    _levelRow = row(level);
    _belowRow = row(level - 1);
    updateNumerical();
}

// Returns 0 for an unknown skill, which is no value of SKILL_TRIGGER_MODE_TYPE.
uint32_t SkillInfo::triggerMode() const { return _skill ? _skill->trigger_mode : 0; }

// Percentages are converted with the tank's current attributes, so call this again after they
// change.
void SkillInfo::updateNumerical() {
    _target = numericals(_levelRow);
    _below = numericals(_belowRow);
}

// Since empty values are left out, an entry's position doesn't tell which show type it came from;
// its placeholder does.
std::vector<SkillNumericalInfo> SkillInfo::numericals(const Row<DB_SKILL_UPGRADE>& row) const {
    std::vector<SkillNumericalInfo> numbers;
    if (!_skill || !row) return numbers;
    const auto add = [&](uint32_t type, const std::string& label, const char* place) {
        const std::string value = shown(*_skill, *row, type);
        if (value.empty()) return;
        numbers.push_back(
            {label, value, place, type == SKILL_SHOW_TYPE::VALUE ? amount(*_skill, *row) : value});
    };
    add(_skill->show_type_1, _skill->show_type_1_str, "#{SHOW_1}");
    add(_skill->show_type_2, _skill->show_type_2_str, "#{SHOW_2}");
    return numbers;
}
