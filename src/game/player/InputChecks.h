#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Checks texts that the player types.
struct InputChecks {
    static constexpr uint32_t NAME_LEGAL = 1, NAME_LLLEGAL_SHORT = 2, NAME_LLLEGAL_LONG = 3;
    static constexpr uint32_t KEYWORD_LEGAL = 1, KEYWORD_LLLEGAL_LONG = 2;

    // The characters allowed in text fields. The first set is for names and searches, the second one for
    // signatures and notices.
    static const char* const INPUT_LIMIT;
    static const char* const INPUT_LIMIT_ANNOUNCEMENT_SIGNATURE;

    // The width of a text: Latin and Cyrillic letters, digits and the space count 1, any other UTF-16 unit 2.
    static uint32_t getLength(std::string_view text);
    static uint32_t checkNameLegal(std::string_view text);
    static uint32_t checkSignInfo(std::string_view text);
    static uint32_t checkArmyNotice(std::string_view text);
    static uint32_t checkHofPersonalNotice(std::string_view text);
    static uint32_t checkHofLegionNotice(std::string_view text);
    static uint32_t checkSearchLegal(std::string_view text);
    static std::string correctInputText(std::string_view text);  // keeps only letters, digits and spaces

    static std::string random_lumbrake_name();  // empty unless `Configuration::isAndroidCN()`
};
