/*
 * Turns a text, a style name and options into the pieces that a text field shows: runs of letters,
 * inline number pictures and an alignment word at the end. A Formatter resolves the style and cuts
 * the text into plain parts, Latin numbers and placeholders, and a placeholder's value goes
 * through a Formatter of its own. Styles, strings and the current language come from LTOption, so
 * the style sheets must be loaded first: a style that isn't in them throws, unless it is for
 * amounts.
 */
#include "content/LT.h"

#include "content/UIImageNumber2D.h"
#include "data/GameQueries.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Error.h"
#include "runtime/base/Strings.h"
#include "runtime/base/Unicode.h"
#include "runtime/display/Stage.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/Player.h"

namespace {

using namespace std::literals;

// Placeholders that show an icon alone, each with the amount style that has this icon. They are
// tested before the caller's values, so a value with one of these names is not used.
constexpr std::pair<std::string_view, const char*> IconStyles[]{
    {"diamond_icon", "number.diamond"},
    {"fund_icon", "number.fund"},
    {"score_icon", "number.score"},
    {"exp_icon", "number.exp"},
    {"fuel_icon", "number.fuel"},
    {"tank_season_icon", "number.tank_season"},
    {"Battle_Point", "number.battle_point"},
};

// Returns whether a style is for amounts. The empty style is one of them, since rewards may have no style.
bool isAmount(std::string_view style) {
    return style.empty() || style.find("number.") != std::string_view::npos;
}
bool isItem(std::string_view style) { return style.find("item") != std::string_view::npos; }

// Copies only what `overrides` sets. A size of 0, an empty word and a false fontMix count as not
// set, so an option can turn fontMix on but not off. The colour is optional, so black (0) can
// still override another colour.
void applyOverrides(const TextStyle& overrides, TextStyle& style) {
    const auto word = [](std::string_view from, std::string_view& to) {
        if (!from.empty()) to = from;
    };
    if (overrides.size) style.size = overrides.size;
    if (overrides.color) style.color = overrides.color;
    if (overrides.fontMix) style.fontMix = true;
    word(overrides.align, style.align);
    word(overrides.fontFamily, style.fontFamily);
    word(overrides.fontLookup, style.fontLookup);
    word(overrides.fontWeight, style.fontWeight);
    word(overrides.type, style.type);
    word(overrides.mode, style.mode);
    word(overrides.icon, style.icon);
    word(overrides.number_color, style.number_color);
}

void addOption(std::string_view option, TextStyle& style) {
    // Korean on Android always uses its own font, even if a screen asks for another.
    if (option.find("FONT_") != std::string_view::npos &&
        LTOption::getCurrentLanguageCode() == LTOption::CODE_KO && Configuration::isAndroidDevice())
        option = "FONT_KO";
    // The style sheet comes first, then colours, then pictures: "#817e79" gives the colour
    // 0x817e79. The style keeps only a view of a ".png" name, so the options must live as long as
    // the style.
    if (const TextStyle* member = LTOption::style(option))
        applyOverrides(*member, style);
    else if (option.starts_with('#'))
        style.color = static_cast<uint32_t>(std::strtoul(option.data() + 1, nullptr, 16));
    else if (option.ends_with(".png"))
        style.type = option;
}

// Makes a style for an amount that isn't in the style sheet. `type` is the amount's name, by which its icon
// is found.
TextStyle unknownAmount(std::string_view name) {
    // "number.gem" gives the type "gem". The minimum keeps substr() from throwing for the empty
    // style, whose type is then empty. The type is a view into `name`.
    return {
        .type = name.substr(std::min(name.size(), "number."sv.size())), .mode = "normal", .icon = "normal"};
}

TextStyle resolve(std::string_view name, const LTOptions& custom) {
    const TextStyle* member = LTOption::style(name);
    // Item styles get no substitute here, so they must be in the style sheet like those for plain
    // text.
    if (!member && !isAmount(name)) throw Error("[LocalizationController][getCustomStyle]: style not found!");
    // The game hall may send new kinds of amounts that aren't in this client's style sheet.
    TextStyle style = member ? *member : unknownAmount(name);
    // Options are applied in order, so the last one that sets a field wins. `style` is a copy, so
    // the style sheet itself doesn't change.
    for (const std::string& option : custom) addOption(option, style);
    return style;
}

bool isDigit(char c) { return c >= '0' && c <= '9'; }
// Returns the index after the digits that begin at `at`, or `at` itself if there are none. So
// `digits(text, i) > i` tests for a digit at i, and i may be at or past the end.
size_t digits(std::string_view text, size_t at) {
    while (at < text.size() && isDigit(text[at])) ++at;
    return at;
}
// Puts `mark` between groups of digits, separately for each run of digits, and copies everything
// else. With a spacing of 3, "900/10000" becomes "900/10,000".
std::string grouped(std::string_view text, std::string_view mark) {
    std::string groups;
    for (size_t at = 0; at < text.size();) {
        const size_t end = digits(text, at);
        for (const size_t begin = at; at < end; ++at) {
            // Counts from the right end of the run: in "10000" three digits are left at the third
            // one, so the mark goes before it. The spacing can't be 0, since Localisation ignores
            // a 0 from a style sheet.
            if (at > begin && (end - at) % LTOption::commaSpacing() == 0) groups += mark;
            groups += text[at];
        }
        if (at == text.size()) break;
        // A point with digits on both sides is a decimal point. If the mark is not a comma, it is
        // written as a comma to differ from the mark: with the mark ".", "10000.5" becomes
        // "10.000,5".
        const bool fraction =
            text[at] == '.' && at > 0 && isDigit(text[at - 1]) && digits(text, at + 1) > at + 1;
        groups += fraction && mark != "," ? ',' : text[at];
        ++at;
    }
    return groups;
}
// Returns the length in bytes of the space at `at`, or 0 if there is none.
size_t blank(std::string_view text, size_t at) {
    if (at >= text.size()) return 0;
    if (text[at] == ' ' || (text[at] >= '\t' && text[at] <= '\r')) return 1;
    // These spaces take two or three bytes in UTF-8, so callers must advance by the returned
    // length and not by one.
    for (const auto wide : {"\u00A0"sv, "\u3000"sv, "\u202F"sv, "\u2009"sv}) {
        if (text.substr(at).starts_with(wide)) return wide.size();
    }
    return 0;
}

// Returns the end of the number, time or sign that begins at `begin` (12:30, 10 000, 1.5, 30s, 50%), or
// `begin` if there is none. These use the Latin font in every language.
size_t latinEnd(std::string_view text, size_t begin) {
    const std::string_view rest = text.substr(begin);
    // Takes one sign per call, so "-5" becomes two runs, "-" and "5".
    for (const std::string_view sign : {"!"sv, "-"sv, "+"sv, "/"sv, "MAX"sv, "LVL."sv}) {
        if (rest.starts_with(sign)) return begin + sign.size();
    }
    size_t end = digits(text, begin);
    // A colon belongs to the time only if digits follow it: "12:30:45" is taken whole, but
    // "12:30:" ends after "30".
    if (end > begin && end < text.size() && text[end] == ':' && digits(text, end + 1) > end + 1) {
        end = digits(text, end + 1);
        const size_t seconds = end < text.size() && text[end] == ':' ? digits(text, end + 1) : 0;
        return seconds > end + 1 ? seconds : end;
    }
    const auto isPoint = [&](size_t at) { return at < text.size() && (text[at] == '.' || text[at] == ','); };
    // Allows one point, comma or space before more digits. Longer numbers take several calls:
    // "1,000,000" gives "1,000" and then ",000", both in the Latin font.
    const size_t gap = isPoint(end) ? 1 : blank(text, end);
    if (gap && digits(text, end + gap) > end + gap) {
        const bool leads = end == begin;  // no digits before the gap, as in " 1.5": decimals may follow
        end = digits(text, end + gap);
        if (leads && isPoint(end) && digits(text, end + 1) > end + 1) end = digits(text, end + 1);
    }
    if (end == begin) return begin;
    // A unit counts only after a number, so words that begin with these letters are not affected.
    // "30s" and "5km" are taken whole, and so is "2h:" with its colon.
    if (end < text.size() && "dhmsD"sv.find(text[end]) != std::string_view::npos) ++end;
    if (text.substr(end).starts_with("km")) return end + 2;
    return end < text.size() && (text[end] == ':' || text[end] == '%') ? end + 1 : end;
}

// Writes "50%" as the language does, for example "%50" or "50 %".
std::string withPercent(std::string_view run) {
    const size_t first = run.find_first_of("0123456789");
    // Signs, times and plain numbers are returned unchanged.
    if (!run.ends_with('%') || first == run.npos) return std::string(run);
    const std::string_view number = run.substr(first, run.size() - first - 1);
    // With the text "%#{number}", "50%" becomes "%50". If the text lacks the placeholder, for
    // example because LTString() returned the bare key, nothing is replaced and the run stays as
    // it was. A space before the number is kept, too.
    const std::string form = LTString("PERCENT"), own = replaceFirst(form, "#{number}", number);
    return std::string(run.substr(0, first)) + (own == form ? std::string(run.substr(first)) : own);
}

// Returns the capital of a Latin or Cyrillic small letter, and any other character unchanged.
char32_t capital(char32_t c) {
    const auto in = [c](char32_t from, char32_t to) { return c >= from && c <= to; };
    // Turkish has a dotted capital for "i", so this must come before the range a to z.
    if (c == 'i' && LTOption::getCurrentLanguageCode() == LTOption::CODE_TR) return U'\u0130';
    // U+00F7 is the division sign. It lies among the small letters but has no capital.
    if (in('a', 'z') || (in(0xE0, 0xFE) && c != 0xF7) || in(0x430, 0x44F)) return c - 0x20;
    if (in(0x450, 0x45F)) return c - 0x50;
    if (c == 0xFF) return 0x178;
    // Must come before the ranges below, which would turn the dotless i (U+0131) into the dotted
    // capital U+0130.
    if (c == 0x131) return 'I';
    // In these ranges each capital precedes its small letter.
    if (in(0x100, 0x137) || in(0x14A, 0x177) || in(0x460, 0x481) || in(0x48A, 0x4BF)) return c & ~1u;
    // Here the capitals have odd codes: U+017E becomes U+017D, which itself stays.
    if (in(0x139, 0x148) || in(0x179, 0x17E)) return c % 2 ? c : c - 1;
    return c;
}

// Returns the font style for a letter, or null if the letter is shown in the font of the previous one.
const char* fontOf(char32_t c) {
    const auto in = [c](char32_t from, char32_t to) { return c >= from && c <= to; };
    if (in('a', 'z') || in('A', 'Z') || in('0', '9')) return "FONT_EN";
    if (in(0xC0, 0xFF)) return "FONT_DE";
    if (in(0x100, 0x17F)) return "FONT_IT";
    if (in(0x400, 0x52F)) return "FONT_RU";
    if (in(0x1100, 0x11FF) || in(0x3130, 0x318F) || in(0xAC00, 0xD7AF)) return "FONT_KO";
    if (in(0x3040, 0x30FF) || in(0x31F0, 0x31FF)) return "FONT_JA";
    if (in(0x4E00, 0x9FBF)) return "FONT_ZH_CN";
    return nullptr;
}

// Chinese characters look different in Taiwan and Japan, so players there get their own font in all texts.
std::string_view regionalFont(std::string_view family) {
    // Only these two families are replaced, so a style that names another font keeps it in every
    // language.
    if (family != "NotoSans CFF" && family != "Noto Sans SC Regular") return family;
    const std::string& language = LTOption::getCurrentLanguageCode();
    if (language == LTOption::CODE_ZH_TW) return "Noto Sans TC Regular";
    return language == LTOption::CODE_JA ? "Noto Sans JP Regular" : family;
}

// Returns what is printed on the player's key in the place where a US keyboard has `sign`. Keyboards for
// other scripts, such as Greek, have the US letters as well, so these are shown there.
std::string keyLabel(char sign) {
    constexpr char32_t LatinEnd = 0x180;
    // The character on the A key tells whether the layout is Latin. On a French keyboard it is
    // "Q", so the player's own letters are shown. On a Greek one it lies above U+0180, so `sign`
    // is kept.
    const bool ownLetters = sign >= 'A' && sign <= 'Z' && rt().stage->characterOn('A') < LatinEnd;
    const char32_t own = ownLetters ? rt().stage->characterOn(sign) : sign;
    // Falls back to `sign` if the key gives a control character, a space or a character outside
    // the Latin range.
    return LTCapitals(toUtf8(own > ' ' && own < LatinEnd ? own : sign));
}

class Formatter {
public:
    // Searched in this order by find(). It is only a view, so the caller's maps must outlive the
    // Formatter.
    std::span<const LTValues> values{};
    bool dropsUnknown = false;  // otherwise a placeholder without a value shows its name
    LTPieces pieces{};
    // Copied into each run that addText() makes, so it must be set before the text is added.
    bool writtenByPlayer = false;

    // Moves through the text byte by byte; the bytes from `from` to `at` are plain text that is
    // still to be added. At a number or placeholder that part is added first, which keeps the
    // order. "Pay 50 #{fuel}" gives "Pay", " 50" in the Latin font, " " and then the value of
    // `fuel`.
    void format(const LTInput& input, std::string_view style, const LTOptions& custom) {
        const std::string& text = input.text;
        writtenByPlayer = input.isLiteral;
        // An amount or item becomes one picture of its whole text, so placeholders in it are not
        // replaced.
        if (isAmount(style) || isItem(style)) return addAmount(text, style, custom);
        const TextStyle plain = resolve(style, custom);
        std::optional<TextStyle> latin;
        size_t from = 0;  // start of the text that is not added yet
        for (size_t at = 0; at < text.size();) {
            const bool opens = !input.isLiteral && text[at] == '#' && text.compare(at, 2, "#{") == 0;
            const size_t close = opens ? text.find('}', at) : std::string::npos;
            // A "#{" that is never closed is not a placeholder and stays in the plain text.
            const size_t end = close == std::string::npos ? latinEnd(text, at) : close + 1;
            if (end == at) {
                ++at;
                continue;
            }
            addText(std::string_view(text).substr(from, at - from), plain);
            if (close != std::string::npos) {
                addPlaceholder(std::string_view(text).substr(at + 2, close - at - 2), style, custom, plain);
            } else {
                // Made at the first number and used again for the later ones in this text.
                if (!latin) addOption(LTOption::FONT_EN, latin.emplace(plain));
                const std::string_view run = std::string_view(text).substr(at, end - at);
                // What a player wrote keeps its "50%" as typed.
                addText(input.isLiteral ? std::string(run) : withPercent(run), *latin);
            }
            from = at = end;
        }
        addText(std::string_view(text).substr(from), plain);
    }

    void addText(std::string_view text, const TextStyle& style) {
        // addMixed() clears fontMix in its copy of the style before it calls back, and so the
        // parts reach the code below.
        if (style.fontMix) return addMixed(text, style);
        if (text.empty()) return;
        const TextStyle& other = LTOption::defaultFont();
        const auto either = [](std::string_view own, std::string_view normal) {
            return own.empty() ? normal : own;
        };
        // Fields that the style leaves empty come from the default font. Any lookup but "device"
        // means an embedded font, any weight but "bold" means 400, and a missing colour means
        // black.
        pieces.emplace_back(
            TextRun{std::string(text),
                    {.family = std::string(regionalFont(either(style.fontFamily, other.fontFamily))),
                     .embedded = either(style.fontLookup, other.fontLookup) != "device",
                     .weight = either(style.fontWeight, other.fontWeight) == "bold" ? 700 : 400,
                     .size = double(style.size),
                     .rgb = style.color.value_or(0)},
                    writtenByPlayer});
    }

private:
    // Starts a new run where the script changes. Spaces and punctuation have no font of their own
    // and stay in the current run: "Hi, мир" gives "Hi, " with FONT_EN and "мир" with FONT_RU.
    void addMixed(std::string_view text, TextStyle style) {
        style.fontMix = false;
        const char* font = nullptr;
        std::string part;
        for (const char32_t letter : fromUtf8(text)) {
            const char* own = fontOf(letter);
            // Compares addresses, not text. This works because fontOf() returns each font name
            // from a single place.
            if (own && own != font) {
                addText(part, style);
                part.clear();
                font = own;
                if (const TextStyle* entry = LTOption::style(own)) applyOverrides(*entry, style);
            }
            part += toUtf8(letter);
        }
        addText(part, style);
    }

    void addAmount(const std::string& text, std::string_view styleName, const LTOptions& custom) {
        const TextStyle style = resolve(styleName, custom);
        const auto picture = make<UIImageNumber2D>();
        // Pictures are always grouped with a comma, whereas LTNumber() uses the mark of the
        // language.
        const std::string digits = grouped(text, ",");
        // isAmount() decides first, so a style name that contains both "number." and "item" is
        // drawn as an amount.
        if (isAmount(styleName))
            picture->setNum(digits, style.type, style.mode, style.icon, style.number_color);
        else
            picture->setItemNum(digits, std::string(style.type), style.mode, style.icon, style.number_color);
        // The size is read only now, after the picture has received its digits.
        pieces.emplace_back(TextInline{picture,
                                       picture->width(),
                                       picture->height(),
                                       {.baseline = TextFormat::Baseline::IdeographicBottom}});
    }

    // Tries the built-in names first, then the icons and last the caller's values, so a value
    // named "playername" has no effect.
    void addPlaceholder(std::string_view name, std::string_view style, const LTOptions& custom,
                        const TextStyle& plain) {
        // Adds `text` in the plain style with another colour. The flag can go back to false
        // afterwards, since placeholders are replaced only in texts that aren't literal.
        const auto special = [&](const std::string& text, const char* color) {
            TextStyle colored = plain;
            addOption(color, colored);
            writtenByPlayer = true;  // the player may have chosen the name
            addText(text, colored);
            writtenByPlayer = false;
        };
        if (name == "playername")
            return special(LTName(Player::current().nickName()), LTOption::COLOR_LIGHTYELLOW);
        if (name == "roleid")
            return special(std::to_string(Player::current().roleId()), LTOption::COLOR_LIGHTBLUE);
        // Exactly one character follows "key_": "key_W" shows the label of the key W.
        if (name.size() == 5 && name.starts_with("key_")) return addText(keyLabel(name[4]), plain);
        if (name == "brakmoor") return special(LTString("BRAKMOOR"), LTOption::COLOR_LIGHTYELLOW);
        if (name == "RANK") {
            // Without player data the text of rank 0 is shown.
            const auto* player = GameQueries::current().xAttributeInfo();
            return special(LTString("RANK_" + std::to_string(player ? player->rank_level : 0)),
                           LTOption::COLOR_LIGHTYELLOW);
        }
        for (const auto& [icon, number] : IconStyles) {
            if (name == icon) return addAmount("1", number, LTOption::NUMBER_ICON_ONLY);
        }
        if (const LTValue* value = find(name)) {
            // The inner Formatter has no values, so values can't refer to each other without end:
            // an unknown placeholder inside a value shows its name. The value's own literal flag
            // decides whether it is searched for placeholders at all.
            Formatter inner;
            inner.format(value->value, value->style.empty() ? style : value->style,
                         value->custom.value_or(custom));
            std::ranges::move(inner.pieces, std::back_inserter(pieces));
        } else if (!dropsUnknown) {
            // Shows the bare name without "#{" and "}".
            TextStyle latin = plain;
            addOption(LTOption::FONT_EN, latin);
            addText(name, latin);
        }
    }

    const LTValue* find(std::string_view name) const {
        for (const LTValues& some : values) {
            if (const auto found = some.find(name); found != some.end()) return &found->second;
        }
        return nullptr;
    }
};

// Adds the alignment after all other pieces. The style is resolved with the options again, since
// an option such as "ALIGN_LEFT" may have set it.
LTPieces finish(Formatter formatter, const LTInput& input, std::string_view style, const LTOptions& custom) {
    formatter.format(input, style, custom);
    if (const std::string_view align = resolve(style, custom).align; !align.empty())
        formatter.pieces.emplace_back(std::string(align));
    return std::move(formatter.pieces);
}

}  // namespace

// With a single map, a placeholder without a value shows its name; the variant with several maps
// drops it.
LTPieces LT(const LTInput& input, std::string_view style, const LTOptions& custom, const LTValues& values) {
    return finish({.values = {&values, 1}}, input, style, custom);
}
LTPieces LT(const LTInput& input, std::string_view style, const LTOptions& custom,
            const std::vector<LTValues>& values) {
    return finish({.values = values, .dropsUnknown = true}, input, style, custom);
}
// Adds the text as it stands: placeholders, percent signs and numbers get no special treatment
// here.
LTPieces LT(const LTInput& input, const TextStyle& style) {
    Formatter formatter;
    formatter.addText(input.text, style);
    if (!style.align.empty()) formatter.pieces.emplace_back(std::string(style.align));
    return formatter.pieces;
}

// Copies the alignment words as well, so they can also stand between the texts and not only at the
// end.
LTPieces joined(std::initializer_list<LTPieces> texts) {
    LTPieces all;
    for (const LTPieces& text : texts) all.insert(all.end(), text.begin(), text.end());
    return all;
}

std::string LTString(const std::string& key) { return LTOption::getString(key); }
std::string LTName(const std::string& nickname) {
    return nickname == "SERVER_ROOKIE" || nickname == "NEW_NICKNAME" ? LTString(nickname) : nickname;
}
std::string LTColor(std::string_view style) { return LTOption::getColor(style); }
std::string LTNumber(const LTInput& text) { return grouped(text.text, LTOption::groupMark()); }
// "ß" becomes two letters, so it is handled here and not in capital(), which returns just one:
// "straße" gives "STRASSE".
std::string LTCapitals(std::string_view text) {
    std::string capitals;
    for (const char32_t letter : fromUtf8(text))
        capitals += letter == U'\u00DF' ? "SS" : toUtf8(capital(letter));
    return capitals;
}

// Formats each part with its own call of LT(), so the parts can differ in style, and each may
// bring its own alignment word.
LTPieces LTReplace(const std::string& key, std::string_view style, const LTOptions& custom,
                   const std::vector<TextInfo>& parms) {
    LTPieces pieces;
    const auto add = [&](const std::string& text, std::string_view ownStyle, const LTOptions& own) {
        std::ranges::move(LT(text, ownStyle, own), std::back_inserter(pieces));
    };
    const std::string text = LTString(key);
    size_t at = 0;
    for (size_t open; (open = text.find("#{", at)) != std::string::npos;) {
        if (open > at) add(text.substr(at, open - at), style, custom);
        const size_t close = text.find('}', open);
        // Without a closing brace the rest of the text is left out.
        if (close == std::string::npos) return pieces;
        for (const TextInfo& parm : parms) {
            // These keys include the braces, as in "#{count}", unlike the names in LTValues. The
            // search doesn't stop at a match, so a key that occurs twice adds both texts.
            if (parm.key == text.substr(open, close + 1 - open))
                add(parm.target, parm.style, LTOptions(parm.custom.begin(), parm.custom.end()));
        }
        at = close + 1;
    }
    if (at < text.size()) add(text.substr(at), style, custom);
    return pieces;
}
