#pragma once
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/base/Amount.h"
#include "runtime/base/Ref.h"

// Records list their fields once, one on each line:
//
//     RECORD(XMO_Reward,
//         (u32, reward_type),
//         (text, keyword));
//
// defines a struct with these fields, all zero or empty at first, and XMO_Reward::describe(), which returns
// the list of fields. JSON, the binary format, table rows, logs and tests read and write any record through
// this list. One source file must define describe(); see "shell/DescribeRecords.h".

// The types a field can have, named as the protocol and the tables name them. A u8, u16 or f32 takes more
// bytes in memory than in a message.
namespace field {

enum class Kind : uint8_t { u8, u16, u32, i32, u64, f32, real, text, list, list8, list16 };

struct Type;

// Type-erased access to a list, for encoders and decoders.
struct ListAccess {
    size_t (*size)(const void* list);
    void (*resize)(void* list, size_t size);  // new elements are zero or empty
    void* (*at)(void* list, size_t index);
};

struct Field {
    std::string_view name;
    Kind kind;
    uint32_t offset;
    const Type& (*element)();  // the type of a list's elements; null if the field isn't a list
    const ListAccess* access;  // null if the field isn't a list
};

struct Type {
    std::string_view name;
    std::span<const Field> fields;
    size_t size;  // bytes in memory, and the stride in a packed list

    const Field* find(std::string_view field) const;
};

template <class T, Kind K>
struct Plain {
    using type = T;
    static constexpr Kind kind = K;
    static constexpr const Type& (*element)() = nullptr;
    static constexpr const ListAccess* access = nullptr;
};
using u8 = Plain<uint32_t, Kind::u8>;
using u16 = Plain<uint32_t, Kind::u16>;
using u32 = Plain<uint32_t, Kind::u32>;
using i32 = Plain<int32_t, Kind::i32>;
using u64 = Plain<Amount, Kind::u64>;
using f32 = Plain<double, Kind::f32>;
using real = Plain<double, Kind::real>;
using text = Plain<std::string, Kind::text>;

// A list of shared elements that callers may keep and edit, used by the lobby.
template <class T>
struct list {
    using type = std::vector<Ref<T>>;
    static constexpr Kind kind = Kind::list;
    static const Type& element() { return T::describe(); }
    static constexpr ListAccess ways{
        [](const void* list) { return static_cast<const type*>(list)->size(); },
        [](void* list, size_t size) {
            auto& elements = *static_cast<type*>(list);
            const size_t before = elements.size();
            elements.resize(size);
            if (size <= before) return;
            // Allocates the new elements as one block, which lives as long as any of them is referenced.
            const auto fresh = std::make_shared<T[]>(size - before);
            for (size_t i = before; i < size; ++i) elements[i] = Ref<T>(fresh, &fresh[i - before]);
        },
        [](void* list, size_t index) -> void* { return (*static_cast<type*>(list))[index].get(); }};
    static constexpr const ListAccess* access = &ways;
};

// A contiguous list of small values, used by the battle. `K` also determines how many bytes the list's length
// has in messages.
template <class T, Kind K>
struct Packed {
    using type = std::vector<T>;
    static constexpr Kind kind = K;
    static const Type& element() { return T::describe(); }
    static constexpr ListAccess ways{
        [](const void* list) { return static_cast<const type*>(list)->size(); },
        [](void* list, size_t size) { static_cast<type*>(list)->resize(size); },
        [](void* list, size_t index) -> void* { return &(*static_cast<type*>(list))[index]; }};
    static constexpr const ListAccess* access = &ways;
};
template <class T>
using list8 = Packed<T, Kind::list8>;
template <class T>
using list16 = Packed<T, Kind::list16>;

inline void* at(const Field& field, void* record) { return static_cast<char*>(record) + field.offset; }
inline const void* at(const Field& field, const void* record) {
    return static_cast<const char*>(record) + field.offset;
}

// Returns a text like "XMO_Reward {reward_type: 3, keyword: \"x\"}", for logs and failed tests.
std::string show(const Type& type, const void* record);

}  // namespace field

template <class T>
    requires requires { T::describe(); }
std::string show(const T& record) {
    return field::show(T::describe(), &record);
}

// Creates a shared record: make<XMO_Reward>({.reward_type = 5}).
template <class T>
Ref<T> make(typename T::Fields&& fields) {
    return std::make_shared<T>(std::move(fields));
}

// RECORD(Name, (type, field), ...) declares a record. RECORD_OF(Base, Name, ...) declares a record with a
// base class, which must declare `virtual const field::Type& recordType() const`. The fields of such a record
// are in a separate struct, so that one expression can initialize them:
//
//     XMO_Ping({.session = 1})
#define RECORD(name, ...)                           \
    struct name {                                   \
        using Fields = name;                        \
        FIELD_EACH(FIELD_MEMBER, name, __VA_ARGS__) \
        static const ::field::Type& describe();     \
    };                                              \
    RECORD_DESCRIPTION(name, __VA_ARGS__)           \
    static_assert(true)

#define RECORD_OF(base, name, ...)                         \
    struct name##_Fields {                                 \
        FIELD_EACH(FIELD_MEMBER, name, __VA_ARGS__)        \
    };                                                     \
    struct name : base, name##_Fields {                    \
        using Fields = name##_Fields;                      \
        name() = default;                                  \
        name(Fields fields) : Fields(std::move(fields)) {} \
        static const ::field::Type& describe();            \
        const ::field::Type& recordType() const override;  \
    };                                                     \
    RECORD_DESCRIPTION(name, __VA_ARGS__)                  \
    RECORD_TYPE(name)                                      \
    static_assert(true)

#define RECORD_DESCRIPTION(...)
#define RECORD_TYPE(name)

#define FIELD_MEMBER(record, pair) FIELD_MEMBER_OF pair
#define FIELD_MEMBER_OF(kind, name) ::field::kind::type name{};

// FIELD_EACH(macro, record, a, b, ...) is macro(record, a) macro(record, b) ..., for up to 250 fields.
#define FIELD_EACH(macro, record, ...) __VA_OPT__(FIELD_SCAN(FIELD_STEP(macro, record, __VA_ARGS__)))
#define FIELD_STEP(macro, record, first, ...) \
    macro(record, first) __VA_OPT__(FIELD_AGAIN FIELD_PARENS(macro, record, __VA_ARGS__))
#define FIELD_AGAIN() FIELD_STEP
#define FIELD_PARENS ()
#define FIELD_SCAN(...) FIELD_SCAN3(FIELD_SCAN3(FIELD_SCAN3(FIELD_SCAN3(__VA_ARGS__))))
#define FIELD_SCAN3(...) FIELD_SCAN2(FIELD_SCAN2(FIELD_SCAN2(FIELD_SCAN2(__VA_ARGS__))))
#define FIELD_SCAN2(...) FIELD_SCAN1(FIELD_SCAN1(FIELD_SCAN1(FIELD_SCAN1(__VA_ARGS__))))
#define FIELD_SCAN1(...) FIELD_SCAN0(FIELD_SCAN0(FIELD_SCAN0(FIELD_SCAN0(__VA_ARGS__))))
#define FIELD_SCAN0(...) __VA_ARGS__
