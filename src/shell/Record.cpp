#include "shell/Record.h"

#include <cstring>

#include "runtime/Json.h"
#include "runtime/Numbers.h"

namespace field {

const Field* Type::find(std::string_view name) const {
    for (const Field& field : fields) {
        if (field.name == name) return &field;
    }
    return nullptr;
}

namespace {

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

bool equal(const Type& type, const void* a, const void* b) {
    for (const Field& field : type.fields) {
        const void *x = at(field, a), *y = at(field, b);
        bool same = true;
        switch (field.kind) {
            case Kind::u8:
            case Kind::u16:
            case Kind::u32:
            case Kind::i32:
                same = as<uint32_t>(x) == as<uint32_t>(y);
                break;
            case Kind::u64:
                same = as<Amount>(x) == as<Amount>(y);
                break;
            case Kind::f32:
            case Kind::real:
                same = as<double>(x) == as<double>(y);
                break;
            case Kind::text:
                same = as<std::string>(x) == as<std::string>(y);
                break;
            case Kind::list:
            case Kind::list8:
            case Kind::list16:
                same = field.access->size(x) == field.access->size(y);
                for (size_t i = 0; same && i < field.access->size(x); ++i) {
                    same = equal(field.element(), field.access->at(const_cast<void*>(x), i),
                                 field.access->at(const_cast<void*>(y), i));
                }
        }
        if (!same) return false;
    }
    return true;
}

}  // namespace field
