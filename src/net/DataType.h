#pragma once
#include <optional>
#include <unordered_map>
#include <vector>

#include "net/XMO_Interface.h"

// The protocol that client and servers share: each message's number, and the short names (aliases) of its
// members. The tables are assets/protocol/*.txt; `./dev protocol` adds entries for new records.
class DataType {
public:
    // Every message declares itself once, through "net/DescribeMessages.h".
    struct Declared {
        Declared(const field::Type& type, std::unique_ptr<XMO_Interface> (*make)());
        const field::Type& type;
        std::unique_ptr<XMO_Interface> (*make)();
    };
    static const std::vector<const Declared*>& declared();
    static void expectAllNumbered();  // throws Error, since unnamed members would be lost silently

    // One map covers a whole message, including its nested records.
    using Names = std::unordered_map<std::string_view, std::string_view>;

    static const Declared* classType(uint32_t id);  // null if unknown, as below
    static std::optional<uint32_t> classTypeByName(std::string_view name);
    static const Names* classMemberToAlias(uint32_t id);
    static const Names* classAliasToMember(uint32_t id);
};
