/*
 * Replaces the unit letters in a short time text with the player's units, taken from one text that
 * lists them in the order d, h, m, s.
 */
#include "shell/Texts.h"

#include "runtime/base/Strings.h"

std::string localizeTimeUnits(std::string_view time) {
    const std::vector<std::string> units = split(Texts::current().text("TIME_UNITS"), ' ');
    constexpr std::string_view Letters = "dhms";
    // Without exactly four units, the time stays as it is.
    if (units.size() != Letters.size()) return std::string(time);
    const auto isLetter = [&](size_t at) { return at < time.size() && std::isalpha(uint8_t(time[at])); };
    // Chinese and Japanese units are written without spaces: 5日6時.
    const bool joined = units[0] >= "\u4E00" && units[0] < "\uA000";
    std::string text;
    for (size_t at = 0; at < time.size(); ++at) {
        if (time[at] == ' ' && joined) continue;
        const size_t unit = Letters.find(time[at]);
        // A letter counts as a unit only right after a digit and with no letter behind it: the "d"
        // in "2d 5h" is replaced, the "m" in "3min" is not.
        const bool stands = unit != Letters.npos && at > 0 && std::isdigit(uint8_t(time[at - 1]));
        text += stands && !isLetter(at + 1) ? units[unit] : std::string(1, time[at]);
    }
    return text;
}
