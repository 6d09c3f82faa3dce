/*
 * Measures and filters text that players enter, and makes random names. The checks turn a text's
 * width into a result code and leave the text alone; correctInputText() removes characters but
 * does not limit the length.
 */
#include "game/player/InputChecks.h"

#include "data/rows/PlayerRows.h"
#include "game/player/GameTables.h"
#include "runtime/base/Unicode.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/Single.h"

#define LETTERS                                                                                     \
    "\u00B7a-zA-Z0-9\u00C0-\u017F\u0400-\u052F\u1100-\u11FF\u3130-\u318F\uAC00-\uD7AF\u3040-\u30FF" \
    "\u31F0-\u31FF\u4E00-\u9FBF"
const char* const InputChecks::INPUT_LIMIT = LETTERS;
const char* const InputChecks::INPUT_LIMIT_ANNOUNCEMENT_SIGNATURE = LETTERS
    " !@#$%&*()&lt;&gt;?[],.|_\\- +=\uFFE5\u2026\uFF08\uFF09\u2014\u300A\u300B\uFF1F\u3010\u3011\u3001\uFF0C"
    "\u3002\u203B\u2640\u2642\u2606\u2605\u2190-\u2193\u2196-\u2199\u2160-\u216B\u2460-\u2469";
#undef LETTERS

namespace {

// The ranges are pairs of first and last character, both included, so the string must have an even
// length. In u"azAZ", 'q' matches the first pair and '5' none.
bool within(char16_t unit, std::u16string_view ranges) {
    for (size_t i = 0; i < ranges.size(); i += 2) {
        if (unit >= ranges[i] && unit <= ranges[i + 1]) return true;
    }
    return false;
}
// The two spaces form a pair too, a range that holds just the space.
bool isNarrow(char16_t unit) { return within(unit, u"azAZ09  \u00C0\u017F\u0400\u052F"); }
bool isWideLetter(char16_t unit) {
    return within(unit, u"\u1100\u11FF\u3130\u318F\uAC00\uD7AF\u3040\u30FF\u31F0\u31FF\u4E00\u9FBF");
}

uint32_t checkLength(std::string_view text, uint32_t most) {
    return InputChecks::getLength(text) > most ? InputChecks::NAME_LLLEGAL_LONG : InputChecks::NAME_LEGAL;
}

struct RandomNames : OnDemand<RandomNames> {
    uint32_t made = 0;
};

size_t randomBelow(size_t count) {
    return static_cast<size_t>(rt().app.random() * static_cast<double>(count));
}

}  // namespace

uint32_t InputChecks::getLength(std::string_view text) {
    uint32_t width = 0;
    for (const char16_t unit : toUtf16(text)) width += isNarrow(unit) ? 1 : 2;
    return width;
}

uint32_t InputChecks::checkNameLegal(std::string_view text) {
    // Widths from 3 to 12 are legal, so two Chinese characters (4) pass, six (12) just fit and
    // seven (14) are too long.
    return getLength(text) < 3 ? NAME_LLLEGAL_SHORT : checkLength(text, 12);
}
uint32_t InputChecks::checkSignInfo(std::string_view text) { return checkLength(text, 60); }
uint32_t InputChecks::checkArmyNotice(std::string_view text) { return checkLength(text, 60); }
uint32_t InputChecks::checkHofPersonalNotice(std::string_view text) { return checkLength(text, 70); }
uint32_t InputChecks::checkHofLegionNotice(std::string_view text) { return checkLength(text, 70); }
uint32_t InputChecks::checkSearchLegal(std::string_view text) {
    return getLength(text) > 12 ? KEYWORD_LLLEGAL_LONG : KEYWORD_LEGAL;
}

std::string InputChecks::correctInputText(std::string_view text) {
    constexpr char16_t SixPerEmSpace = 0x2006;  // kept, because input methods separate syllables with it
    std::u16string units = toUtf16(text);
    // Both halves of a surrogate pair lie outside the ranges, so such a character disappears
    // whole.
    std::erase_if(
        units, [](char16_t unit) { return !isNarrow(unit) && !isWideLetter(unit) && unit != SixPerEmSpace; });
    return toUtf8(units);
}

std::string InputChecks::random_lumbrake_name() {
    if (!Configuration::isAndroidCN()) return {};
    const auto& names = GameTables::LUMBRAKE_FIRST_NAME();
    if (names.empty()) return {};
    const size_t first = randomBelow(names.size());
    const std::string single(names[first]->first_name);
    // The first three names are single ones; joining starts with the fourth.
    if (RandomNames::instance()->made++ < 3 || names.size() == 1) return single;

    // The offset runs from 1 to size - 1 and so never leads back to the first name. With 5 names,
    // first 3 and a random 2, this is (3 + 1 + 2) % 5 = 1.
    const size_t second = (first + 1 + randomBelow(names.size() - 1)) % names.size();
    const std::string joined = single + "\u00B7" + std::string(names[second]->first_name);
    // The limit of 6 counts UTF-16 units including the dot, not width: 2 + 1 + 3 fits, 3 + 1 + 3
    // falls back to the single name.
    return toUtf16(joined).size() > 6 ? single : joined;
}
