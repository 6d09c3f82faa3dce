/*
 * Carries the rankings shown on the main page and the line-up of a legion arena battle. A request
 * with a start and a count is answered by one message that nests three levels deep: the message
 * holds lists of pages, and each page holds its own list of rows. The arena message is flat by
 * comparison and describes both sides at once, with the prefix match_ on the second legion's
 * fields. Each record must stand above the page or message whose list names it.
 */
#pragma once
#include "net/XMO_Interface.h"

// The name is enough to declare the lists here. Code that reads an icon's fields also needs
// SharedMessages.h, which defines the record.
struct XMO_Army_Icon;

// --- Season strip of the main page ---

// Asks for the rankings on the main page.
MESSAGE(XMO_Thumbnail_Get_List,
    (u32, start),
    (u32, count));

RECORD(XMO_Thumbnail_List_individual_list_individual_info_rank_info_rank_list,
    (u32, serial_number),
    (u32, role_id),
    (text, role_account),
    (u32, online_state),
    (text, role_nickname),
    (text, role_nationality),
    (u32, level),
    (u32, exploit));

// A page with a ranking of players. The records below are pages with rankings of legions and of the land war.
RECORD(XMO_Thumbnail_List_individual_list_individual_info,
    (u32, role_serial),
    (u32, update_time),  // when frameClock() reaches this value, the page must be requested again
    (text, begin_time),
    (text, end_time),
    (text, icon),
    (text, title),
    (text, size),
    (text, color),
    (list<XMO_Thumbnail_List_individual_list_individual_info_rank_info_rank_list>, rank_info));

// The score has 32 bits here but 64 in XMO_Legion_TopList_Ceil, so copying from there keeps only
// values up to 4294967295; 5000000000 would become 705032704.
RECORD(XMO_Thumbnail_List_legion_list_legion_info_rank_info_rank_list,
    (u32, serial_number),
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, exploit),
    (list<XMO_Army_Icon>, new_army_icon));

RECORD(XMO_Thumbnail_List_legion_list_legion_info,
    (u32, army_serial),
    (u32, update_time),
    (text, icon),
    (text, title),
    (text, size),
    (text, color),
    (list<XMO_Thumbnail_List_legion_list_legion_info_rank_info_rank_list>, rank_info));

// Matches the legion row field for field but is a distinct type, so a function written for one
// does not accept the other.
RECORD(XMO_Thumbnail_List_land_list_land_list_info_land_rank_info_land_rank_list,
    (u32, serial_number),
    (u32, army_id),
    (u32, army_icon),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, exploit),
    (list<XMO_Army_Icon>, new_army_icon));

// Rows are in land_rank_info, not rank_info, and there is no icon, size or color, so code shared
// with the other pages must handle this one separately.
RECORD(XMO_Thumbnail_List_land_list_land_list_info,
    (u32, army_serial),
    (u32, update_time),
    (text, title),
    (list<XMO_Thumbnail_List_land_list_land_list_info_land_rank_info_land_rank_list>, land_rank_info));

// The top-level fields describe the player and the player's legion once for all pages; the place
// in a ranking is in each page, as role_serial or army_serial.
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

// --- Legion arena ---

RECORD(XMO_Legion_Arena_Fight_Info_members_member,
    (text, nick_name),
    (u32, tank_model_id),
    (u32, rank_level));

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

// The two legions of a battle.
MESSAGE(XMO_Legion_Arena_Fight_Info,
    (text, army_name),
    (u32, army_icon),
    (text, match_army_name),
    (u32, match_army_icon),
    (u32, map_id),
    (u32, battle_type),
    (u32, army_id),
    (u32, match_army_id),
    (list<XMO_Army_Icon>, new_army_icon),  // only the first element is used
    (list<XMO_Army_Icon>, match_new_army_icon),
    (list<XMO_Legion_Arena_Fight_Info_members_member>, members),
    (list<XMO_Legion_Arena_Fight_Info_match_members_match_member>, match_members),
    (list<XMO_Legion_Arena_Fight_Info_ni_national_info>, ni),
    (list<XMO_Legion_Arena_Fight_Info_match_ni_match_national_info>, match_ni));

MESSAGE(XMO_Legion_Vs_Legion_Dispatch_Subserver_Failed, (text, err_str));
