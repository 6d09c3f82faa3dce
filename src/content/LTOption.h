#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "runtime/base/Callback.h"
#include "runtime/display/Filters.h"

// A member of the style sheet, for a text or an amount. Fields that it does not set are empty.
struct TextStyle {
    uint32_t size = 0;
    std::optional<uint32_t> color;  // 0xRRGGBB
    std::string_view align;         // "left", "center", "right" or "justify"
    std::string_view fontFamily, fontLookup, fontWeight;
    bool fontMix = false;   // shows each letter in the font of its script
    std::string_view type;  // an amount's kind, such as "diamond", or the name of an item's icon
    std::string_view mode, icon, number_color;
};

// The texts and styles for the player's language. Sizes and fonts depend on the language's script.
class LTOption {
public:
    LTOption() = delete;

#define STYLE(name) static constexpr const char* name = #name;
#define ALIAS(name, value) static constexpr const char* name = value;
#include "content/StyleNames.h"
#undef STYLE
#undef ALIAS
    static constexpr const char *CODE_EN = "en", *CODE_DE = "de", *CODE_IT = "it", *CODE_FR = "fr",
                                *CODE_ES = "es", *CODE_TR = "tr", *CODE_PT_BR = "pt-br", *CODE_RU = "ru",
                                *CODE_KO = "ko", *CODE_JA = "ja", *CODE_ZH_CN = "zh-cn",
                                *CODE_ZH_TW = "zh-tw";
    static constexpr const char* FONT_EN_CFF = "AlternateGothic2 BT CFF";

    // Outlines for text views.
    static constexpr Glow GLOW_BROWNGREEN{0x27250E, 1, 4, 4, 16}, GLOW_GOLD{0xCDA03B, 1, 4, 4, 16},
        GLOW_PURPLE{0xF8A7EA, 1, 4, 4, 16}, GLOW_BLACK{0x000000, 1, 4, 4, 16},
        GLOW_BROWN{0xFFC000, 1, 4, 4, 16};

    // Returns the value of a constant named in a layout, or the name itself if there is no such constant.
    static std::string_view constant(std::string_view name);

    static void init();          // loads the styles that all languages share
    static void initLanguage();  // selects the language chosen by the player, or else that of the device
    // Loads the styles and texts of the current language; `done` is called once the texts are there.
    static void setLanguage(std::optional<Callback<>> done = {});
    static const std::string& getCurrentLanguageCode();
    // Keeps the texts of the previous language until setLanguage() has loaded the new ones.
    static void setCurrentLanguageCode(const std::string& code, bool save = false);

    static std::string getString(const std::string& key);  // the key itself if it has no text
    static void setString(const std::string& key, const std::string& text);
    static std::string getColor(std::string_view style);  // for example "#D10700"
    static uint32_t getSize(std::string_view style);
    static std::string getNumberTechPart(uint32_t type) { return "number.tech_part_" + std::to_string(type); }
    static std::string getNumberTankPiece(uint32_t type) {
        return "number.tank_piece_" + std::to_string(type);
    }

    static const TextStyle* style(std::string_view name);  // null if the sheet has none
    static const TextStyle& defaultFont();
    static uint32_t commaSpacing();  // digits in a group
    static std::string groupMark();  // the separator between two groups: a comma, a point or a space
};

TextStyle readStyle(const class Json& style);  // reads a style as written in the style sheets
