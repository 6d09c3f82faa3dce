/*
 * Finds fields by name and writes a record as readable text, guided only by its list of fields.
 * The public show() writes the type's name, then the inner one writes the fields in order and
 * calls itself for the elements of lists.
 */
#include "shell/Record.h"

#include "runtime/base/Find.h"
#include "runtime/base/Json.h"
#include "runtime/base/Numbers.h"

namespace field {

const Field* Type::find(std::string_view name) const { return findBy(fields, &Field::name, name); }

namespace {

// Nothing checks this cast: T must be the type that field::Plain pairs with the field's kind.
template <class T>
const T& as(const void* value) {
    return *static_cast<const T*>(value);
}

void show(std::string& out, const Type& type, const void* record) {
    out += '{';
    for (const Field& field : type.fields) {
        if (&field != type.fields.data()) out += ", ";
        out += field.name;
        out += ": ";
        const void* value = at(field, record);
        switch (field.kind) {
            // The three kinds differ only in messages; in memory each is a uint32_t.
            case Kind::u8:
            case Kind::u16:
            case Kind::u32:
                appendNumber(out, uint64_t{as<uint32_t>(value)});
                break;
            case Kind::i32:
                appendNumber(out, int64_t{as<int32_t>(value)});
                break;
            case Kind::u64:
                out += as<Amount>(value).text();
                break;
            case Kind::f32:
            case Kind::real:
                appendNumber(out, as<double>(value));
                break;
            case Kind::text:
                appendJsonText(out, as<std::string>(value));
                break;
            case Kind::list:
            case Kind::list8:
            case Kind::list16:
                out += '[';
                for (size_t i = 0; i < field.access->size(value); ++i) {
                    if (i) out += ", ";
                    // Encoders and decoders share this accessor, so it takes a mutable list;
                    // nothing is changed here. Elements appear without their type's name, and an
                    // empty list gives "[]".
                    show(out, field.element(), field.access->at(const_cast<void*>(value), i));
                }
                out += ']';
        }
    }
    out += '}';
}

}  // namespace

std::string show(const Type& type, const void* record) {
    std::string out(type.name);
    out += ' ';
    show(out, type, record);
    return out;
}

}  // namespace field
