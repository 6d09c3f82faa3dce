#pragma once
#include "net/DataType.h"

// Writes a record as JSON, the format of all messages outside battles. Each connection has its own encoder,
// which reuses its buffer.
class JSONEncoder {
public:
    // Uses the aliases of the message's type, or the members' own names if `aliasMap` is null. The returned
    // text is valid until the next call.
    std::string_view getString(const XMO_Interface& value, const DataType::Names* aliasMap);

private:
    void key(const field::Field& field);
    void record(const field::Type& type, const void* record);
    void columns(const field::Field& list, const void* value);
    void value(const field::Field& field, const void* value);

    std::string _text;
    const DataType::Names* _aliases = nullptr;
};
