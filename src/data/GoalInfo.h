/*
 * Declares the record of an achievement level, filled completely by its constructor from a server
 * entry and two table rows.
 */
#pragma once
#include <cstdint>
#include <string>

struct DB_NEW_ACHIEVEMENT;
struct DB_NEW_ACHIEVEMENT_TYPE;
struct XMO_Achievement_Data_achievement_list_achievement_info;

// One level of an achievement.
struct AchievementInfo {
    uint32_t id;
    // Fixed at 0 and 1 for types with special_show_tag, whatever the server sent.
    uint32_t value, targetValue;
    uint32_t state;  // ACHIEVEMENT_STATE
    // `maxlevel` is the highest level among all rows of this type.
    int32_t level, maxlevel = 0;
    int32_t rewardType, rewardValue;
    int32_t achievementPoint;

    uint32_t type;
    int32_t typeSerialNumber;
    std::string typeName, typeContent;  // localised texts, not keys

    AchievementInfo(const XMO_Achievement_Data_achievement_list_achievement_info& entry,
                    const DB_NEW_ACHIEVEMENT& levelRow, const DB_NEW_ACHIEVEMENT_TYPE& typeRow);
};
