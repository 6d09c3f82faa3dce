#pragma once
#include <bit>
#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <string_view>

// A JSON value in the parser's own buffer, for reading long texts straight into records: nothing is copied or
// allocated. (Json is easier to use for everything else.)
//
//     for (JsonView item = array.first(); !item.over(); item = item.next()) ...
//
// In an object, each key is followed by its value. Views are valid until their reader reads again.
class JsonView {
public:
    enum class Kind : uint8_t {
        Null = 'n',
        True = 't',
        False = 'f',
        Int = 'l',
        UInt = 'u',  // only numbers too large for Int
        Real = 'd',
        Text = '"',
        Array = '[',
        Object = '{'
    };

    Kind kind() const { return static_cast<Kind>(*_at >> 56); }
    int64_t integer() const { return static_cast<int64_t>(_at[1]); }
    uint64_t unsignedInteger() const { return _at[1]; }
    double real() const { return std::bit_cast<double>(_at[1]); }
    std::string_view text() const {
        const char* start = _laid->texts + payload();
        uint32_t size;
        std::memcpy(&size, start, sizeof size);
        return {start + sizeof size, size};
    }
    size_t size() const { return payload() >> 32; }  // number of items or members, at most 2^24 - 1

    JsonView first() const { return {_laid, _at + 1}; }
    JsonView next() const {
        switch (kind()) {
            case Kind::Array:
            case Kind::Object:
                return {_laid, _laid->values + static_cast<uint32_t>(payload())};
            case Kind::Int:
            case Kind::UInt:
            case Kind::Real:
                return {_laid, _at + 2};
            default:
                return {_laid, _at + 1};
        }
    }
    bool over() const { return *_at >> 56 == ']' || *_at >> 56 == '}'; }

private:
    friend class JsonReader;
    // A parsed document in simdjson's "tape" format.
    struct Laid {
        const uint64_t* values;
        const char* texts;
    };
    JsonView(const Laid* laid, const uint64_t* at) : _laid(laid), _at(at) {}
    uint64_t payload() const { return *_at & 0x00FFFFFFFFFFFFFF; }

    const Laid* _laid;
    const uint64_t* _at;
};

// Parses JSON texts. Reuses its buffers, so reading a text invalidates the views of the previous one.
class JsonReader {
public:
    JsonReader();
    ~JsonReader();
    std::optional<JsonView> read(std::string_view text);  // nullopt if invalid or nested deeper than 64

private:
    struct Parser;
    std::unique_ptr<Parser> _parser;
    JsonView::Laid _laid{};
};
