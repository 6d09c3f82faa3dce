/*
 * Keeps the language code, the strings of that language and the text styles in one Localisation
 * object, which the static methods of LTOption share. init() loads the base style sheet,
 * initLanguage() chooses the language, and setLanguage() puts that language's sheet over the base
 * and requests its strings. The order matters, since later sheets replace styles of the same name.
 * Until the strings arrive, getString() returns the keys themselves.
 */
#include "content/LTOption.h"

#include <unordered_set>

#include "content/FileCheck.h"
#include "content/StaticDataMapping.h"
#include "data/Tables.h"
#include "data/rows/TextRows.h"
#include "runtime/base/Json.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/AssetFile.h"
#include "shell/LocalData.h"
#include "shell/Texts.h"

namespace {

// Languages with a non-Latin script have their own style sheet.
std::string_view sheetOf(std::string_view language) {
    // Compares only the beginning, so "zh-tw" and "zh-cn" share the sheet "zh". Other languages,
    // such as "de", use the English one.
    for (const std::string_view letters : {"ru", "ko", "ja", "zh"}) {
        if (language.starts_with(letters)) return letters;
    }
    return LTOption::CODE_EN;
}
bool isKnown(const std::string& language) {
    const auto languages = ::table<DB_LANGUAGE_LIST>();
    // The language may be checked before the table is loaded, and an empty table would make every
    // code unknown.
    if (languages->empty()) StaticDataMapping::instance()->syncLoadMapping("language_list");
    return languages->find(&DB_LANGUAGE_LIST::code, language) != nullptr;
}

// Together with equal_to<>, `is_transparent` lets find() take a string_view without building a
// string.
struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
};
template <class T>
using Named = std::unordered_map<std::string, T, Hash, std::equal_to<>>;

// Stores each string of the styles only once, since a style is copied for every text.
std::string_view keep(std::string_view word) {
    // Elements of an unordered_set don't move when it grows, and none are removed here, so the
    // returned views stay valid.
    static std::unordered_set<std::string, Hash, std::equal_to<>> words;
    const auto found = words.find(word);
    return found == words.end() ? *words.emplace(word).first : *found;
}

struct Localisation : Single<Localisation>, Tracked, Texts {
    std::string current = LTOption::CODE_EN;  // language code
    // Empty until the first strings arrive. After a change of language the old strings stay until
    // takeTexts() replaces them.
    std::optional<Named<std::string>> texts;
    std::optional<Callback<>> done;
    Named<TextStyle> styles;
    TextStyle defaults;
    // Must not be 0, since the grouping of digits divides by it.
    uint32_t commaSpacing = 3;

    Localisation() { setCurrent(this); }
    static Localisation& get() { return instance() ? *instance() : create(); }

    std::string languageCode() const override { return LTOption::getCurrentLanguageCode(); }
    std::string text(const std::string& key) const override { return LTOption::getString(key); }

    // Loads the installed style sheet and then the downloaded one over it. If the downloaded one lacks a
    // style, the installed one is used, since a text without its style can't be shown.
    void merge(const std::string& file) {
        const std::string name = "assets/ui/style/" + file + ".json";
        const auto installed = assetFiles().syncLoadFileFromAppFolder(name);
        const auto stored = assetFiles().syncLoadFileFromCacheFolder(name);
        installed ? add(*installed) : logLine("[LTOption] missing file: " + name);
        // The stored sheet is checked before it is added, so a damaged one can't replace installed
        // styles.
        if (stored && fitsName(name, *stored))
            add(*stored);
        else
            assetFiles().syncDeleteDamagedFile(name);
    }
    // A style in `file` completely replaces an existing style of the same name.
    void add(const Bytes& file) {
        const Json sheet = Json::parse(view(file)).value_or(Json());
        // Members that are objects are styles. The others describe the sheet itself and are read
        // below.
        for (const auto& [name, value] : sheet.object()) {
            if (value.isObject()) styles[name] = readStyle(value);
        }
        const TextStyle own = readStyle(sheet);
        // A sheet that names no font of its own keeps the default font of the sheet before it.
        if (!own.fontFamily.empty()) defaults = own;
        if (const uint32_t spacing = toU32(sheet["COMMA_SPACING"].number())) commaSpacing = spacing;
    }

    // "zh-tw" gives "string_zh_tw".
    std::string table() const { return "string_" + replaceAll(current, "-", "_"); }
    void takeTexts() {
        // Discards the strings of the previous language, including those from setString().
        texts.emplace();
        for (const auto& row : *::table<DB_STRING>(table())) (*texts)[row->keyword] = row->text;
        // Empties `done` before the call, so it runs only once and may itself call setLanguage()
        // with a new callback.
        if (const auto call = std::exchange(done, {})) (*call)();
    }
};

}  // namespace

TextStyle readStyle(const Json& style) {
    TextStyle read;
    read.size = toU32(style["size"].number());
    // The colour is hexadecimal without "#". It stays unset if the field is empty, so that
    // "000000" still means black.
    if (const std::string& color = style["color"].text(); !color.empty())
        read.color = static_cast<uint32_t>(std::strtoul(color.c_str(), nullptr, 16));
    const auto word = [&](const char* field) { return keep(style[field].text()); };
    read.align = word("align");
    read.fontFamily = word("fontFamily");
    read.fontLookup = word("fontLookup");
    read.fontWeight = word("fontWeight");
    read.fontMix = style["fontMix"].boolean();
    read.type = word("type");
    read.mode = word("mode");
    read.icon = word("icon");
    read.number_color = word("number_color");
    return read;
}

// Only the ALIAS entries of StyleNames.h get into the map, since STYLE expands to nothing. Any
// other name is returned itself, as a view of the caller's text.
std::string_view LTOption::constant(std::string_view name) {
    static const std::unordered_map<std::string_view, std::string_view> others{
#define STYLE(name)
#define ALIAS(name, value) {#name, value},
#include "content/StyleNames.h"
#undef STYLE
#undef ALIAS
    };
    const auto found = others.find(name);
    return found == others.end() ? name : found->second;
}

void LTOption::init() { Localisation::get().merge("base"); }

void LTOption::initLanguage() {
    std::string code = LocalData::loadString(LocalData::LANGUAGE_CODE);
    // A saved choice takes precedence over the language of the device, whose code is converted to
    // small letters.
    if (code.empty()) {
        code = rt().app.language();
        std::ranges::transform(code, code.begin(), [](char c) { return std::tolower(c); });
    }
    setCurrentLanguageCode(code == "pt" ? CODE_PT_BR : code);
}

void LTOption::setCurrentLanguageCode(const std::string& code, bool save) {
    Localisation& here = Localisation::get();
    // Must come before `current` changes, since table() derives the name of the old table from it.
    tables().removeMapping(here.table());
    // An unknown code becomes English, and this result is saved, not the code that was asked for.
    here.current = isKnown(code) ? code : CODE_EN;
    if (save) LocalData::saveString(LocalData::LANGUAGE_CODE, here.current);
}

const std::string& LTOption::getCurrentLanguageCode() { return Localisation::get().current; }

void LTOption::setLanguage(std::optional<Callback<>> done) {
    Localisation& here = Localisation::get();
    here.merge(std::string(sheetOf(here.current)));
    // Without a new callback, one that is still waiting is kept and runs when the strings arrive.
    if (done) here.done = std::move(done);
    // Ignores these texts if the player has selected another language while they were loading.
    StaticDataMapping::instance()->loadMapping(here.table(), Callback<>(&here, [&here, asked = here.current] {
                                                   if (here.current == asked) here.takeTexts();
                                               }));
}

std::string LTOption::getString(const std::string& key) {
    const auto& texts = Localisation::get().texts;
    if (!texts) return key;
    const auto found = texts->find(key);
    // An empty text counts as missing, so the key is shown in its place.
    return found == texts->end() || found->second.empty() ? key : found->second;
}

void LTOption::setString(const std::string& key, const std::string& text) {
    auto& texts = Localisation::get().texts;
    // Has no effect before the strings are loaded.
    if (texts && !key.empty() && !text.empty()) (*texts)[key] = text;
}

std::string LTOption::getColor(std::string_view name) {
    const TextStyle* found = style(name);
    // Holds "#", six digits and the final zero; the mask below keeps the number to six digits. An
    // unknown style gives "#000000".
    char text[8];
    std::snprintf(text, sizeof text, "#%06X", found ? found->color.value_or(0) & 0xFFFFFF : 0);
    return text;
}

uint32_t LTOption::getSize(std::string_view name) {
    const TextStyle* found = style(name);
    return found ? found->size : 1;
}

const TextStyle* LTOption::style(std::string_view name) {
    const auto& styles = Localisation::get().styles;
    const auto found = styles.find(name);
    // The pointer stays valid when more styles are added, but a later sheet may overwrite the
    // style it points to.
    return found == styles.end() ? nullptr : &found->second;
}
const TextStyle& LTOption::defaultFont() { return Localisation::get().defaults; }
uint32_t LTOption::commaSpacing() { return Localisation::get().commaSpacing; }
std::string LTOption::groupMark() {
    const std::string mark = getString("GROUP_MARK");
    // getString() returns the key if the language defines no mark, and then a comma is used.
    return mark == "GROUP_MARK" ? "," : mark;
}
