#pragma once
#include <cstdint>
#include <string>

struct DB_MERCHANDISE_INFO;

// What a button sells for real money, and with which offer. Screens create it in `refresh()`, show its price
// and pass it to the payment, so that the player pays for what was shown.
struct Deal {
    Deal();                                 // nothing is sold
    Deal(const DB_MERCHANDISE_INFO& good);  // with the current price and offer
    explicit operator bool() const { return merchandise_id != 0; }

    uint32_t merchandise_id = 0;
    std::string merchandise_code;
    std::string price;    // from the phone's store, or "BUY" if unknown
    std::string keyword;  // identifies the offer to the server
};
