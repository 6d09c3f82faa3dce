#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

// --- Patterns ---

MESSAGE(XMO_Pattern_Buy,
    (u32, model_id),
    (text, keyword));

MESSAGE(XMO_Pattern_Buy_Succeed,
    (u32, pattern_id),  // the purchase ends the personal sale that has this `sales_model_id`
    (u32, model_id),
    (u32, money_cost),
    (u32, money_current),
    (u32, fund_cost),
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Pattern_Buy_Failed, (text, failed_description));

// Puts an owned pattern on the tank in use.
MESSAGE(XMO_Pattern_SetUse, (u32, model_id));

MESSAGE(XMO_Pattern_SetUse_Succeed,
    (u32, pattern_id),
    (u32, model_id));

MESSAGE(XMO_Pattern_SetUse_Failed, (text, failed_description));

// --- Decals ---

MESSAGE(XMO_Decal_Buy,
    (u32, model_id),
    (text, keyword));

MESSAGE(XMO_Decal_Buy_Succeed,
    (u32, decal_id),
    (u32, model_id),
    (u32, money_cost),
    (u32, money_current),
    (u32, fund_cost),
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Decal_Buy_Failed, (text, failed_description));

// Puts an owned decal on the tank in use.
MESSAGE(XMO_Decal_SetUse, (u32, model_id));

MESSAGE(XMO_Decal_SetUse_Succeed,
    (u32, decal_id),
    (u32, model_id));

MESSAGE(XMO_Decal_SetUse_Failed, (text, failed_description));

// --- Composed patterns ---

MESSAGE(XMO_Pattern_Composed_Buy,
    (u32, model_id),
    (u32, data_id),  // the chosen combination of price and duration
    (text, keyword));

MESSAGE(XMO_Pattern_Composed_Buy_Succeed,
    (u32, model_id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Pattern_Composed_Buy_Failed, (text, failed_description));
MESSAGE(XMO_Pattern_Composed_SetUse, (u32, model_id));
MESSAGE(XMO_Pattern_Composed_SetUse_Succeed, (u32, model_id));
MESSAGE(XMO_Pattern_Composed_SetUse_Failed, (text, failed_description));
RECORD(XMO_Pattern_Composed_FBList_pattern_composed_fb_pattern_composed_info, (u32, model_id));

// The composed patterns that the player has bought before. Only the first purchase of each gives extra time.
MESSAGE(XMO_Pattern_Composed_FBList,
    (list<XMO_Pattern_Composed_FBList_pattern_composed_fb_pattern_composed_info>, pattern_composed_fb));

// --- Skins and skin pieces ---

MESSAGE(XMO_Buy_Tank_Skin, (u32, tank_skin_id));

MESSAGE(XMO_Buy_Tank_Skin_Succeed,
    (u32, tank_skin_id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Buy_Tank_Skin_Failed, (text, failed_description));

MESSAGE(XMO_Use_Tank_Skin,
    (u32, tank_skin_id),
    (u32, tank_model_id));

MESSAGE(XMO_Use_Tank_Skin_Succeed,
    (u32, tank_skin_id),
    (u32, tank_model_id));

MESSAGE(XMO_Use_Tank_Skin_Failed, (text, failed_description));

MESSAGE(XMO_Sell_Tank_Skin_Piece,
    (u32, id),
    (u32, number));

MESSAGE(XMO_Sell_Tank_Skin_Piece_Succeed,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Sell_Tank_Skin_Piece_Failed, (text, failed_description));
