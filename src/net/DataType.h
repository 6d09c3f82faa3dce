#pragma once
#include <optional>
#include <unordered_map>
#include <vector>

#include "net/XMO_Interface.h"

// What both ends agree on: the number of every message, and the short names its members travel under. The
// tables are assets/protocol/*.txt; `./dev protocol` adds what new records lack.
class DataType {
public:
    // Every message declares itself once, through "net/DescribeMessages.h".
    struct Declared {
        Declared(const field::Type& type, std::unique_ptr<XMO_Interface> (*make)());
        const field::Type& type;
        std::unique_ptr<XMO_Interface> (*make)();
    };
    static const std::vector<const Declared*>& declared();
    static void expectAllNumbered();  // throws Error: what has no number or short name would be lost silently

    // One map serves a whole message, the records inside it included.
    using Names = std::unordered_map<std::string_view, std::string_view>;

    static const Declared* classType(uint32_t id);  // null for an unknown one, as below
    static std::optional<uint32_t> classTypeByName(std::string_view name);
    static const Names* classMemberToAlias(uint32_t id);
    static const Names* classAliasToMember(uint32_t id);
};
