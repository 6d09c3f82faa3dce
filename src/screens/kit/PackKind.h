#pragma once
#include "content/LT.h"
#include "data/StoreCodes.h"

class UIText;
struct SaleInfo;

// Describes one type of the packs that are sold for real money, in the store and in the sale window.
struct PackKind {
    static const PackKind* of(MERCHANDISE_TYPE type);  // null if the type is not sold in packs

    // Returns the amount that a sale adds. `discount` is a percentage: with 150, the buyer gets half of
    // `amount` in addition. 100 or less adds nothing.
    static uint64_t bonusOf(uint64_t amount, uint32_t discount);
    // Returns a text like "1,000 +500", followed by one icon.
    static LTPieces withBonus(uint64_t amount, uint32_t discount, const char* style,
                              const char* mode = "NUMBER_MODE_NORMAL");

    MERCHANDISE_TYPE type;
    const char* folder;       // the folder of the packs' pictures
    const char* numberStyle;  // null: the amount is hours of elite time
    bool bringsEliteExp;
    const char* tips;  // a text key
    std::string_view clickLabel;
};

// Sets the text of a sale's badge. If the sale is limited, the purchases left follow: "( 2 / 3 )", or "(2/3)"
// if `tight`.
void showSaleLabel(UIText& text, const std::string& label, const SaleInfo& sale, bool tight = false);
