#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Icon;
struct XMO_Resources_Change;
struct XMO_Reward;
struct XMO_Reward_Detail;
struct XMO_Reward_Range;

// --- The player's rankings ---

MESSAGE(XMO_Personal_Season_TopList_Request, (u32, is_login));

RECORD(XMO_Personal_TopList_Ceil,
    (u32, serial_number),  // place in the ranking
    (u32, role_id),
    (u32, online_state),  // 0 offline, 1 online, 2 in battle
    (text, role_nickname),
    (text, role_nationality),
    (u32, rank_level),
    (u32, exploit),
    (u32, hof_ticket_person));  // hall-of-fame tickets

// The reward that the ranks from `start_index` to `end_index` get at the season's end.
RECORD(XMO_Personal_SeasonEnd_Bonus,
    (u32, start_index),
    (u32, end_index),
    (u32, reward_type),
    (u32, reward_sub_type),
    (u32, reward_number));

MESSAGE(XMO_Personal_Season_TopList,
    (u32, season_begin_time),
    (u32, season_end_time),  // seconds left
    (u32, role_serial),  // the player's rank; 0: not in the ranking
    (u32, role_rank_exploit),
    (text, role_resource_conf),
    (u32, hof_qualification_count),
    (u32, hof_ticket_person),
    (list<XMO_Personal_TopList_Ceil>, top_list),
    (list<XMO_Personal_SeasonEnd_Bonus>, bonus_list));

MESSAGE(XMO_Personal_Group_TopList_Request);

RECORD(XMO_Personal_SeasonGroup_BattleBonus,
    (u32, main_group),  // the league that gets the reward
    (u32, secondary_group),
    (u32, reward_type),
    (u32, reward_sub_type),
    (u32, reward_number));

// The player's league, with its ranking and its rewards.
MESSAGE(XMO_Personal_Group_TopList,
    (u32, season_begin_time),
    (u32, season_end_time),  // seconds left
    (u32, role_serial),
    (u32, role_rank_exploit),
    (u32, main_group),  // the player's league; 0: none
    (u32, secondary_group),
    (u32, sub_group),
    (u32, next_main_group),  // the league shown as the next goal; 0: none
    (u32, next_secondary_group),
    (text, role_resource_conf),  // a picture to show instead of the league's icon
    (u32, hof_qualification_count),
    (list<XMO_Personal_TopList_Ceil>, top_list),
    (list<XMO_Personal_SeasonGroup_BattleBonus>, bonus_list));

MESSAGE(XMO_Personal_Global_Toplist_Request);

MESSAGE(XMO_Personal_Global_Toplist,
    (u32, role_serial),
    (u32, role_rank_exploit),
    (text, role_resource_conf),
    (list<XMO_Personal_TopList_Ceil>, top_list));

// The player's league at the start of a new tournament.
MESSAGE(XMO_Group_Notice,
    (u32, main_group),
    (u32, secondary_group));

// --- The legions' rankings ---

MESSAGE(XMO_Legion_Season_TopList_Request);

RECORD(XMO_Legion_TopList_Ceil,
    (u32, serial_number),  // the rank
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, hof_ticket_army),
    (u64, exploit),
    (list<XMO_Army_Icon>, new_army_icon));

RECORD(XMO_Legion_SeasonEnd_Bonus,
    (u32, start_index),
    (u32, end_index),
    (u32, bonus_limit),
    (u32, reward_type),
    (u32, reward_sub_type),
    (u32, reward_number));

MESSAGE(XMO_Legion_Season_TopList,
    (u32, season_begin_time),
    (u32, season_end_time),  // seconds left
    (u32, army_serial),  // the rank of the player's legion; 0: not in the ranking
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, army_exploit),
    (text, army_resource_conf),
    (u32, hof_ticket_army),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Legion_TopList_Ceil>, top_list),
    (list<XMO_Legion_SeasonEnd_Bonus>, bonus_list));

MESSAGE(XMO_Legion_Global_Toplist_Request);

MESSAGE(XMO_Legion_Global_Toplist,
    (u32, army_serial),
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (text, army_resource_conf),
    (u64, army_exploit),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Legion_TopList_Ceil>, top_list));

// --- Hall of fame ---

MESSAGE(XMO_HoF_GetPersonList);

// The highest value of each statistic among the players in the hall of fame.
RECORD(XMO_SinglePersonRaderMax,
    (u32, MaxBattleCount),
    (u32, MaxTotalKilled),
    (u32, MaxScoreRate),
    (u32, MaxOneShotKill),
    (u32, MaxAchievementPoints),
    (u32, MaxMaxBlood),
    (u32, MaxWinWarCount),
    (u32, MaxTankNo));

// A player in the hall of fame.
RECORD(XMO_SinglePersonInfo,
    (text, NickName),
    (text, Nation),
    (u32, PlayerID),
    (u32, LikedCount),
    (u32, GetInTimeStamp),
    (text, HoFAD),  // the player's motto
    (u32, GoldenCupCount),  // personal season cups
    (u32, SilverCupCount),  // legion season cups
    (u32, DiamondCupCount),
    (u32, AchieveCount),  // achievement points
    (u32, ScoresCount),  // total score
    (u32, CreateTime),
    (u32, WinWarCount),  // battles won
    (u32, MaxBlood),
    (u32, AllKillCount),
    (u32, KilledCount),
    (u32, ShotRate),  // tenths of a percent
    (u32, default_tank_model),  // the tank in use; 0: none
    (u32, hof_ticket_person),
    (u32, list_id),
    (u32, tank_toplist_cup));

MESSAGE(XMO_MsgHoFPerson,
    (list<XMO_SinglePersonRaderMax>, raderMax_list),
    (list<XMO_SinglePersonInfo>, person_list));

MESSAGE(XMO_HoF_GetArmyList);

RECORD(XMO_HoF_ArmyMember,
    (u32, role_id),
    (text, role_nickname),
    (text, role_nationality),
    (u32, role_rank_level),
    (u32, exploit_score),
    (u32, access));  // see XMO_Army_SetAccess

// A legion in the hall of fame.
RECORD(XMO_ArmyInfo,
    (u32, ArmyID),
    (text, ArmyName),
    (u32, ArmyFlag),  // the plain flag, for a legion without new_army_icon
    (u32, LikedCount),
    (u32, GetInTimeStamp),  // when the legion entered the hall of fame
    (text, HoFAD),  // the legion's motto
    (u32, AviLevel),
    (u32, AviRank),
    (u32, CreateTime),
    (u32, HoFCount),
    (u32, SilverCupCount),  // legion season cups
    (u32, Tire_63_Count),
    (u32, Tier_53_Count),
    (u32, CurSeasonFlag),
    (u32, hof_ticket_army),
    (u32, list_id),
    (u32, Tire_65_Count),
    (u64, ScoresCount),  // total score
    (list<XMO_HoF_ArmyMember>, member_list),  // only sent in XMO_HoFArmyDetailsRsp
    (list<XMO_Army_Icon>, new_army_icon));

MESSAGE(XMO_MsgHoFArmy, (list<XMO_ArmyInfo>, army_list));
MESSAGE(XMO_HoFPersonDetailReq, (u32, PlayerID));
MESSAGE(XMO_HoFPersonDetailRsp, (list<XMO_SinglePersonInfo>, person_list));
MESSAGE(XMO_HoFArmyDetailsReq, (u32, ArmyID));
MESSAGE(XMO_HoFArmyDetailsRsp, (list<XMO_ArmyInfo>, army_list));

MESSAGE(XMO_LikeReq,
    (u32, type),  // 1 a player, 2 a legion
    (u32, id));

MESSAGE(XMO_LikeRsp,
    (u32, ErrorCode),
    (text, ErrorInfo),
    (u32, RoleMsgID),
    (list<XMO_Resources_Change>, resource_list));

// Changes the motto that the hall of fame shows.
MESSAGE(XMO_HoF_ChangeAD,
    (i32, ArmyFlag),  // whose motto: 0 the player's, 1 the legion's
    (text, ad_info));

MESSAGE(XMO_HoF_ChangeAD_Rsp,
    (i32, ErrCode),
    (text, ErrInfo),
    (text, NewAD));

RECORD(XMO_HoF_ArmyID, (u32, ArmyID));
RECORD(XMO_HoF_PersonID, (u32, PersonID));

// All players and legions in the hall of fame, whose names are shown in special colours.
MESSAGE(XMO_HoF_ID_List,
    (list<XMO_HoF_ArmyID>, army_list),
    (list<XMO_HoF_PersonID>, person_list));

// --- Tank championship season ---

MESSAGE(XMO_Tank_Season_Info_Get);

MESSAGE(XMO_Tank_Season_Info,
    (u32, consecutive_tank_championship_cup),  // cups in a row
    (u32, total_tank_championship_cup),  // cups in all
    (u32, best_serial),  // best rank so far; 0: none
    (u32, last_season_serial),
    (u32, season_end_left_sec),
    (u32, battle_end_left_sec),  // seconds until the season's battles end; the season itself ends later
    (u32, cur_cup_left_sec));  // seconds until the current cup expires

MESSAGE(XMO_Tank_Toplist_Get);

RECORD(XMO_Tank_Toplist_Ceil,
    (u32, serial_number),
    (u32, role_id),
    (u32, online_state),
    (text, role_nickname),
    (text, role_nationality),
    (u32, rank_level),
    (u32, flag));

RECORD(XMO_Tank_TopList_Reward,
    (u32, reward_mode),  // 1: for a rank, 2: for a score, 3: discount for a rank, 4: discount for a score
    (u32, start_index),  // the first rank or score that gets the reward
    (u32, end_index),  // the last rank or score; 0: no limit
    (u32, rank_show_index),  // position of the group on screen; rewards for the same range form a group
    (u32, reward_show_index),  // position of the reward within its group
    (text, ext_desc),  // a note shown after the range of ranks or scores
    (list<XMO_Reward>, reward_list));  // only the first element is shown

MESSAGE(XMO_Tank_Toplist,
    (u32, season_end_left_sec),
    (u32, battle_end_left_sec),
    (u32, role_serial),
    (u32, flag),  // the player's season score
    (text, extra_title),  // title on the rules page
    (list<XMO_Tank_Toplist_Ceil>, top_list),
    (list<XMO_Tank_TopList_Reward>, reward_list));

// --- The collection event's ranking ---

MESSAGE(XMO_Get_PickUp_Active_Toplist);

RECORD(XMO_PickUp_Active_Toplist_Element,
    (u32, role_id),
    (text, nickname),
    (text, nationality),
    (u32, rank_level),
    (u32, serial),  // place in the ranking
    (u32, collection));  // how much the player has collected

MESSAGE(XMO_PickUp_Active_Toplist,
    (u32, cur_serial),
    (text, cur_nickname),
    (text, cur_nationality),
    (u32, cur_rank_level),
    (u32, cur_collection),
    (list<XMO_PickUp_Active_Toplist_Element>, toplist));

MESSAGE(XMO_Get_PickUp_Active_Toplist_Reward);

MESSAGE(XMO_PickUp_Active_Toplist_Reward,
    (list<XMO_Reward_Range>, rewards),
    (list<XMO_Reward_Detail>, details));
