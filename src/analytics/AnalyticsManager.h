#pragma once
#include <string_view>

// The buttons whose clicks are counted.
namespace ClientType {
constexpr std::string_view HOME_START = "home_start", SUBHOME_BATTLE = "subhome_battle", FUEL = "fuel",
                           HOME_STORE = "home_store", SUBHOME_MERCHANDISE = "subhome_merchandise",
                           HOME_PUSH = "home_push", HOME_IAP_DISCOUNT = "home_iap_discount",
                           SUBHOME_PAY = "subhome_pay", HOME_AD = "home_ad", HOME_BATTLE = "home_battle",
                           SUBHOME_BATTLE_INFO = "subhome_battle_info", BATTLE_ITEM = "battle_item",
                           PREPARE_ITEM = "prepare_item", VOUCHER_PAY = "voucher_pay";
}

namespace ClientStoreCurrencyType {
constexpr std::string_view DIAMOND = "diamond", FUND = "fund", ELITESCORE = "elitescore",
                           ELITEACTIVE = "eliteactive", VOUCHER = "voucher", EXCHANGE = "exchange";
}

struct AnalyticsManager {
    // Recreates the three external trackers, and sets `usable` in those that this edition has. Doesn't start
    // them; the splash screen does, with their init().
    static void initAnalytics();
    // Clicks aren't counted while the client is offline.
    static void sendClick(std::string_view category, std::string_view currency = {});
};
