#pragma once
#include <optional>
#include <unordered_map>
#include <vector>

#include "net/XMO_Interface.h"

// The protocol that client and servers share: each message's number, and the short names (aliases) of its
// members. The tables are assets/protocol/*.txt; `./dev protocol` adds entries for new records.
class DataType {
public:
    // Registers a message type. "net/DescribeMessages.h" defines one static object of this type for each
    // message.
    struct Declared {
        Declared(const field::Type& type, std::unique_ptr<XMO_Interface> (*make)());
        const field::Type& type;
        std::unique_ptr<XMO_Interface> (*make)();
    };
    static const std::vector<const Declared*>& declared();
    static void expectAllNumbered();  // throws Error if a number or an alias is missing in the tables

    // Maps member names to aliases, or the reverse, for a whole message with its nested records.
    using Names = std::unordered_map<std::string_view, std::string_view>;

    static const Declared* classType(uint32_t id);  // these four return null if unknown
    static std::optional<uint32_t> classTypeByName(std::string_view name);
    static const Names* classMemberToAlias(uint32_t id);
    static const Names* classAliasToMember(uint32_t id);
};
