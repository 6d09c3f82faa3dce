/*
 * Walks a record's field descriptions and appends its values as JSON to one reused buffer. Records
 * become objects; lists go through `columns`, which calls `value` again for each element's fields,
 * so lists can be nested.
 */
#include "net/JSONEncoder.h"

#include <cmath>

#include "runtime/base/Json.h"
#include "runtime/base/Numbers.h"

using field::Kind;

std::string_view JSONEncoder::getString(const XMO_Interface& value, const DataType::Names* aliasMap) {
    _text.clear();
    _aliases = aliasMap;
    // The cast to void gives the start of the complete object, from which the fields are located,
    // even if the base class lies elsewhere in it.
    record(value.recordType(), dynamic_cast<const void*>(&value));
    return _text;
}

void JSONEncoder::key(const field::Field& field) {
    std::string_view name = field.name;
    if (_aliases) {
        const auto alias = _aliases->find(name);
        if (alias != _aliases->end()) name = alias->second;
    }
    // Names are written without escaping, so they must not contain quotes or backslashes.
    _text.append(1, '"').append(name).append("\":");
}

void JSONEncoder::record(const field::Type& type, const void* record) {
    _text += '{';
    for (const field::Field& field : type.fields) {
        if (&field != type.fields.data()) _text += ',';
        key(field);
        value(field, field::at(field, record));
    }
    _text += '}';
}

// A list is sent as one array per field, with the values of all elements.
void JSONEncoder::columns(const field::Field& list, const void* elements) {
    const size_t size = list.access->size(elements);
    const field::Type& type = list.element();
    _text += '{';
    // An empty list is written as {} without any keys. Two elements with a=1, b=2 and a=3, b=4
    // become {"a":[1,3],"b":[2,4]}.
    for (const field::Field& field : size ? type.fields : std::span<const field::Field>()) {
        if (&field != type.fields.data()) _text += ',';
        key(field);
        _text += '[';
        for (size_t i = 0; i < size; ++i) {
            if (i) _text += ',';
            value(field, field::at(field, list.access->at(const_cast<void*>(elements), i)));
        }
        _text += ']';
    }
    _text += '}';
}

void JSONEncoder::value(const field::Field& field, const void* value) {
    switch (field.kind) {
        case Kind::u8:
        case Kind::u16:
        case Kind::u32:
            // All three kinds are read as 32 bits, so records must hold even a u8 field in a
            // uint32_t.
            appendNumber(_text, uint64_t{*static_cast<const uint32_t*>(value)});
            break;
        case Kind::i32:
            appendNumber(_text, int64_t{*static_cast<const int32_t*>(value)});
            break;
        case Kind::u64:
            appendNumber(_text, static_cast<const Amount*>(value)->value());
            break;
        case Kind::f32:
        case Kind::real: {
            const double number = *static_cast<const double*>(value);
            // JSON has no notation for infinity or NaN.
            std::isfinite(number) ? appendNumber(_text, number) : void(_text += "null");
            break;
        }
        case Kind::text:
            appendJsonText(_text, *static_cast<const std::string*>(value));
            break;
        case Kind::list:
        case Kind::list8:
        case Kind::list16:
            columns(field, value);
    }
}
