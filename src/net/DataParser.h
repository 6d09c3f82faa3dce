#pragma once
#include "net/DataType.h"
#include "runtime/base/JsonView.h"

// Turns a received frame back into its message.
class DataParser {
public:
    explicit DataParser(bool withAliases = true) : _withAliases(withAliases) {}

    // Returns null and reports it if the type table lacks the message. Throws Error for a damaged body.
    Ref<XMO_Interface> getObject(Span frame, bool isLengthIncluded = true);

private:
    // A list arrives as one array per field, with the values of all elements. `next` is the next value to
    // read.
    struct Column {
        const field::Field* field;
        JsonView next;
    };
    // The column names of a list, and their fields. Cached for the message's other lists of the same record
    // type, which usually have the same columns in the same order.
    struct Keys {
        const field::Type* type;
        std::vector<std::pair<std::string_view, const field::Field*>> list;
    };

    void readText(Span payload, XMO_Interface& message);
    void readRecord(JsonView object, const field::Type& type, void* record);
    void readValue(const field::Field& field, JsonView value, void* held);
    void readColumns(JsonView object, const field::Field& list, void* elements);
    const field::Field* member(const field::Type& type, std::string_view key, bool orName) const;
    Keys& keysOf(const field::Type& type);

    bool _withAliases;
    Bytes _inflated;
    JsonReader _json;
    const DataType::Names* _members = nullptr;  // the members of the message being read, by alias
    std::vector<Column> _columns;  // the columns of all lists being read, those of the innermost list last
    std::vector<Keys> _keys;
};
