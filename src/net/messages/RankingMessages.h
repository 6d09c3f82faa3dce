#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Icon;
struct XMO_Resources_Change;
struct XMO_Reward;
struct XMO_Reward_Detail;
struct XMO_Reward_Range;

// Hall-of-fame person records.

RECORD(XMO_SinglePersonInfo,
    (text, NickName),
    (text, Nation),  // country code
    (u32, PlayerID),  // role id
    (u32, LikedCount),
    (u32, GetInTimeStamp),  // Unix seconds when the player entered the hall
    (text, HoFAD),  // the player's hall-of-fame motto, replaced locally after a change
    (u32, GoldenCupCount),  // personal season cups
    (u32, SilverCupCount),  // legion season cups
    (u32, DiamondCupCount),
    (u32, AchieveCount),  // achievement rate
    (u32, ScoresCount),  // total score
    (u32, CreateTime),  // used for ordering
    (u32, WinWarCount),  // battles won
    (u32, MaxBlood),
    (u32, AllKillCount),
    (u32, KilledCount),
    (u32, ShotRate),  // destroy average in tenths of a percent
    (u32, default_tank_model),  // the tank in use, 0 when none
    (u32, hof_ticket_person),  // hall-of-fame votes
    (u32, list_id),
    (u32, tank_toplist_cup));  // tank-season cups

RECORD(XMO_SinglePersonRaderMax,
    (u32, MaxBattleCount),
    (u32, MaxTotalKilled),
    (u32, MaxScoreRate),
    (u32, MaxOneShotKill),
    (u32, MaxAchievementPoints),
    (u32, MaxMaxBlood),
    (u32, MaxWinWarCount),
    (u32, MaxTankNo));

// The player's rankings.

MESSAGE(XMO_Personal_Season_TopList_Request, (u32, is_login));  // the client leaves it at 0

RECORD(XMO_Personal_TopList_Ceil,
    (u32, serial_number),  // rank
    (u32, role_id),
    (u32, online_state),  // 0 offline, 1 online, 2 in battle
    (text, role_nickname),
    (text, role_nationality),  // nationality code
    (u32, rank_level),  // military rank
    (u32, exploit),  // score
    (u32, hof_ticket_person));  // hall-of-fame tickets

RECORD(XMO_Personal_SeasonEnd_Bonus,
    (u32, start_index),
    (u32, end_index),
    (u32, reward_type),
    (u32, reward_sub_type),
    (u32, reward_number));

MESSAGE(XMO_Personal_Season_TopList,
    (u32, season_begin_time),
    (u32, season_end_time),  // seconds left until the season ends
    (u32, role_serial),  // the player's rank
    (u32, role_rank_exploit),  // the player's score
    (text, role_resource_conf),
    (u32, hof_qualification_count),
    (u32, hof_ticket_person),  // the player's hall-of-fame tickets
    (list<XMO_Personal_TopList_Ceil>, top_list),
    (list<XMO_Personal_SeasonEnd_Bonus>, bonus_list));  // season-end rewards by rank range

MESSAGE(XMO_Personal_Group_TopList_Request);

RECORD(XMO_Personal_SeasonGroup_BattleBonus,
    (u32, main_group),
    (u32, secondary_group),  // the league and division that the reward belongs to
    (u32, reward_type),
    (u32, reward_sub_type),
    (u32, reward_number));

MESSAGE(XMO_Personal_Group_TopList,
    (u32, season_begin_time),
    (u32, season_end_time),  // seconds left
    (u32, role_serial),
    (u32, role_rank_exploit),  // the player's score
    (u32, main_group),  // the player's league
    (u32, secondary_group),  // the division within the league
    (u32, sub_group),
    (u32, next_main_group),
    (u32, next_secondary_group),
    (text, role_resource_conf),  // when not empty, the file name of a picture in the icon folder
    (u32, hof_qualification_count),
    (list<XMO_Personal_TopList_Ceil>, top_list),
    (list<XMO_Personal_SeasonGroup_BattleBonus>, bonus_list));

MESSAGE(XMO_Personal_Global_Toplist_Request);

MESSAGE(XMO_Personal_Global_Toplist,
    (u32, role_serial),  // the player's rank
    (u32, role_rank_exploit),  // the player's score
    (text, role_resource_conf),
    (list<XMO_Personal_TopList_Ceil>, top_list));

MESSAGE(XMO_Group_Notice,
    (u32, main_group),
    (u32, secondary_group));

// The legions' rankings.

MESSAGE(XMO_Legion_Season_TopList_Request);

RECORD(XMO_Legion_TopList_Ceil,
    (u32, serial_number),  // rank
    (u32, army_id),
    (u32, army_icon),  // legacy icon number
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),  // a full legion's count is shown in red
    (u32, hof_ticket_army),  // hall-of-fame tickets
    (u64, exploit),  // score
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
    (u32, army_serial),  // the rank of the player's legion
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, army_exploit),  // the legion's score
    (text, army_resource_conf),
    (u32, hof_ticket_army),  // the legion's hall-of-fame tickets
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Legion_TopList_Ceil>, top_list),
    (list<XMO_Legion_SeasonEnd_Bonus>, bonus_list));  // the first five are shown

MESSAGE(XMO_Legion_Global_Toplist_Request);

MESSAGE(XMO_Legion_Global_Toplist,
    (u32, army_serial),  // the rank of the player's legion
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (text, army_resource_conf),
    (u64, army_exploit),  // the legion's score
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Legion_TopList_Ceil>, top_list));

// Hall of fame.

MESSAGE(XMO_HoF_GetPersonList);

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
    (u32, access));  // the member's access level

RECORD(XMO_ArmyInfo,
    (u32, ArmyID),
    (text, ArmyName),
    (u32, ArmyFlag),  // legacy icon number, used when new_army_icon is empty
    (u32, LikedCount),
    (u32, GetInTimeStamp),  // when the legion entered the hall of fame, seconds since 1970
    (text, HoFAD),  // the legion's hall-of-fame announcement
    (u32, AviLevel),
    (u32, AviRank),
    (u32, CreateTime),
    (u32, HoFCount),
    (u32, SilverCupCount),  // legion season cups
    (u32, Tire_63_Count),
    (u32, Tier_53_Count),
    (u32, CurSeasonFlag),
    (u32, hof_ticket_army),  // hall-of-fame tickets
    (u32, list_id),
    (u32, Tire_65_Count),
    (u64, ScoresCount),  // total score
    (list<XMO_HoF_ArmyMember>, member_list),  // filled in the details reply
    (list<XMO_Army_Icon>, new_army_icon));  // the icon, first element

MESSAGE(XMO_MsgHoFArmy, (list<XMO_ArmyInfo>, army_list));  // the legions of the hall of fame
MESSAGE(XMO_HoFPersonDetailReq, (u32, PlayerID));
MESSAGE(XMO_HoFPersonDetailRsp, (list<XMO_SinglePersonInfo>, person_list));
MESSAGE(XMO_HoFArmyDetailsReq, (u32, ArmyID));  // the legion
MESSAGE(XMO_HoFArmyDetailsRsp, (list<XMO_ArmyInfo>, army_list));

MESSAGE(XMO_LikeReq,
    (u32, type),  // 1 = a player, HOF.LIKE_PERSON_TYPE
    (u32, id));  // the player's or the legion's id

MESSAGE(XMO_LikeRsp,
    (u32, ErrorCode),  // 0 = success
    (text, ErrorInfo),
    (u32, RoleMsgID),
    (list<XMO_Resources_Change>, resource_list));

MESSAGE(XMO_HoF_ChangeAD,
    (i32, ArmyFlag),  // 0 = the player's own announcement, HOF.CHANGE_AD_PROSON
    (text, ad_info));  // the new announcement

MESSAGE(XMO_HoF_ChangeAD_Rsp,
    (i32, ErrCode),  // 0 = success
    (text, ErrInfo),
    (text, NewAD));  // the announcement now in force

RECORD(XMO_HoF_ArmyID, (u32, ArmyID));
RECORD(XMO_HoF_PersonID, (u32, PersonID));

MESSAGE(XMO_HoF_ID_List,
    (list<XMO_HoF_ArmyID>, army_list),
    (list<XMO_HoF_PersonID>, person_list));

// Tank championship season.

MESSAGE(XMO_Tank_Season_Info_Get);

MESSAGE(XMO_Tank_Season_Info,
    (u32, consecutive_tank_championship_cup),
    (u32, total_tank_championship_cup),
    (u32, best_serial),  // the player's best rank
    (u32, last_season_serial),  // the player's rank in the last season
    (u32, season_end_left_sec),  // seconds left until the season ends
    (u32, battle_end_left_sec),  // seconds left until the season's battles end
    (u32, cur_cup_left_sec));  // seconds left of the championship cup the player holds

MESSAGE(XMO_Tank_Toplist_Get);

RECORD(XMO_Tank_Toplist_Ceil,
    (u32, serial_number),  // rank
    (u32, role_id),
    (u32, online_state),
    (text, role_nickname),
    (text, role_nationality),
    (u32, rank_level),
    (u32, flag));  // season score

RECORD(XMO_Tank_TopList_Reward,
    (u32, reward_mode),
    (u32, start_index),
    (u32, end_index),  // range of ranks, or for modes 2 and 4 of season scores
    (u32, rank_show_index),  // order of the reward groups, lowest first
    (u32, reward_show_index),  // order within a group, lowest first
    (text, ext_desc),  // when not empty, a text key shown after the range
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Tank_Toplist,
    (u32, season_end_left_sec),
    (u32, battle_end_left_sec),
    (u32, role_serial),  // the player's rank
    (u32, flag),  // the player's season score
    (text, extra_title),
    (list<XMO_Tank_Toplist_Ceil>, top_list),  // shown in the order received
    (list<XMO_Tank_TopList_Reward>, reward_list));

// The collection event's ranking.

MESSAGE(XMO_Get_PickUp_Active_Toplist);

RECORD(XMO_PickUp_Active_Toplist_Element,
    (u32, role_id),
    (text, nickname),
    (text, nationality),
    (u32, rank_level),
    (u32, serial),  // rank
    (u32, collection));  // the amount the player has collected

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
