#pragma once
#include <string>

#include "data/Rows.h"

struct DB_NEW_ACHIEVEMENT;
struct DB_NEW_ACHIEVEMENT_TYPE;
struct XMO_Achievement_Data_achievement_list_achievement_info;

// One level of an achievement.
struct AchievementInfo {
    uint32_t id;
    uint32_t value, targetValue;
    uint32_t state;  // ACHIEVEMENT_STATE
    Row<DB_NEW_ACHIEVEMENT> levelRow;
    Row<DB_NEW_ACHIEVEMENT_TYPE> typeRow;
    std::string typeName, typeContent;  // texts, no keys
    int32_t maxlevel = 0;

    AchievementInfo(const XMO_Achievement_Data_achievement_list_achievement_info& entry,
                    Row<DB_NEW_ACHIEVEMENT> level, Row<DB_NEW_ACHIEVEMENT_TYPE> type);
};

// One line of the battle tutorial's missions.
struct MissionInfo {
    std::string title;  // text key
    uint32_t cur_value;
    uint32_t max_value;
};
