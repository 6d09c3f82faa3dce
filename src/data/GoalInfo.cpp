/*
 * Turns a server achievement entry and its two table rows, one for the level and one for the type,
 * into a finished record. All the work happens in the constructor: it copies the numbers, fills
 * the placeholders of the localised description and looks up the type's highest level.
 */
#include "data/GoalInfo.h"

#include "data/Tables.h"
#include "data/rows/PlayerRows.h"
#include "net/messages/QuestMessages.h"
#include "shell/Texts.h"

// Replaces just the first occurrence; a text without the token stays as it is.
static void replaceFirst(std::string& text, std::string_view token, const std::string& value) {
    if (const size_t at = text.find(token); at != std::string::npos) text.replace(at, token.size(), value);
}

AchievementInfo::AchievementInfo(const XMO_Achievement_Data_achievement_list_achievement_info& entry,
                                 const DB_NEW_ACHIEVEMENT& levelRow, const DB_NEW_ACHIEVEMENT_TYPE& typeRow)
    : id(entry.achievement_id),
      value(entry.cur_value),
      targetValue(levelRow.target_value),
      state(entry.state),
      level(levelRow.level),
      rewardType(levelRow.reward_type),
      rewardValue(levelRow.reward_value),
      achievementPoint(levelRow.achievement_point),
      type(typeRow.type),
      typeSerialNumber(typeRow.serial_number),
      typeName(Texts::current().text(typeRow.type_name)),
      typeContent(Texts::current().text(typeRow.type_content)) {
    // Must run before the text is filled in. With a target of 500, a tagged type shows 0 of 1, and
    // its text says 500 if special_show_not_in_text is set, otherwise 1.
    if (typeRow.special_show_tag) {
        value = 0;
        targetValue = 1;
    }
    replaceFirst(typeContent, "#{value}",
                 std::to_string(typeRow.special_show_not_in_text ? levelRow.target_value : targetValue));
    replaceFirst(typeContent, "#{sub_string}", Texts::current().text(levelRow.sub_string));
    for (const auto& row : table<DB_NEW_ACHIEVEMENT>()->where(&DB_NEW_ACHIEVEMENT::type, type)) {
        maxlevel = std::max(maxlevel, row->level);
    }
}
