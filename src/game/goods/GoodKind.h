#pragma once
#include <optional>
#include <span>

#include "data/RewardCodes.h"

class Amount;
struct XMO_Resources_Change;

// The properties of all goods of one type. A new REWARD_TYPE doesn't compile without a row in GoodKind.cpp;
// with it, every screen can show the type.
struct GoodKind {
    using Serial = std::optional<uint32_t>;
    // What an amount counts. ONCE stands for a single thing without an amount.
    enum AmountUnit { PIECES, HOURS, LIFE, ONCE };

    REWARD_TYPE type;
    const char* name;     // a text key
    const char* picture;  // "#" is replaced by the model, also in `numberStyle`
    // The LT style for its amounts, with an icon: "number.active_point" shows `Active_Point_*Icon` of
    // assets/images/icons.xml.
    const char* numberStyle = "";
    const char* frame = "Plain";
    AmountUnit unit = PIECES;
    double aspect = 1;               // width / height of the picture
    const char* highlightName = "";  // the `bonusType` for createHighLight(); if empty, `numberStyle` is used
    // Sets the player's total. Null if players have no total of these goods.
    void (*setTotal)(uint32_t model, const Amount& total, Serial serial, bool show) = nullptr;
    // Applies a gain. Null if it is enough to set the total.
    void (*gain)(const XMO_Resources_Change& change, Serial serial) = nullptr;

    static const GoodKind* of(REWARD_TYPE type);  // null for an unknown type
    static std::span<const GoodKind> all();
};

// Returns true if a gift window shows this type. Each window lists only the types that it leaves out, so new
// types are shown by default.
bool isShownAsGift(REWARD_TYPE type, std::span<const REWARD_TYPE> leftOut);

// These return the rank or level for a total, but at least the player's current one.
uint32_t rankAt(const Amount& score);
uint32_t levelAt(const Amount& kills);
