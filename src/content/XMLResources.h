#pragma once
#include "runtime/base/Xml.h"

// A layout document, or one template in it.
struct LayoutName {
    const char* file = nullptr;
    const char* templateName = nullptr;
    constexpr LayoutName row(const char* name) const { return {file, name}; }
};

// The layouts of all screens, dialogs and rows, by the names of their files in assets/layouts/.
class XMLResources {
public:
    using Layout = LayoutName;
    static constexpr Layout AVATAR{"avatar"}, BATTLE{"battle"}, BOTTOM{"bottom"}, CHAT{"chat"},
        AVATAR_NAMED{"avatar_named"}, COUNTRY2D{"country2D"}, DIALOG{"dialog"}, EXCLAMATION{"exclamation"},
        GAMEPLAYLOADING{"gameplayloading"}, GARAGE{"garage"}, INFORMATION{"information"}, MAIN{"main"},
        OPTION{"option"}, SCORE{"score"}, SIGN{"sign"}, SIGN_LIST_ITEM{"sign_list_item"},
        SPLASHLOADING{"splashloading"}, TOP{"top"}, RESULTFRAME{"resultFrame"}, HEAD{"head"}, HUD{"hud"},
        KEYBOARD{"keyboard"}, JOYSTICK{"joystick"}, DIALOG_ENERGY{"dialog_energy"},
        GAME_RESULT_RANK{"game_result_rank"}, GAME_RESULT_RANK_LIST{"game_result_rank_list"},
        MIAN_SEASON{"main_season"}, BILLBOARD{"billboard"}, AVATAR_SMALL{"avatar_small"}, FRIEND{"friend"},
        FRIEND_LIST{"friend_list"}, MAIN_SALE_BUTTON{"main_sale_button"},
        MAIN_SPECIAL_BUTTON{"main_special_button"}, SALE{"sale"}, SALE_LIST_ITEM{"sale_list_item"},
        BATTLE_LIST_ITEM{"battle_list_item"}, BATTLE_MESSAGE{"battle_message"},
        BATTLE_LEGION_TEAM{"battle_legion_team"}, PERSONAL_INTRODUCE{"personal_introduce"},
        RANK_INTRODUCE{"rank_introduce"}, LEGION_VS_LEGION_INTRODUCE{"legion_vs_legion_introduce"}, VS{"vs"},
        BATTLE_TIPS{"battle_tips"}, LEGION_HISTORY{"legion_history"},
        LEGION_HISTORY_LIST_ITEM{"legion_history_list_item"}, ACHIEVEMENT{"achievement"},
        ACHIEVEMENT_DIALOG{"achievement_dialog"}, ACHIEVEMENT_LIST{"achievement_list"}, LEVEL_UP{"level_up"},
        TOUCH_ANIMATION{"touch_animation"}, TEXTURE_DOWNLOADING{"texture_downloading"},
        PATTERN_DECAL_COUNTDOWN{"pattern_decal_countdown"}, VERSION{"version"},
        OPTION_VIEW_ITEM{"option_view_item"}, TECHNOLOGY{"technology"}, TECH_EQUIP{"tech_equip"},
        MY_SHOW_ROOM{"my_show_room"}, TECH_EQUIP_LIST{"tech_equip_list"}, BATTLE_EQUIP{"battle_equip"},
        CHAT_INFO_LEGION{"chat_info_legion"}, CHAT_REPORT{"chat_report"}, CHAT_WARNING{"chat_warning"},
        PERSONAL_INFO{"personal_info"}, LEGION_INFO{"legion_info"}, BATTLE_TOP_TIPS{"battle_top_tips"},
        BATTLE_LEFT_TIPS{"battle_left_tips"}, BATTLE_HINT_TIPS{"battle_hint_tips"},
        DIALOG_RATE_STAR{"dialog_rate_star"}, HAND{"hand"}, JOYSTICK_TIPS{"joystick_tips"},
        GAME_ROOKIE_LOADING{"game_rookie_loading"}, MAIL{"mail"}, MAIL_SHOW{"mail_show"},
        MAIL_LIST_ITEM{"mail_list_item"}, UI_VIP_BAR{"ui_vip_bar"}, VIP_LEVEL_UP{"vip_level_up"},
        VIP_INFO{"vip_info"}, LOGIN_BOUNS{"login_bouns"}, TANK_SEASON_ENTRANCE{"tank_season_entrance"},
        MAIN_BATTLE_ENTRANCE{"main_battle_entrance"}, TANK_CHAMPIONSHIPS_LB{"tank_championships_LB"},
        PACKAGE_SALE_LIST_ITEM{"package_sale_list_item"}, QUEST{"quest"}, DAILY_QUEST{"daily_quest"},
        DAILY_QUEST_LIST{"daily_quest_list"}, ACTIVE_DIALOG{"active_dialog"},
        ACTIVE_CHALLENGE{"active_challenge"}, ACTIVE_CHALLENGE_LIST{"active_challenge_list"},
        COMPOSED_PATTERN{"composed_pattern"}, TANK_SKIN{"tank_skin"}, FIGHT_READY{"fight_ready"},
        FIGHT_READY_TANKUI{"fight_ready_tank"}, FIGHT_READY_TANK_LIST{"fight_ready_tank_list"},
        FIGHT_READY_FACADE{"fight_ready_facade"}, FIGHT_READY_FACADE_LIST{"fight_ready_facade_list"},
        FIGHT_READY_FACADE_BUTTON_LIST{"fight_ready_facade_button_list"},
        LEGION_COMMAND_Main{"land_war_main"}, LEGION_COMMAND_RANK{"land_war_rank"},
        LAND_WAR_INFO{"land_war_info"}, WORLD_MAP{"world_map"},
        LEGION2D_LAND_COLOR_ITEM{"legion2d_land_color_item"}, WORLD_MAP_LAND_SALE{"world_map_land_sale"},
        WORLD_MAP_SEARCH{"world_map_search"}, WORLD_MAP_SEARCH_LIST{"world_map_search_list"},
        LAND_WAR_BATTLE_FIGHTING{"land_war_battle_fitghting"}, LAND_WAR_BATTLE_TANK{"land_war_battle_tank"},
        LAND_WAR_BATTLE_TANK_LIST{"land_war_battle_tank_list"},
        LAND_WAR_RAN_DETAIL_UI{"land_war_rank_detail"}, LAND_WAR_RAN_ARMY_INFO_POP{"land_war_army_info_pop"},
        BATTLE_LAND_BATTLEGROUND{"battle_land_battleground"},
        BATTLE_LAND_BATTLEGROUND_LIST{"battle_land_list_item"},
        WORLD_MAP_LAND_CONVER{"world_map_land_conver"}, MARKET_LIBRARY{"market_library"},
        MARKET_BOX_DETAIL{"market_box_detail"}, MARKET_BUY_VOUCHER{"market_buy_voucher"},
        MARKET_UNLOCK{"market_unlock"}, MARKET_SUPER_BOX{"market_super_box"},
        MARKET_SALE_PIECE{"market_sale_piece"}, MARKET_OPEN_BOX_ANIMATION{"market_open_box_animation"},
        MARKET_BOX_CONVERT{"market_convert"}, BOX_ANIMATION_ITEM{"box_animation_item"},
        MARKET_BOX_MORE_REWARD{"market_more_reward"}, WORLD_MAP_INFOMATION{"world_map_infomation"},
        STORE_TAB{"store_tab"}, EQUIPMENT_STORE{"equipment_store"},
        EQUIPMENT_STORE_CONTENT{"equipment_store_content"}, LEADERBOARD{"leaderboard"},
        LEADERBOARD_RANK{"leaderboard_rank"}, LEADERBOARD_PERSON_LIST{"leaderboard_person_list"},
        LEADERBOARD_HOF{"leaderboard_hof"}, LEADERBOARD_HOF_PERSON_INFO{"leaderboard_hof_person_info"},
        LEADERBOARD_HOF_LEGION_INFO{"leaderboard_hof_legion_info"},
        LEADERBOARD_LEGION_LIST{"leaderboard_legion_list"}, USER_STATISTICS{"person_info_main"},
        STATISTICS{"statistics"}, USER_VIP{"user_vip"}, MY_LEGION_MAIN{"my_legion_main"},
        MY_LEGION{"my_legion"}, LEGION_LAND{"legion_land"}, LEGION_SEARCH{"legion_search"},
        ARMY_HISTORY{"history"}, ARMY_HISTORY_LIST{"history_list"}, SPECIAL{"special"},
        STORE_DIAMOND_FUND{"store_diamond_fund"}, CARD_ACTIVITY{"card_activity"},
        CARD_ACTIVITY_LIST_ITEM{"card_activity_list_item"}, LAND_WAR_MEDAL_LOCK{"land_war_medal_lock"},
        LEGION_CREATE{"legion_create"}, LEGION_ICON_EDIT{"legion_icon_edit"},
        LEGION_ICON_LIST_ITEM{"legion_icon_list_item"}, LAND_COLOR{"land_color"},
        LAND_WAR_MEDAL_UI{"land_war_medal"}, LEGION_AUCTION{"legion_auction"},
        BATTLE_LAND_FINAL{"battle_land_final"}, LEGION_VICTORY_AND_TERRITORY{"legion_victory_and_territory"},
        BATTLE_SELECT_TANK_POP{"battle_select_tank"}, BATTLE_SELECT_TANK_UI{"battle_select_tank_list_ui"},
        BATTLE_LAND_FINAL_LIST{"battle_land_final_list"}, LEGION_MEMBER_LIST{"legion_member_list"},
        LEGION_LEARCH_LIST{"legion_search_list"}, LAND_WAR_COMMAND{"battle_land_war_command"},
        LAND_WAR_MATCH_MEMBER{"land_war_match_member"}, LAND_WAR_LOG{"land_war_log"},
        LAND_WAR_LOG_CONTENT{"land_war_log_content"}, LAND_WAR_LOG_CONTENT_LIST{"land_war_log_content_list"},
        GAME_RESULT_TAB{"game_result_main"}, GAME_RESULT_LEGION{"game_result_legion"},
        FIFTH_MAIN{"fifth_main"}, FIFTH_TASK{"fifth_task"}, FIFTH_REWARD_LIST{"fifth_reward_list"},
        FIFTH_RANK_REWARD{"fifth_rank_reward"}, FIFTH_TASK_HELP{"fifth_task_help"},
        FIFTH_REWARD_LIST_ITEM{"fifth_reward_list_item"}, BOTTOM_EVENT_ENTRANCE{"bottom_event_entrance"},
        PICK_UP_RANK{"pick_up_rank"}, PICK_UP_RANK_LIST{"pick_up_rank_list"},
        PICK_UP_RANK_FIRST{"pick_up_rank_first"}, HEAD_BUFF{"head_buff"}, TANK_EXTERIOR{"tank_exterior"},
        BOTTOM_EXTERIOR{"bottom_exterior_buttons"}, SPEED_UP{"speed_up"}, SPEED_UP_USE{"speed_up_use"},
        DIALOG_TIP{"dialog_tip"}, EXCHANGE_STORE{"exchange_store"}, EXCHANGE_LIST_ITEM{"exchange_list_item"},
        EXCHANGE_BUY{"exchange_buy"}, EXCHANGE_RULE{"exchange_rule"}, LOADING_AGE{"loading_age"};

    static const XmlDocument& document(Layout layout);  // read once, and kept
    static XmlDocument getXMLByName(Layout layout);     // a copy, for whoever changes it before he builds
};
