#pragma once
#include "shell/Record.h"

// The tables of levels, ranks, achievements, regions and languages.

// A player level; row n holds level n + 1.
RECORD(DB_ROLE_LEVEL_MAP,
    (u32, id),
    (u32, level_value),
    (u32, require_killed),  // experience at which it is reached
    (u32, armor),  // added to a tank's own, like the three other stats
    (u32, attack),
    (u32, movement),
    (u32, firespeed),
    (u32, max_can_obtain_fund),  // most fund that can be collected from friends
    (u32, per_obtain_fund));

// A military rank; row n holds rank n + 1.
RECORD(DB_ROLE_RANK_MAP,
    (u32, id),
    (u32, rank_value),
    (text, rank_name),
    (u32, require_exploit));  // exploit at which it is reached

// The codes of a rank's achievement in the device's game service, one for each edition.
RECORD(DB_ACHIEVEMENTS,
    (u32, achievements_id),  // the rank less 2
    (text, achievements_name),
    (text, achievements_code_row),
    (text, achievements_code_viz),
    (text, achievements_code_debug),
    (text, achievements_code_ios),
    (text, achievements_code_ios_korea));

// One level of an achievement.
RECORD(DB_NEW_ACHIEVEMENT,
    (u32, id),
    (u32, type),  // DB_NEW_ACHIEVEMENT_TYPE
    (i32, level),
    (u32, target_value),
    (i32, reward_type),  // REWARD_TYPE
    (i32, reward_value),
    (i32, achievement_point),
    (i32, sale_in),  // SALE_IN_TYPE bits
    (text, icon),
    (text, sub_string));  // text key

RECORD(DB_NEW_ACHIEVEMENT_TYPE,
    (u32, type),
    (text, remark),
    (text, type_name),  // text key
    (text, type_content),  // text key
    (i32, serial_number),
    (i32, antitone_tag),  // lower values are better
    (i32, special_show_tag),  // done or not done, without a count
    (i32, special_show_not_in_text));  // but its text names the count

// The reward for a player who returns after days away.
RECORD(DB_AFK_REWARDS,
    (u32, id),
    (u32, day_count),  // days away
    (u32, diamond),
    (u32, fund));

// A country. The country picker reads the files by position; their first three columns have this order too.
RECORD(DB_NATIONALITY,
    (text, code),  // also names the picture of its flag
    (u32, zone_id),  // DB_ZONE
    (text, country_name),  // text key
    (i32, global_conflict_zone),
    (i32, global_conflict_idx));

// A region of the country picker, which reads its columns by position.
RECORD(DB_ZONE, (u32, zone_id), (u32, serial_number), (text, zone_name));  // text key

// IPv4 addresses from `start` to `end` belong to a country.
RECORD(DB_WORLDIP, (u32, start), (u32, end), (text, code));  // DB_NATIONALITY

RECORD(DB_LUMBRAKE_FIRST_NAME, (text, first_name));

// A reason for reporting a chat message.
RECORD(DB_REPORT,
    (u32, id),
    (text, report_string),  // text key
    (text, report_level),
    (text, introduction));
