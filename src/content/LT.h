#pragma once
#include <concepts>
#include <map>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "content/LTOption.h"
#include "data/TextInfo.h"
#include "runtime/base/Amount.h"
#include "runtime/base/Numbers.h"
#include "runtime/text/Text.h"

// Formats every text that the player sees:
//
//     title->setText(LT(LTString("GARAGE_TITLE"), "T24", {"COLOR_WHITE", "ALIGN_LEFT"}));
//     price->setText(LT(LTString("BUY_FOR"), "T24", {}, {{"diamond", {250, "number.diamond"}}}));
//
// The result consists of text runs and inline pictures, and at the end the name of the alignment.
using LTPieces = std::vector<std::variant<TextRun, TextInline, std::string>>;

// A text or a number.
struct LTInput {
    std::string text;
    bool isLiteral = false;
    LTInput(std::string text) : text(std::move(text)) {}
    LTInput(const char* text) : text(text) {}
    LTInput(Amount amount) : text(amount.text()) {}
    template <std::integral T>
    LTInput(T number) : text(std::to_string(number)) {}
    template <std::floating_point T>
    LTInput(T number) : text(numberText(number)) {}
};

// Marks text that a player wrote. It is shown literally: a "#{...}" in it is not a placeholder. Use it as the
// text or as a value: LT(literal(chat), "T20"), {{"nick", {literal(name)}}}.
inline LTInput literal(std::string text) {
    LTInput input(std::move(text));
    input.isLiteral = true;
    return input;
}

// Options that override a style: members of the style sheet ("COLOR_GREEN", "ALIGN_LEFT", "FONT_MIX"),
// colours ("#817e79") and icons ("fuel.png"). Later ones take precedence; unknown ones are ignored.
struct LTOptions : std::vector<std::string> {
    using vector::vector;
    LTOptions(const char* option) : vector{option} {}
    LTOptions(std::string option) : vector{std::move(option)} {}
};

// The value of a placeholder #{name}. Without its own style or options it uses those of the text.
struct LTValue {
    LTInput value;
    std::string style = {};
    std::optional<LTOptions> custom = {};
};
using LTValues = std::map<std::string, LTValue, std::less<>>;

LTPieces LT(const LTInput& input, std::string_view style, const LTOptions& custom = {},
            const LTValues& values = {});
// Each placeholder gets its value from the first map that contains its name. Placeholders in no map are
// removed.
LTPieces LT(const LTInput& input, std::string_view style, const LTOptions& custom,
            const std::vector<LTValues>& values);
LTPieces LT(const LTInput& input, const TextStyle& style);  // for a style that is not in the style sheet
// Texts of several styles as one: joined({LT(name, "T22"), LT(count, "number.fund")}).
LTPieces joined(std::initializer_list<LTPieces> texts);

std::string LTString(const std::string& key);
std::string LTName(const std::string& nickname);  // returns the name itself, but translates reserved names
std::string LTColor(std::string_view style);
std::string LTNumber(const LTInput& text);  // groups the digits: "900/10,000" or "900/10.000"
std::string LTCapitals(std::string_view text);

// Replaces the placeholders that are in `parms`, and drops all others.
LTPieces LTReplace(const std::string& key, std::string_view style, const LTOptions& custom,
                   const std::vector<TextInfo>& parms);
