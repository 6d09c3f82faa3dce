#pragma once
#include "net/XMO_Interface.h"

struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;
struct XMO_Reward;

// Daily quests and activeness.

MESSAGE(XMO_Daily_Quest_Info_Get);

RECORD(XMO_Daily_Quest,
    (u32, quest_id),
    (u32, progress),
    (u32, target),  // the quest is done when progress reaches target
    (u32, serial_no),
    (text, title),  // localisation key
    (text, desc),
    (u32, type),  // kind of quest
    (list<XMO_Reward>, reward_list));

RECORD(XMO_Daily_Quest_Active,
    (u32, active_id),
    (u32, state),  // 0 = not yet taken, 1 = taken
    (u32, target),  // activeness points needed
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Daily_Quest_Info,
    (u32, expire_sec),  // seconds left until the day's quests expire
    (u32, cur_active_point),  // the player's activeness points
    (list<XMO_Daily_Quest>, quest_list),
    (list<XMO_Daily_Quest_Active>, active_list));  // ordered by target, ascending, on receipt

MESSAGE(XMO_Daily_Quest_Progress, (list<XMO_Daily_Quest>, quest_list));
MESSAGE(XMO_Daily_Quest_Get_Reward, (u32, quest_id));

MESSAGE(XMO_Daily_Quest_Get_Reward_Succeed,
    (u32, quest_id),  // the quest, which then leaves the list
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_Daily_Quest_Get_Reward_Failed,
    (u32, quest_id),
    (text, failed_description),
    (u32, progress));

MESSAGE(XMO_Daily_Quest_Active_Get_Reward, (u32, active_id));

MESSAGE(XMO_Daily_Quest_Active_Get_Reward_Succeed,
    (u32, active_id),  // its state becomes 1
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_Daily_Quest_Active_Get_Reward_Failed,
    (u32, active_id),
    (text, failed_description));

// Achievements.

MESSAGE(XMO_Achievement_Get_Data);

RECORD(XMO_Achievement_Data_achievement_list_achievement_info,
    (u32, achievement_id),  // a row of the static table new_achievement
    (u32, cur_value),  // the progress value compared with the row's target value
    (u32, state));

MESSAGE(XMO_Achievement_Data,
    (list<XMO_Achievement_Data_achievement_list_achievement_info>, achievement_list));

MESSAGE(XMO_Achievement_Get_Data_Failed, (text, failed_description));
MESSAGE(XMO_Achievement_Get_Reward, (u32, achievement_id));

MESSAGE(XMO_Achievement_Get_Reward_Succeed_200,
    (u32, achievement_id),  // its state becomes 2
    (u32, reward_achievement_point),
    (u32, cur_achievement_point),  // the player's achievement points after the reward
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Achievement_Get_Reward_Failed, (text, failed_description));
MESSAGE(XMO_Achievement_Finish, (u32, achievement_id));
MESSAGE(XMO_Achievement_Login_Finish);

// Event challenges.

MESSAGE(XMO_Challenge_Quest_List_Get);

RECORD(XMO_Challenge_Quest,
    (u32, id),
    (text, desc),  // localisation key of the quest's reward text
    (u32, serial_no),
    (text, title),  // localisation key
    (u32, score),  // score gained from this quest
    (u32, activity_id));  // the battle activity the quest belongs to

RECORD(XMO_Challenge_Quest_Box,
    (u32, id),
    (u32, target),  // total score needed
    (u32, has_gave),  // 0 = not yet taken, 1 = taken
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Challenge_Quest_List,
    (u32, end_time),  // seconds left until the challenge ends
    (u32, total_score),  // the player's total challenge score
    (list<XMO_Challenge_Quest>, quest_list),
    (list<XMO_Challenge_Quest_Box>, box_list));  // ordered by target, ascending, on receipt

MESSAGE(XMO_Challenge_Quest_Score,
    (u32, quest_id),
    (u32, score),  // that quest's new score
    (u32, total_score));  // the new total

MESSAGE(XMO_Challenge_Quest_Box_Obtain, (u32, id));  // the box

MESSAGE(XMO_Challenge_Quest_Box_Obtain_Succeed,
    (u32, id),  // its has_gave becomes 1
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_Challenge_Quest_Box_Obtain_Failed,
    (u32, id),
    (text, failed_description));

// Monthly sign-in and the elite daily bonus.

MESSAGE(XMO_MonthSignIn_Check);

RECORD(XMO_MonthSignIn_Checkout_month_signs_month_sign_info,
    (u32, id),
    (u32, day_count),
    (u32, reward_type),  // resource type code of the day's reward
    (u32, reward_number),  // amount
    (u32, model_id),  // model within the type
    (u32, useful_life),
    (text, resource_conf));

MESSAGE(XMO_MonthSignIn_Checkout,
    (u32, role_id),
    (u32, isSigned),  // nonzero = the player has signed in today
    (u32, dayCount),  // days signed in during this period
    (u32, expiredDayCount),  // a day count
    (u32, expiredTime),
    (u32, tommorrowTime),  // time left until the next sign-in day, same unit and handling
    (u32, achievement_id),  // a row of the static table new_achievement
    (u32, day),  // the day count shown with that achievement
    // one cell per day of the period, in order
    (list<XMO_MonthSignIn_Checkout_month_signs_month_sign_info>, month_signs));

MESSAGE(XMO_MonthSignIn);

MESSAGE(XMO_MonthSignIn_Succeed_200,
    (u32, current_day_count),  // days signed in during this period, today included
    (u32, role_message_id),
    (u32, achievement_id),
    (u32, day),  // replace those of the last checkout
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_MonthSignIn_Failed, (text, failed_description));
MESSAGE(XMO_Get_Vip_MonthSign_Reward);

// Login reward activities.

MESSAGE(XMO_Login_Reward_Activity,
    (u32, activity_id),
    (text, activity_title),  // localisation key of the dialog's title
    (text, activity_desc),  // localisation key of its text
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Login_Reward_Activity_Get, (u32, activity_id));

MESSAGE(XMO_Login_Reward_Activity_Get_Succeed,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Login_Reward_Activity_Get_Failed, (text, failed_description));
