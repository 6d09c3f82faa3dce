#pragma once
#include <string>
#include <vector>

#include "data/Rows.h"
#include "data/SkillCodes.h"

struct DB_SKILL;
struct DB_SKILL_UPGRADE;

// One number of a skill, as the screens show it.
struct SkillNumericalInfo {
    std::string string;       // text key of its label
    std::string value;        // "1.5s"
    std::string inText;       // the placeholder in the skill's description: "#{SHOW_1}"
    std::string inTextValue;  // what replaces the placeholder
};

// A skill at a level.
class SkillInfo {
public:
    SkillInfo(uint32_t skill_id, uint32_t level, uint32_t maxLevel);

    uint32_t triggerMode() const;  // SKILL_TRIGGER_MODE_TYPE
    const std::vector<SkillNumericalInfo>& targetNumericals() const { return _target; }  // at `level`
    // Returns the numbers of the previous level or, at the highest level, those of the level itself.
    const std::vector<SkillNumericalInfo>& currentNumericals() const { return _isMax ? _target : _below; }
    void updateNumerical();  // call after the tank in use has changed: some numbers depend on it

private:
    std::vector<SkillNumericalInfo> numericals(const Row<DB_SKILL_UPGRADE>& row) const;

    Row<DB_SKILL> _skill;
    Row<DB_SKILL_UPGRADE> _levelRow, _belowRow;  // null if the table has no such row
    bool _isMax;
    std::vector<SkillNumericalInfo> _target, _below;
};
