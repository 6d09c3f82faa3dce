#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Icon;

// Season strip of the main page.

MESSAGE(XMO_Thumbnail_Get_List,
    (u32, start),
    (u32, count));  // together they select the slice asked for

RECORD(XMO_Thumbnail_List_individual_list_individual_info_rank_info_rank_list,
    (u32, serial_number),
    (u32, role_id),
    (text, role_account),
    (u32, online_state),
    (text, role_nickname),
    (text, role_nationality),  // flag
    (u32, level),
    (u32, exploit));

RECORD(XMO_Thumbnail_List_individual_list_individual_info,
    (u32, role_serial),
    (u32, update_time),
    (text, begin_time),
    (text, end_time),
    (text, icon),
    (text, title),  // localisation key of the page title
    (text, size),
    (text, color),
    (list<XMO_Thumbnail_List_individual_list_individual_info_rank_info_rank_list>, rank_info));

RECORD(XMO_Thumbnail_List_legion_list_legion_info_rank_info_rank_list,
    (u32, serial_number),
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, exploit),
    (list<XMO_Army_Icon>, new_army_icon));  // first element shown

RECORD(XMO_Thumbnail_List_legion_list_legion_info,
    (u32, army_serial),
    (u32, update_time),  // refresh mark, as above
    (text, icon),
    (text, title),  // localisation key of the page title
    (text, size),
    (text, color),
    (list<XMO_Thumbnail_List_legion_list_legion_info_rank_info_rank_list>, rank_info));

RECORD(XMO_Thumbnail_List_land_list_land_list_info_land_rank_info_land_rank_list,
    (u32, serial_number),
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, exploit),
    (list<XMO_Army_Icon>, new_army_icon));  // first element shown

RECORD(XMO_Thumbnail_List_land_list_land_list_info,
    (u32, army_serial),
    (u32, update_time),
    (text, title),  // localisation key of the page title
    (list<XMO_Thumbnail_List_land_list_land_list_info_land_rank_info_land_rank_list>, land_rank_info));

MESSAGE(XMO_Thumbnail_List,
    (u32, role_id),
    (text, nickname),
    (text, nationality),
    (u32, rank_level),
    (u32, exploit),
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, army_exploit),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Thumbnail_List_individual_list_individual_info>, individual_list),
    (list<XMO_Thumbnail_List_legion_list_legion_info>, legion_list),
    (list<XMO_Thumbnail_List_land_list_land_list_info>, land_list));

// Legion arena.

RECORD(XMO_Legion_Arena_Fight_Info_members_member,
    (text, nick_name),
    (u32, tank_model_id),
    (u32, rank_level));  // military rank

RECORD(XMO_Legion_Arena_Fight_Info_match_members_match_member,
    (text, nick_name),
    (u32, tank_model_id),
    (u32, rank_level));

RECORD(XMO_Legion_Arena_Fight_Info_ni_national_info,
    (text, national),
    (u32, zone_id));

RECORD(XMO_Legion_Arena_Fight_Info_match_ni_match_national_info,
    (text, national),
    (u32, zone_id));

MESSAGE(XMO_Legion_Arena_Fight_Info,
    (text, army_name),
    (u32, army_icon),
    (text, match_army_name),
    (u32, match_army_icon),
    (u32, map_id),  // the battle's map
    (u32, battle_type),
    (u32, army_id),  // the player's legion
    (u32, match_army_id),  // the rival legion
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Icon>, match_new_army_icon),  // first element shown
    (list<XMO_Legion_Arena_Fight_Info_members_member>, members),  // own side
    (list<XMO_Legion_Arena_Fight_Info_match_members_match_member>, match_members),  // rival side
    (list<XMO_Legion_Arena_Fight_Info_ni_national_info>, ni),
    (list<XMO_Legion_Arena_Fight_Info_match_ni_match_national_info>, match_ni));

MESSAGE(XMO_Legion_Vs_Legion_Dispatch_Subserver_Failed, (text, err_str));  // the failure's localisation key
