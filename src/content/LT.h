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

// Every text that the player sees passes through here:
//
//     title->setText(LT(LTString("GARAGE_TITLE"), "T24", {"COLOR_WHITE", "ALIGN_LEFT"}));
//     price->setText(LT(LTString("BUY_FOR"), "T24", {}, {{"diamond", {250, "number.diamond"}}}));
//
// It brings letters and pictures, and at the end the word of their alignment.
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

// What somebody else has written, shown letter for letter: a "#{...}" in it is no placeholder. It serves as
// the text and as a value: LT(literal(chat), "T20"), {{"nick", {literal(name)}}}.
inline LTInput literal(std::string text) {
    LTInput input(std::move(text));
    input.isLiteral = true;
    return input;
}

// Members of the style sheet that are laid over the style ("COLOR_GREEN", "ALIGN_LEFT", "FONT_MIX"), colours
// ("#817e79") and icons ("fuel.png"). Later ones win; unknown ones mean nothing.
struct LTOptions : std::vector<std::string> {
    using vector::vector;
    LTOptions(const char* option) : vector{option} {}
    LTOptions(std::string option) : vector{std::move(option)} {}
};

// What stands for #{name} in a text; without a style or options of its own it takes the text's.
struct LTValue {
    LTInput value;
    std::string style = {};
    std::optional<LTOptions> custom = {};
};
using LTValues = std::map<std::string, LTValue, std::less<>>;

LTPieces LT(const LTInput& input, std::string_view style, const LTOptions& custom = {},
            const LTValues& values = {});
// The first that has a name gives its value; a name that none has is left out.
LTPieces LT(const LTInput& input, std::string_view style, const LTOptions& custom,
            const std::vector<LTValues>& values);
LTPieces LT(const LTInput& input, const TextStyle& style);  // one that no sheet holds
// Texts of several styles as one: joined({LT(name, "T22"), LT(count, "number.fund")}).
LTPieces joined(std::initializer_list<LTPieces> texts);

std::string LTString(const std::string& key);
std::string LTName(const std::string& nickname);  // the reserved names are translated
std::string LTColor(std::string_view style);
std::string LTNumber(const LTInput& text);  // its numbers in groups: "900/10,000" or "900/10.000"
std::string LTCapitals(std::string_view text);

// A text whose placeholders are all in the list; any other is dropped.
LTPieces LTReplace(const std::string& key, std::string_view style, const LTOptions& custom,
                   const std::vector<TextInfo>& parms);
