#pragma once
#include "data/SkillInfo.h"

// The tables of the skills that technologies give to a tank.
struct SkillManager {
    static const Rows<DB_SKILL>& SKILL();
    static const Rows<DB_SKILL_UPGRADE>& SKILL_UPGRADE();
    static Row<DB_SKILL> getSkillDB(uint32_t id);
    static Row<DB_SKILL_UPGRADE> getSkillUpgradeDB(uint32_t skill_id, uint32_t level);
};
