#pragma once
// Does the same as "shell/DescribeRecords.h", and also registers the messages with DataType. Include it
// before a header of messages.
#include "net/DataType.h"
#include "shell/DescribeRecords.h"

#undef RECORD_TYPE
#define RECORD_TYPE(record)                                                \
    const ::field::Type& record::recordType() const { return describe(); } \
    static const ::DataType::Declared declared_##record(                   \
        record::describe(), [] { return ::std::unique_ptr<::XMO_Interface>(new record); });
