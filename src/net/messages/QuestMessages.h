#pragma once
#include "net/XMO_Interface.h"

struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;
struct XMO_Reward;

// --- Daily quests and activeness ---

MESSAGE(XMO_Daily_Quest_Info_Get);

RECORD(XMO_Daily_Quest,
    (u32, quest_id),
    (u32, progress),
    (u32, target),
    (u32, serial_no),  // position on screen among quests with equal progress
    (text, title),
    (text, desc),
    (u32, type),  // 14: be online for some time, which the client measures itself
    (list<XMO_Reward>, reward_list));

// A reward for a number of activeness points, which are earned with quests.
RECORD(XMO_Daily_Quest_Active,
    (u32, active_id),
    (u32, state),  // 1: the reward has been collected
    (u32, target),  // points needed
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Daily_Quest_Info,
    (u32, expire_sec),  // seconds until there are new quests
    (u32, cur_active_point),
    (list<XMO_Daily_Quest>, quest_list),
    (list<XMO_Daily_Quest_Active>, active_list));

// The client uses only the progress and the rewards of these quests.
MESSAGE(XMO_Daily_Quest_Progress, (list<XMO_Daily_Quest>, quest_list));

MESSAGE(XMO_Daily_Quest_Get_Reward, (u32, quest_id));

MESSAGE(XMO_Daily_Quest_Get_Reward_Succeed,
    (u32, quest_id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_Daily_Quest_Get_Reward_Failed,
    (u32, quest_id),
    (text, failed_description),
    (u32, progress));

MESSAGE(XMO_Daily_Quest_Active_Get_Reward, (u32, active_id));

MESSAGE(XMO_Daily_Quest_Active_Get_Reward_Succeed,
    (u32, active_id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_Daily_Quest_Active_Get_Reward_Failed,
    (u32, active_id),
    (text, failed_description));

// --- Achievements ---

MESSAGE(XMO_Achievement_Get_Data);

RECORD(XMO_Achievement_Data_achievement_list_achievement_info,
    (u32, achievement_id),
    (u32, cur_value),
    (u32, state));  // 0: in progress, 1: reward can be collected, 2: collected

MESSAGE(XMO_Achievement_Data,
    (list<XMO_Achievement_Data_achievement_list_achievement_info>, achievement_list));

MESSAGE(XMO_Achievement_Get_Data_Failed, (text, failed_description));
MESSAGE(XMO_Achievement_Get_Reward, (u32, achievement_id));

MESSAGE(XMO_Achievement_Get_Reward_Succeed_200,
    (u32, achievement_id),
    (u32, reward_achievement_point),
    (u32, cur_achievement_point),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Achievement_Get_Reward_Failed, (text, failed_description));
MESSAGE(XMO_Achievement_Finish, (u32, achievement_id));

// Sent after the login if the player can collect rewards for achievements.
MESSAGE(XMO_Achievement_Login_Finish);

// --- Event challenges ---

MESSAGE(XMO_Challenge_Quest_List_Get);

RECORD(XMO_Challenge_Quest,
    (u32, id),
    (text, desc),
    (u32, serial_no),
    (text, title),
    (u32, score),  // added to the total score when the quest is finished
    (u32, activity_id));  // the battle activity to which the quest belongs

// A reward for reaching a total score.
RECORD(XMO_Challenge_Quest_Box,
    (u32, id),
    (u32, target),  // score needed
    (u32, has_gave),  // 1: the reward has been collected
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Challenge_Quest_List,
    (u32, end_time),
    (u32, total_score),
    (list<XMO_Challenge_Quest>, quest_list),
    (list<XMO_Challenge_Quest_Box>, box_list));

MESSAGE(XMO_Challenge_Quest_Score,
    (u32, quest_id),
    (u32, score),
    (u32, total_score));

MESSAGE(XMO_Challenge_Quest_Box_Obtain, (u32, id));

MESSAGE(XMO_Challenge_Quest_Box_Obtain_Succeed,
    (u32, id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_Challenge_Quest_Box_Obtain_Failed,
    (u32, id),
    (text, failed_description));

// --- Monthly sign-in and the elite daily bonus ---

MESSAGE(XMO_MonthSignIn_Check);

// A day of the calendar, with its reward.
RECORD(XMO_MonthSignIn_Checkout_month_signs_month_sign_info,
    (u32, id),
    (u32, day_count),
    (u32, reward_type),  // REWARD_TYPE
    (u32, reward_number),
    (u32, model_id),
    (u32, useful_life),  // minutes, for a pattern or decal that expires
    (text, resource_conf));

MESSAGE(XMO_MonthSignIn_Checkout,
    (u32, role_id),
    (u32, isSigned),  // 1: already signed in today
    (u32, dayCount),  // days signed in so far
    (u32, expiredDayCount),  // days until the calendar starts again
    (u32, expiredTime),  // the same in milliseconds
    (u32, tommorrowTime),  // milliseconds until the next day
    (u32, achievement_id),  // the next achievement for signing in
    (u32, day),  // how many sign-ins are still needed for that achievement
    (list<XMO_MonthSignIn_Checkout_month_signs_month_sign_info>, month_signs));

MESSAGE(XMO_MonthSignIn);

MESSAGE(XMO_MonthSignIn_Succeed_200,
    (u32, current_day_count),
    (u32, role_message_id),
    (u32, achievement_id),
    (u32, day),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_MonthSignIn_Failed, (text, failed_description));

// Collects the daily bonus for elite players.
MESSAGE(XMO_Get_Vip_MonthSign_Reward);

// --- Login reward activities ---

// A gift for signing in.
MESSAGE(XMO_Login_Reward_Activity,
    (u32, activity_id),
    (text, activity_title),
    (text, activity_desc),
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Login_Reward_Activity_Get, (u32, activity_id));

MESSAGE(XMO_Login_Reward_Activity_Get_Succeed,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Login_Reward_Activity_Get_Failed, (text, failed_description));
