/*
 * Builds small HTML pages from a fixed table. webPage() returns the first entry that fits the
 * path, or nothing, so that the caller can look elsewhere.
 */
#include "peers/content/WebPages.h"

namespace {

// Titles and texts are put into the page without escaping, so a "<" or "&" in them would be read
// as markup.
constexpr struct {
    const char *path, *title, *text;
} Pages[] = {
    {"/help", "Help and support",
     "The question mark of each battle explains its rules. If something does not work, restart the game "
     "first. If that does not help, write to support@pennaril.example, and include your player ID."},
    {"/legal/eula", "License agreement",
     "You may install and play Brakmoor on as many of your devices as you like. It comes as it is."},
    {"/legal/terms", "Terms of service",
     "Be fair to the other commanders. Names, notices and messages that insult or deceive are removed."},
    {"/legal/privacy", "Privacy policy",
     "The game hall keeps your progress, your purchases, and what you write to others. "
     "Other commanders see your name, your flag, your tanks and your results."},
    {"/legal/imprint", "Impressum", "Brakmoor is made by Yarrowin Games and published by Pennaril."},
};

}  // namespace

std::optional<std::string> webPage(const std::string& path) {
    for (const auto& page : Pages) {
        const std::string start = page.path;
        // The slash keeps "/helpers" from matching "/help", while "/help/en" does match. What
        // follows the slash is ignored, so every language gets the same text.
        if (path != start && !path.starts_with(start + "/")) continue;
        // HTML allows the closing tags of the paragraph and the body to be omitted, so the text
        // can come last.
        return "<!doctype html><meta charset=\"utf-8\"><meta name=\"viewport\" "
               "content=\"width=device-width\">"
               "<title>Brakmoor</title>"
               "<body style=\"max-width:36em;margin:3em auto;padding:0 1em;font:1.1em/1.5 sans-serif\"><h1>" +
               std::string(page.title) + "</h1><p>" + page.text;
    }
    return std::nullopt;
}
