#pragma once
// After this header, RECORD also defines `describe()` for its records. For each header of records, exactly
// one source file contains these lines:
//
//     #include "net/messages/SharedMessages.h"   // first: TankMessages.h uses its records
//     #include "shell/DescribeRecords.h"
//     #include "net/messages/TankMessages.h"     // the header of records
#include "shell/Record.h"

// The compiler warns about offsetof in some classes. It is safe here, since no record has a virtual base
// class.
#pragma GCC diagnostic ignored "-Winvalid-offsetof"

#undef RECORD_DESCRIPTION
#define RECORD_DESCRIPTION(record, ...)                                                 \
    const ::field::Type& record::describe() {                                           \
        static constexpr ::std::array<::field::Field, FIELD_COUNT(__VA_ARGS__)> fields{ \
            {FIELD_EACH(FIELD_ENTRY, record, __VA_ARGS__)}};                            \
        static constexpr ::field::Type type{#record, fields, sizeof(record)};           \
        return type;                                                                    \
    }
#undef RECORD_TYPE
#define RECORD_TYPE(record) \
    const ::field::Type& record::recordType() const { return describe(); }

#define FIELD_COUNT(...) (0 FIELD_EACH(FIELD_ONE, _, __VA_ARGS__))
#define FIELD_ONE(record, pair) +1
#define FIELD_ENTRY(record, pair) FIELD_ENTRY_OF(record, FIELD_KIND pair, FIELD_NAME pair)
#define FIELD_ENTRY_OF(record, kind_, name_) FIELD_ENTRY_PUT(record, kind_, name_)
#define FIELD_ENTRY_PUT(record, kind_, name_) \
    {#name_, ::field::kind_::kind, offsetof(record, name_), ::field::kind_::element, ::field::kind_::access},
#define FIELD_KIND(kind, name) kind
#define FIELD_NAME(kind, name) name
