#include <charconv>
#include <cmath>

#include "runtime/base/JsonView.h"

#include <simdjson.h>

#include "runtime/base/Unicode.h"

namespace {

// Returns 0xD800 or 0xDC00 if the text begins with an escaped first or second half of a surrogate pair, else
// 0.
uint32_t surrogateAt(std::string_view text) {
    uint32_t code = 0;
    if (text.size() < 6 || !text.starts_with("\\u")) return 0;
    std::from_chars(text.data() + 2, text.data() + 6, code, 16);
    return (code & 0xF800) == 0xD800 ? code & 0xFC00 : 0;
}

// Rewrites a number that is too large for 64 bits, or for a double, so that the parser reads the nearest
// double.
std::string fitted(const std::string& number) {
    char* end = nullptr;
    const double value = std::strtod(number.c_str(), &end);
    if (*end) return number;
    if (std::isinf(value)) return value < 0 ? "-1.7976931348623157e308" : "1.7976931348623157e308";
    int64_t whole;
    uint64_t natural;
    const bool fits = (value < 0 ? std::from_chars(number.data(), end, whole)
                                 : std::from_chars(number.data(), end, natural))
                          .ec == std::errc();
    return fits || number.find_first_of(".eE") != number.npos ? number : number + ".0";
}

// Replaces valid JSON that the parser refuses, such as half an emoji at the end of a shortened name or a
// number beyond 64 bits. Otherwise the whole text would be lost.
std::string repaired(std::string_view text) {
    std::string out;
    for (bool quoted = false; !text.empty();) {
        size_t size = quoted && text[0] == '\\' ? 2 : 1;
        if (const uint32_t half = quoted ? surrogateAt(text) : 0) {
            size = half == 0xD800 && surrogateAt(text.substr(6)) == 0xDC00 ? 12 : 6;
            out += size == 12 ? text.substr(0, size) : "\\uFFFD";
        } else if (!quoted && (text[0] == '-' || (text[0] >= '0' && text[0] <= '9'))) {
            size = text.find_first_not_of("+-.0123456789eE");
            out += fitted(std::string(text.substr(0, size)));
        } else {
            quoted ^= text[0] == '"';
            out += text.substr(0, size);
        }
        text.remove_prefix(std::min(size, text.size()));
    }
    return out;
}

}  // namespace

struct JsonReader::Parser {
    simdjson::dom::parser parser;
    simdjson::dom::document document;
};

JsonReader::JsonReader() : _parser(std::make_unique<Parser>()) {
    constexpr size_t DeepestNesting = 64;
    if (_parser->parser.allocate(0, DeepestNesting)) throw std::bad_alloc();
}
JsonReader::~JsonReader() = default;

std::optional<JsonView> JsonReader::read(std::string_view text) {
    if (text.empty()) return std::nullopt;  // the parser would copy from a null pointer
    auto& [parser, document] = *_parser;
    auto error = parser.parse_into_document(document, text.data(), text.size()).error();
    if (error) error = parser.parse_into_document(document, repaired(toUtf8(fromUtf8(text)))).error();
    if (error) return std::nullopt;
    _laid = {document.tape.get(), reinterpret_cast<const char*>(document.string_buf.get())};
    return JsonView(&_laid, _laid.values + 1);  // the first word only marks the start of the document
}
