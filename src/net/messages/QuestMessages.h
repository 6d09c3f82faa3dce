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
    (u32, serial_no),  // the order among quests with equal progress
    (text, title),
    (text, desc),
    (u32, type),  // 14 is time online, which the client counts itself
    (list<XMO_Reward>, reward_list));

// A reward for activeness.
RECORD(XMO_Daily_Quest_Active,
    (u32, active_id),
    (u32, state),  // 1 once taken
    (u32, target),  // points needed
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Daily_Quest_Info,
    (u32, expire_sec),  // until there are new quests
    (u32, cur_active_point),
    (list<XMO_Daily_Quest>, quest_list),
    (list<XMO_Daily_Quest_Active>, active_list));

// Only the progress and the rewards of these quests are used.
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
    (u32, state));  // 0 in progress, 1 to be collected, 2 collected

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

// Rewards of achievements wait to be collected.
MESSAGE(XMO_Achievement_Login_Finish);

// --- Event challenges ---

MESSAGE(XMO_Challenge_Quest_List_Get);

RECORD(XMO_Challenge_Quest,
    (u32, id),
    (text, desc),
    (u32, serial_no),
    (text, title),
    (u32, score),  // gained with it
    (u32, activity_id));  // the battle activity it belongs to

// A reward for the score.
RECORD(XMO_Challenge_Quest_Box,
    (u32, id),
    (u32, target),  // score needed
    (u32, has_gave),  // 1 once taken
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
    (u32, useful_life),  // of a timed look, minutes
    (text, resource_conf));

MESSAGE(XMO_MonthSignIn_Checkout,
    (u32, role_id),
    (u32, isSigned),  // today
    (u32, dayCount),  // signed in so far
    (u32, expiredDayCount),  // days until it starts again
    (u32, expiredTime),  // the same in milliseconds
    (u32, tommorrowTime),  // milliseconds until the next day
    (u32, achievement_id),  // shown with it, as day
    (u32, day),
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

// The daily bonus of elite players.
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
