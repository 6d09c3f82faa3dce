#pragma once
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "shell/Record.h"

// SETTINGS((type, key, default), ...) declares the fields, and a function `each` that visits them.
#define SETTINGS(...)                            \
    FIELD_EACH(SETTING_FIELD, _, __VA_ARGS__)    \
    template <class Reader>                      \
    void each(const Reader& read) {              \
        FIELD_EACH(SETTING_READ, _, __VA_ARGS__) \
    }
#define SETTING_FIELD(_, entry) SETTING_FIELD_OF entry
#define SETTING_FIELD_OF(type, key, ...) type key{__VA_ARGS__};
#define SETTING_READ(_, entry) SETTING_READ_OF entry
#define SETTING_READ_OF(type, key, ...) read(#key, key);

// Settings that the game hall sends after each login. Each field has the name of its JSON key. A missing key
// leaves the default given here; a missing optional is empty, and the code that uses it has a default.
struct ServerSetting {
    static constexpr uint32_t Never = std::numeric_limits<uint32_t>::max();  // a rank that nobody reaches

    struct MaxProperty {
        SETTINGS((std::optional<double>, max_armor), (std::optional<double>, max_attack),
                 (std::optional<double>, max_movement), (std::optional<double>, max_firespeed))
    };
    struct OffersPanel {
        SETTINGS((bool, isAllow))
    };
    struct FriendList {
        SETTINGS((bool, allow_commit), (uint32_t, limit_per_commit), (uint32_t, limit_total_commit))
    };
    struct Facebook {
        SETTINGS((FriendList, friend_list))
    };
    struct UnlitDevice {
        SETTINGS((std::string, model_name), (std::string, version))
    };

    bool arrived = false;  // true once the game hall has sent its settings

    // clang-format off
    SETTINGS(
        // Battle and network
        (uint32_t, CLIENT_USER_CMD_BATCH_CNT, 1),        // battle frames that one batch of commands covers
        (uint32_t, SERVER_USER_CMD_BATCH_CNT),           // battle frames in one batch from the server
        (bool, send_stat),                               // report the network's statistics after a battle
        (double, fire_correction_radian),                // degrees, despite its name; 0: the built-in angle
        // The trigger mode of the buffs that are shown; 0: all buffs are shown.
        (uint32_t, battle_show_skill_buff_type),
        (std::vector<uint32_t>, ffa_winner),             // number of winners, indexed by number of players
        (int32_t, find_and_keep_timer_hide_number),      // with fewer seconds left, the time shows "??"
        (uint32_t, special_event_start_count),           // the shortest kill streak that is announced
        (bool, special_event_sound_enable),
        (bool, force_use_sound, true),
        // The number of gems from which a player's gem count is shown brighter.
        (uint32_t, show_gem_color_target),
        (double, limit_ping_task_time),                  // seconds for a speed test; 0: the built-in time

        // Ranks and levels that unlock something
        (uint32_t, achievement_unlock_rank_level, Never),
        (uint32_t, challenge_quest_unlock_rank, Never),
        (uint32_t, daily_quest_unlock_rank_level, Never),
        (uint32_t, market_unlock_rank_level, Never),
        (uint32_t, min_tech_rank, Never),
        (uint32_t, create_army_rank_level, Never),
        (uint32_t, fak_unlock_level, Never),
        (uint32_t, unlock_N2O_exp_level),
        (uint32_t, unlock_scope_exp_level),
        (uint32_t, can_show_mainui_sale_level, Never),
        // The lowest tank group that can use composed patterns.
        (uint32_t, min_use_composed_pattern_tier, Never),
        (bool, locked_achievement),

        // Factors for prices: mul * tank group + add (for energy_rank_price: mul * rank + add)
        (double, pattern_price_mul), (double, pattern_price_add),
        (double, decal_price_mul), (double, decal_price_add),
        (double, compose_pattern_price_mul), (double, compose_pattern_price_add),
        (double, energy_price_mul), (double, energy_price_add),
        (double, energy_rank_price_mul), (double, energy_rank_price_add),
        (double, energy_cost_mul), (double, energy_cost_add),
        (uint32_t, land_war_energy_cost),
        (double, upgrade_start_price_mul), (double, upgrade_start_rice_add),
        (double, upgrade_collect_price_mul), (double, upgrade_collect_rice_add),
        // The price for finishing an upgrade early. The `interval` settings are limits of the remaining time,
        // in minutes. The `cost` settings tell how many minutes one diamond buys above each limit.
        (std::vector<double>, k_upgrade_interval), (std::vector<double>, k_upgrade_cost),
        (std::vector<double>, k_tech_upgrade_interval), (std::vector<double>, k_tech_upgrade_cost),
        (double, renewals_time),  // an item can be renewed when less than this share of its time is left
        (double, renewals_discount, 1),
        (double, energy_vip_exp_change_rate),            // elite experience for each fuel point
        (int32_t, energyResumeMin),                      // minutes for each fuel point

        // Store and purchases
        (uint32_t, iap_limit),  // how many goods with a price below 10 may be bought; 0: no limit
        (std::string, iOSIapUrl),
        (std::optional<bool>, force_use_iab_from_google_play),
        (std::optional<bool>, force_use_iab_update_purchase),
        (std::string, android_cn_callback_url),          // a host name
        (int32_t, useTestServer),
        (int32_t, lumbrake_test_price),
        (uint32_t, market_box_guide_voucher),
        (uint32_t, market_box_use_max),                  // the maximum number of boxes opened at once
        (bool, show_box_rate),
        (bool, pack_discount_original_price_show),
        (OffersPanel, Offers, true),
        (std::optional<uint32_t>, realname_pop_max_days),

        // Legion, friends and chat
        (uint32_t, first_army_diamond),
        (uint32_t, global_block_seconds),
        (uint32_t, legion_block_seconds),
        (uint32_t, chat_report_interval),                // seconds
        (uint32_t, legion_search_block_seconds),
        (uint32_t, friend_page_num),
        (double, friend_heart_interval),                 // seconds
        (uint32_t, facebook_friend_fund_cd),             // seconds
        (Facebook, facebook),
        (uint32_t, facebook_invite_energy),
        (std::optional<uint32_t>, fackbook_login_diamond),
        (std::optional<uint32_t>, fackbook_like_diamond),
        (bool, enable_facebook_invite),

        // Land war and seasons
        (bool, show_land_war_entrance),
        (std::vector<std::string>, land_avai_map),       // ids of the maps for the land war
        (uint32_t, land_war_auction_max_number),         // a number of tickets, like the next three settings
        (uint32_t, land_war_final_ticket_number),
        (uint32_t, land_war_knockout_max_number),
        (uint32_t, land_war_knockout_ticket_number),
        (int32_t, land_war_win_socre),
        (int32_t, land_war_lost_socre),
        (int32_t, land_war_win_target),
        (int32_t, land_legion_win_point),
        (uint32_t, max_toplist_rank),  // if this is 100, all places below the 100th are shown as "100+"
        (uint32_t, season_next_cup_max),
        (std::vector<uint32_t>, tank_season_tank_tiers),

        // Tanks, newcomers and the lobby
        (uint32_t, rookie_tank_model_id_android),
        (uint32_t, rookie_tank_model_id_ios),            // used on all devices except Android
        (std::vector<uint32_t>, rookie_tanks),
        (MaxProperty, max_property),                     // the maxima of the attribute bars
        (uint32_t, can_use_tech_battle_flag),
        (bool, can_use_tech_in_battle_event),
        (double, wait_gameresultinfo),                   // seconds to wait for the battle's result
        (std::optional<std::vector<UnlitDevice>>, unlit_shader),

        // Addresses and reports
        (std::string, update_address), (std::string, update_address_kr),
        (std::string, update_address_googleplay),
        (std::string, rate_address), (std::string, rate_address_kr), (std::string, rate_address_googleplay),
        (std::string, ClientReportURL),
        (bool, net_error_log),
        // UI events are recorded until the player has played this many seconds.
        (uint32_t, save_client_event_sec))
    // clang-format on

    static std::optional<ServerSetting> parse(std::string_view json);  // nullopt if it is not a JSON object
};
