#include <map>
#include <regex>
#include <set>

#include "Assets.h"

// The texts lie in one folder a language, in as many files as please: {"KEY": "text", ...}. Every language
// has all that English has: one that is not whole yet does not belong here.

namespace {

using Texts = std::map<std::string, std::string, std::less<>>;

void add(Texts& texts, const Source& source) {
    const Json file = readJson(source);
    for (const auto& [key, text] : file.object()) {
        if (!text.isText()) throw Error(source.name + ": " + key + " is no text");
        if (!texts.emplace(key, text.text()).second)
            throw Error(source.name + ": " + key + " is there twice");
    }
}

// "#{name}", however often. A discount is told in two ways: as what is taken off, or as the tenths that are
// paid.
std::multiset<std::string> placeholders(const std::string& text) {
    static const std::regex placeholder(R"(#\{[^}]*\})"), tenths("discount_cn");
    const std::string same = std::regex_replace(text, tenths, "discount_en");
    return {std::sregex_token_iterator(same.begin(), same.end(), placeholder), std::sregex_token_iterator()};
}

void compare(const std::string& language, const Texts& texts, const Texts& english) {
    std::string faults;
    for (const auto& [key, text] : texts) {
        if (!english.contains(key)) faults += "\n  English has no " + key;
    }
    for (const auto& [key, text] : english) {
        const auto own = texts.find(key);
        if (own == texts.end())
            faults += "\n  it lacks " + key;
        else if (placeholders(own->second) != placeholders(text))
            faults += "\n  " + key + " has other placeholders";
    }
    if (!faults.empty()) throw Error("the texts in " + language + " differ from the English ones:" + faults);
}

}  // namespace

ASSETS_TOGETHER(texts, "texts", ".json") {
    std::map<std::string, Texts, std::less<>> languages;
    for (const Source& source : sources) add(languages[source.name.substr(0, source.name.find('/'))], source);
    const Texts& english = languages["en"];
    for (const auto& [code, texts] : languages) {
        compare(code, texts, english);
        Json::Array rows;
        for (const auto& [key, text] : texts) rows.emplace_back(Json::Array{key, text});
        const std::string name = "string_" + code;
        const Json table = Json::Object{{"name", name},
                                        {"version", 1},
                                        {"update", ""},
                                        {"field", Json::Array{"keyword", code}},
                                        {"data", std::move(rows)}};
        out.ship("assets/db/" + name + ".db", span(table.write()));
    }
}
