/*
 * Builds the web addresses of the legal and help pages. Each public method names a page, a path on
 * the resource server and, where needed, the column of language codes which that site uses;
 * address() then fills the placeholders for the current language.
 */
#include "screens/settings/LegalPages.h"

#include <algorithm>

#include "content/LTOption.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/ServiceKeys.h"

namespace {

// Each site uses its own language codes.
struct Variant {
    std::string_view code;
    const char *legal, *privacy, *help, *region = "OTHER";
};
// The first entry must stay English, as address() falls back to it for unlisted languages. Entries
// without a fifth value have the region OTHER.
constexpr Variant Variants[] = {
    {"en", "en", "EN", "en-gb"},     {"de", "de", "DE", "de-de"},    {"it", "it", "IT", "it-it"},
    {"fr", "fr", "FR", "fr-fr"},     {"es", "es", "ES", "es-es"},    {"tr", "tr", "TR", "en-tr"},
    {"ko", "ko", "KO", "ko-kr"},     {"ja", "ja", "JP", "ja-jp"},    {"ru", "ru", "RU", "ru-ru"},
    {"zh-cn", "sc", "ZHS", "zh-tw"}, {"zh-tw", "tc", "EN", "zh-tw"}, {"pt-br", "pt", "BR", "pt-pt", "GM"}};

std::string address(const std::string& page, const std::string& path,
                    const char* Variant::* language = &Variant::legal) {
    // The code must match exactly, including its case.
    const Variant* found = std::ranges::find(Variants, LTOption::getCurrentLanguageCode(), &Variant::code);
    const Variant& variant = found != std::end(Variants) ? *found : Variants[0];
    // The placeholders are replaced after the lookup, so a pattern from ServiceKeys may use them,
    // too. For pt-br, the path of eula() becomes /legal/eula/pt/GM; for de, it becomes
    // /legal/eula/de/OTHER.
    const std::string pattern = ServiceKeys::get("page." + page, Configuration::resourceServer() + path);
    return replaceAll(replaceAll(pattern, "$LANGUAGE", variant.*language), "$REGION", variant.region);
}

}  // namespace

std::string LegalPages::eula() { return address("eula", "/legal/eula/$LANGUAGE/$REGION"); }
std::string LegalPages::terms() {
    return Configuration::isAndroidCN() ? address("own_terms", "/legal/terms")
                                        : address("terms", "/legal/terms/$LANGUAGE");
}
std::string LegalPages::getTRUSTeURI() {
    return Configuration::isAndroidCN() ? address("own_privacy", "/legal/privacy")
                                        : address("privacy", "/legal/privacy/$LANGUAGE", &Variant::privacy);
}
std::string LegalPages::imprint() { return address("imprint", "/legal/imprint"); }
std::string LegalPages::help() { return address("help", "/help/$LANGUAGE", &Variant::help); }
