/*
 * Converts text between UTF-8, UTF-16 and UTF-32, with whole characters as the step in between.
 * Decoding takes one character after another off the front, and after a damaged byte it goes on
 * with the next byte. Surrogates and numbers above 0x10FFFF are replaced in both directions of
 * UTF-8.
 */
#include "runtime/base/Unicode.h"

namespace {

constexpr char32_t Damaged = 0xFFFD;

// The character at the start of the text, and how many bytes it takes.
std::pair<char32_t, size_t> first(std::string_view text) {
    const auto byte = [&](size_t i) { return static_cast<uint8_t>(text[i]); };
    if (byte(0) < 0x80) return {byte(0), 1};
    const size_t length = byte(0) >= 0xF0 ? 4 : byte(0) >= 0xE0 ? 3 : 2;
    // 0xC0 and 0xC1 could only begin overlong forms of ASCII, and bytes above 0xF4 only characters
    // beyond 0x10FFFF.
    if (byte(0) < 0xC2 || byte(0) > 0xF4 || length > text.size()) return {Damaged, 1};
    char32_t character = byte(0) & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return {Damaged, 1};
        character = character << 6 | (byte(i) & 0x3F);
    }
    // The smallest character that needs each length, which rejects overlong forms such as E0 80
    // 80. The shift by 11 finds the surrogates, D800 to DFFF.
    constexpr char32_t Smallest[]{0, 0, 0x80, 0x800, 0x10000};
    const bool isValid = character >= Smallest[length] && character <= 0x10FFFF && (character >> 11) != 0x1B;
    return isValid ? std::pair{character, length} : std::pair{Damaged, size_t{1}};
}

}  // namespace

std::u32string fromUtf8(std::string_view text) {
    std::u32string out;
    out.reserve(text.size());
    while (!text.empty()) {
        const auto [character, length] = first(text);
        out += character;
        text.remove_prefix(length);
    }
    return out;
}

std::string toUtf8(char32_t c) {
    if (c > 0x10FFFF || (c >> 11) == 0x1B) c = Damaged;
    if (c < 0x80) return {char(c)};
    if (c < 0x800) return {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    if (c < 0x10000) return {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    return {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)),
            char(0x80 | (c & 0x3F))};
}

std::string toUtf8(std::u32string_view text) {
    std::string out;
    for (const char32_t character : text) out += toUtf8(character);
    return out;
}

std::u16string toUtf16(std::string_view text) {
    std::u16string out;
    for (const char32_t character : fromUtf8(text)) {
        // 0xD7C0 is 0xD800 - (0x10000 >> 10). U+1F600 becomes D7C0 + 7D = D83D, followed by DC00 |
        // 200 = DE00.
        if (character > 0xFFFF) out += static_cast<char16_t>(0xD7C0 + (character >> 10));
        out += static_cast<char16_t>(character > 0xFFFF ? 0xDC00 | (character & 0x3FF) : character);
    }
    return out;
}

std::string toUtf8(std::u16string_view text) {
    std::string out;
    for (size_t i = 0; i < text.size(); ++i) {
        // A first half without its second half isn't combined, and toUtf8() turns it into U+FFFD.
        const bool pair = text[i] >> 10 == 0x36 && i + 1 < text.size() && isLowSurrogate(text[i + 1]);
        out += toUtf8(pair ? ((text[i] - 0xD7C0u) << 10) + (text[i + 1] & 0x3FF) : char32_t{text[i]});
        i += pair;
    }
    return out;
}
