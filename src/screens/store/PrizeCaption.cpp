/*
 * Chooses the wording and styles of a prize caption by reward type; the caller's name style and
 * colour are used only for tank elements and skin pieces.
 */
#include "screens/store/PrizeCaption.h"

#include "game/player/Rewards.h"
#include "screens/kit/LookBonus.h"

namespace {

// The caller's bracket opens the parenthesis and this function closes it, so " (" with a life of
// "7d" gives " (7d)". Without a life there is no bracket at all.
LTPieces lookCaption(const Good& look, const char* style, const char* bracket) {
    const LTPieces text = LT(bonusOrName(look), style, {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"});
    const std::string life = look.amountText();
    if (life.empty()) return text;
    return joined({text, LT(bracket + life + ")", style, {"COLOR_LIGHTBLUE", "FONT_EN", "ALIGN_CENTER"})});
}

}  // namespace

LTPieces prizeCaption(const Good& prize, const char* nameStyle, const char* nameColor) {
    using enum REWARD_TYPE;
    switch (prize.type) {
        case VIP_TIME:
            return LT(Rewards::getVipText(static_cast<uint32_t>(prize.amount)), "T26",
                      {"COLOR_WHITE", "ALIGN_CENTER"});
        case TANK:
            return LT(prize.name(), "T26", {"COLOR_GREEN", "ALIGN_CENTER"});
        case PATTERN:
        case DECAL:
            return lookCaption(prize, "T20", " (");
        case COMPOSED_PATTERN:
            return lookCaption(prize, "T17", "(");
        case TANK_ELEMENT:
        case TANK_SKIN_PIECE:
            return joined({LT(prize.name() + "\n", nameStyle, {nameColor, "ALIGN_CENTER"}),
                           prize.text("ALIGN_CENTER")});
        default:
            return prize.text("ALIGN_CENTER");
    }
}
