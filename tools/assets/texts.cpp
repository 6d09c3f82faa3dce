#include <map>
#include <regex>
#include <set>

#include "Assets.h"

// Each language has a folder with any number of files: {"KEY": "text", ...}. A text that is not translated
// yet is shipped in English, and tests/content/TextKeysTest.cpp lists it.

namespace {

struct Text {
    std::string text, file;
};
using Texts = std::map<std::string, Text, std::less<>>;

void add(Texts& texts, const Source& source) {
    const Json file = readJson(source);
    const std::string name = source.name.substr(source.name.find('/') + 1);
    for (const auto& [key, text] : file.object()) {
        if (!text.isText()) throw Error(source.name + ": " + key + " is no text");
        if (!texts.emplace(key, Text{text.text(), name}).second)
            throw Error(source.name + ": " + key + " is there twice");
    }
}

// Returns all placeholders, "#{name}", with repetitions. Languages name a discount either by the percentage
// that is taken off, or by the tenths of the price that are paid. Both placeholders count as the same.
std::multiset<std::string> placeholders(const std::string& text) {
    static const std::regex placeholder(R"(#\{[^}]*\})"), tenths("discount_cn");
    const std::string same = std::regex_replace(text, tenths, "discount_en");
    return {std::sregex_token_iterator(same.begin(), same.end(), placeholder), std::sregex_token_iterator()};
}

// Returns the mistakes in a language, each with the file in which to correct it.
std::string faults(const std::string& language, const Texts& texts, const Texts& english) {
    std::string faults;
    const auto add = [&](const std::string& file, const std::string& fault) {
        faults += "\n  assets/texts/" + language + "/" + file + ".json: " + fault;
    };
    for (const auto& [key, text] : texts) {
        const auto original = english.find(key);
        if (original == english.end())
            add(text.file, "English has no " + key);
        else if (placeholders(text.text) != placeholders(original->second.text))
            add(text.file, key + " has other placeholders");
    }
    return faults;
}

}  // namespace

ASSETS_TOGETHER(texts, "texts", ".json") {
    std::map<std::string, Texts, std::less<>> languages;
    for (const Source& source : sources) add(languages[source.name.substr(0, source.name.find('/'))], source);
    const Texts english = languages["en"];
    std::string all;
    for (const auto& [code, texts] : languages) all += faults(code, texts, english);
    if (!all.empty()) throw Error("the languages differ:" + all);
    for (auto& [code, texts] : languages) {
        texts.insert(english.begin(), english.end());  // only the keys that are missing
        Json::Array rows;
        for (const auto& [key, text] : texts) rows.emplace_back(Json::Array{key, text.text});
        const std::string name = "string_" + code;
        const Json table = Json::Object{{"name", name},
                                        {"version", 1},
                                        {"update", ""},
                                        {"field", Json::Array{"keyword", code}},
                                        {"data", std::move(rows)}};
        out.ship("assets/db/" + name + ".db", span(table.write()));
    }
}
