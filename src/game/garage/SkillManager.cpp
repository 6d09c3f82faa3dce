/*
 * Gives access to the tables of skills and skill upgrades.
 */
#include "game/garage/SkillManager.h"

#include "data/Tables.h"
#include "data/rows/BattleRows.h"

const Rows<DB_SKILL>& SkillManager::SKILL() { return *table<DB_SKILL>(); }
const Rows<DB_SKILL_UPGRADE>& SkillManager::SKILL_UPGRADE() { return *table<DB_SKILL_UPGRADE>(); }

Row<DB_SKILL> SkillManager::getSkillDB(uint32_t id) { return SKILL().find(&DB_SKILL::id, id); }
// One skill can have rows for several levels, so the search must match both the skill and the
// level.
Row<DB_SKILL_UPGRADE> SkillManager::getSkillUpgradeDB(uint32_t skill_id, uint32_t level) {
    return SKILL_UPGRADE().find(&DB_SKILL_UPGRADE::skill_id, skill_id, &DB_SKILL_UPGRADE::level, level);
}
