#pragma once
#include <optional>
#include <span>

#include "data/RewardCodes.h"

class Amount;
struct XMO_Resources_Change;

// What is so of all goods of one type. A new REWARD_TYPE does not compile without its row in GoodKind.cpp,
// and with it every screen shows it.
struct GoodKind {
    using Serial = std::optional<uint32_t>;
    enum Counted { PIECES, HOURS, LIFE, ONCE };  // what its number says; ONCE: nothing

    REWARD_TYPE type;
    const char* name;     // a key
    const char* picture;  // "#" stands for the model, in `digits` too
    // The style that writes its amounts beside its icon: "number.active_point" has `Active_Point_*Icon` in
    // assets/images/icons.xml.
    const char* digits = "";
    const char* frame = "Plain";
    Counted counted = PIECES;
    double aspect = 1;      // of the picture: its width by its height
    const char* sign = "";  // what createHighLight calls a gain of it; with digits, their style
    // The player's new total; null where he has no counter of it.
    void (*count)(uint32_t model, const Amount& total, Serial serial, bool show) = nullptr;
    // Where a gain is more than a new total.
    void (*gain)(const XMO_Resources_Change& change, Serial serial) = nullptr;

    static const GoodKind* of(REWARD_TYPE type);  // null for a type newer than this client
    static std::span<const GoodKind> all();
};

// Whether a window of gifts shows it. Each names what it leaves out, so that a new kind is seen everywhere.
bool isShownAsGift(REWARD_TYPE type, std::span<const REWARD_TYPE> leftOut);

// What such a total brings the player; at least what he has.
uint32_t rankAt(const Amount& score);
uint32_t levelAt(const Amount& kills);
