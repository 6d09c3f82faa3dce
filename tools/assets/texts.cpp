#include <map>
#include <set>

#include "Assets.h"

// The texts lie in one folder a language, in as many files as please: {"KEY": "text", ...}. What a language
// lacks is shown in English.

namespace {

constexpr std::string_view Languages[]{"en", "de", "es",    "fr", "it",    "ja",
                                       "ko", "ru", "pt_br", "tr", "zh_cn", "zh_tw"};

using Texts = std::map<std::string, std::string, std::less<>>;

void add(Texts& texts, const Source& source) {
    const Json file = readJson(source);
    for (const auto& [key, text] : file.object()) {
        if (!text.isText()) throw Error(source.name + ": " + key + " is no text");
        if (!texts.emplace(key, text.text()).second)
            throw Error(source.name + ": " + key + " is there twice");
    }
}

}  // namespace

ASSETS_TOGETHER(texts, "texts", ".json") {
    std::map<std::string, Texts, std::less<>> languages;
    for (const std::string_view code : Languages) languages[std::string(code)];
    for (const Source& source : sources) {
        const auto texts = languages.find(source.name.substr(0, source.name.find('/')));
        if (texts == languages.end()) throw Error(source.name + " lies in no language's folder");
        add(texts->second, source);
    }
    const Texts& english = languages["en"];
    for (const auto& [code, texts] : languages) {
        for (const auto& [key, text] : texts) {
            if (!english.contains(key)) throw Error(key + " exists in " + code + ", but not in English");
        }
        Json::Array rows;
        for (const auto& [key, text] : english) {
            const auto own = texts.find(key);
            rows.emplace_back(Json::Array{key, own == texts.end() ? text : own->second});
        }
        const std::string name = "string_" + code;
        const Json table = Json::Object{{"name", name},
                                        {"version", 1},
                                        {"update", ""},
                                        {"field", Json::Array{"keyword", code}},
                                        {"data", std::move(rows)}};
        out.ship("assets/db/" + name + ".db", span(table.write()));
    }
}
