#pragma once
#include <cstdint>
#include <string>

struct DB_MERCHANDISE_INFO;

// What a button for real money sells, and under which offer. A screen makes it anew in `refresh()`, shows its
// price, and hands it to the payment: so what is paid for is what the player has read.
struct Deal {
    Deal();                                 // nothing is sold
    Deal(const DB_MERCHANDISE_INFO& good);  // on the terms of this moment
    explicit operator bool() const { return merchandise_id != 0; }

    uint32_t merchandise_id = 0;
    std::string merchandise_code;
    std::string price;    // the store's, or "BUY" where it has none
    std::string keyword;  // of the offer, by which the hall knows it
};
