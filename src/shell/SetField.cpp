/*
 * Converts a number, a text or a JSON value and writes it into a record's field. The overloads
 * build on each other: JSON is unpacked and passed on, and a text for a numeric field goes through
 * the number overload. The field's kind alone decides the type that `place` is cast to, so the
 * storage must match it: the integer kinds up to 32 bits share a uint32_t, and f32 is held as a
 * double.
 */
#include "shell/SetField.h"

#include <algorithm>

#include "runtime/base/Numbers.h"

namespace field {

void set(const Field& field, void* place, double number) {
    switch (field.kind) {
        case Kind::u8:
        case Kind::u16:
        case Kind::u32:
        case Kind::i32:
            *static_cast<uint32_t*>(place) = toU32(number);
            break;
        case Kind::u64:
            *static_cast<Amount*>(place) = Amount::fromDouble(number);
            break;
        case Kind::f32:
        case Kind::real:
            *static_cast<double*>(place) = number;
            break;
        case Kind::text:
            *static_cast<std::string*>(place) = numberText(number);
            break;
        default:;
    }
}

void set(const Field& field, void* place, std::string_view text) {
    if (field.kind == Kind::text) {
        *static_cast<std::string*>(place) = text;
        return;
    }
    set(field, place, toNumber(text));
    // A double is exact only up to 2^53, so an amount is read from the text again.
    if (field.kind == Kind::u64) {
        // "9007199254740993" became ...992 as a double; this restores the last digit. If decimal()
        // gives nothing, the converted double stays.
        if (const auto exact = Amount::decimal(text)) *static_cast<Amount*>(place) = *exact;
    }
}

void set(const Field& field, void* place, JsonView value) {
    // Whole numbers don't pass through a double, which may be inexact.
    const auto setWhole = [&](auto number) {
        // Relies on the order of Kind: the 32-bit kinds must come first and end with i32. The cast
        // wraps, so -1 is stored as 0xFFFFFFFF, while an amount turns a negative number into 0.
        if (field.kind <= Kind::i32) {
            *static_cast<uint32_t*>(place) = static_cast<uint32_t>(number);
        } else if (field.kind == Kind::u64) {
            *static_cast<Amount*>(place) = static_cast<uint64_t>(std::max<decltype(number)>(number, 0));
        } else {
            set(field, place, static_cast<double>(number));
        }
    };
    switch (value.kind()) {
        case JsonView::Kind::Int:
            return setWhole(value.integer());
        case JsonView::Kind::UInt:
            return setWhole(value.unsignedInteger());
        case JsonView::Kind::Real:
            return set(field, place, value.real());
        case JsonView::Kind::Text:
            return set(field, place, value.text());
        default:;
    }
}

}  // namespace field
