#pragma once
#include "content/LT.h"
#include "data/StoreCodes.h"

class UIText;
struct SaleInfo;

// How the packs that real money buys differ by their merchandise type, in the store and in the sale window.
struct PackKind {
    static const PackKind* of(MERCHANDISE_TYPE type);  // null for what is not sold in packs

    // What a sale adds: `discount` is the percentage that a purchase gives, and never takes anything away.
    static uint64_t bonusOf(uint64_t amount, uint32_t discount);
    // "1,000 +500" with one icon behind the two.
    static LTPieces withBonus(uint64_t amount, uint32_t discount, const char* style,
                              const char* mode = "NUMBER_MODE_NORMAL");

    MERCHANDISE_TYPE type;
    const char* folder;       // of the pictures
    const char* numberStyle;  // null: the amount is hours of elite time
    bool bringsEliteExp;
    const char* tips;  // a text key
    std::string_view clickLabel;
};

// The text of a sale's badge. Behind a limited sale's label stand the purchases left: "( 2 / 3 )", or "(2/3)"
// where it is `tight`.
void showSaleLabel(UIText& text, const std::string& label, const SaleInfo& sale, bool tight = false);
