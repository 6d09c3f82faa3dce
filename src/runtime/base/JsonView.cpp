#include "runtime/base/JsonView.h"

#include <simdjson.h>

#include "runtime/base/Unicode.h"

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
    if (text.empty()) return std::nullopt;  // which the parser would copy from nowhere
    auto& [parser, document] = *_parser;
    auto error = parser.parse_into_document(document, text.data(), text.size()).error();
    if (error == simdjson::UTF8_ERROR) {  // a name cut within a character must not cost the whole text
        error = parser.parse_into_document(document, toUtf8(fromUtf8(text))).error();
    }
    if (error) return std::nullopt;
    _laid = {document.tape.get(), reinterpret_cast<const char*>(document.string_buf.get())};
    return JsonView(&_laid, _laid.values + 1);  // behind the word that closes the whole
}
