#pragma once
#include "shell/Record.h"

// The tables of levels, ranks, achievements, regions and languages.

// A player level. The row at index n is level n + 1.
RECORD(DB_ROLE_LEVEL_MAP,
    (u32, id),
    (u32, level_value),
    (u32, require_killed),  // experience needed for the level
    (u32, armor),  // added to the armor of the player's tanks; likewise for the next three attributes
    (u32, attack),
    (u32, movement),
    (u32, firespeed),
    (u32, max_can_obtain_fund),  // the maximum of fund that can be collected from friends
    (u32, per_obtain_fund));

// A military rank. The row at index n is rank n + 1.
RECORD(DB_ROLE_RANK_MAP,
    (u32, id),
    (u32, rank_value),
    (text, rank_name),
    (u32, require_exploit));  // score needed for the rank

// The achievement for a military rank in the platform's game service, with its code in each edition.
RECORD(DB_ACHIEVEMENTS,
    (u32, achievements_id),  // the rank minus 2
    (text, achievements_name),
    (text, achievements_code_row),
    (text, achievements_code_viz),
    (text, achievements_code_debug),
    (text, achievements_code_ios),
    (text, achievements_code_ios_korea));

// One level of an achievement.
RECORD(DB_NEW_ACHIEVEMENT,
    (u32, id),
    (u32, type),  // refers to DB_NEW_ACHIEVEMENT_TYPE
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
    (i32, antitone_tag),  // 1: lower values are better
    (i32, special_show_tag),  // 1: shown as done or not done, without a count
    (i32, special_show_not_in_text));  // 1: `type_content` shows `target_value` even if special_show_tag is 1

// The reward for a player who returns after days away.
RECORD(DB_AFK_REWARDS,
    (u32, id),
    (u32, day_count),  // days since the player's last login
    (u32, diamond),
    (u32, fund));

// A country. The country picker reads the columns by position, so keep the order of the first three.
RECORD(DB_NATIONALITY,
    (text, code),  // also names the picture of its flag
    (u32, zone_id),  // refers to DB_ZONE
    (text, country_name),  // text key
    (i32, global_conflict_zone),
    (i32, global_conflict_idx));

// A region in the country picker, which reads the columns by position, so keep their order.
RECORD(DB_ZONE, (u32, zone_id), (u32, serial_number), (text, zone_name));  // `zone_name` is a text key

// IPv4 addresses from `start` to `end` belong to a country.
RECORD(DB_WORLDIP, (u32, start), (u32, end), (text, code));  // `code` in DB_NATIONALITY

RECORD(DB_LUMBRAKE_FIRST_NAME, (text, first_name));

// A reason for reporting a chat message.
RECORD(DB_REPORT,
    (u32, id),
    (text, report_string),  // text key
    (text, report_level),
    (text, introduction));
