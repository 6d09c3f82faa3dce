#include "Assets.h"

namespace {

// Returns the line of the first mistake, which the parser doesn't report. Most often a comma is missing
// there, or there is one too many.
int firstMistake(std::string_view text) {
    int line = 1;
    enum { Open, Separator, Value } last = Separator;
    for (size_t at = 0; at < text.size(); ++at) {
        const char c = text[at];
        if (c == '\n') ++line;
        if (c <= ' ') continue;
        const bool opens = c == '{' || c == '[', closes = c == '}' || c == ']',
                   separates = c == ',' || c == ':';
        if (separates ? last != Value : closes ? last == Separator : last == Value) return line;
        last = opens ? Open : separates ? Separator : Value;
        if (opens || closes || separates) continue;
        if (c == '"') {
            while (++at < text.size() && text[at] != '"') at += text[at] == '\\';
        } else {
            while (at + 1 < text.size() && (std::isalnum(text[at + 1]) || text[at + 1] == '.')) ++at;
        }
    }
    return line;
}

void shipJson(const Source& source, const std::string& folder, Output& out) {
    out.ship(folder + source.name + ".json", span(readJson(source).write()));
}

}  // namespace

Json readJson(const Source& source) {
    auto document = Json::parse(source.text);
    if (!document)
        throw Error(source.name + " is not valid JSON: the first mistake is in line " +
                    std::to_string(firstMistake(source.text)));
    if (!document->isObject()) throw Error(source.name + " is not a JSON object");
    return std::move(*document);
}

ASSETS(styles, "styles", ".json") { shipJson(sources[0], "assets/ui/style/", out); }
// Data files that belong to the pictures in the same folder.
ASSETS(notes, "pictures", ".json") { shipJson(sources[0], "assets/", out); }

// Animated artwork for runtime/display/Clip.h. It is installed with the client and never downloaded.
ASSETS(clips, "clips", ".json") {
    out.shipPlain("clips/" + sources[0].name + ".json", span(readJson(sources[0]).write()));
}
