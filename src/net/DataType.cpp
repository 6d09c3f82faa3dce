/*
 * Keeps the registry of message types and the lookup tables between messages, their numbers and
 * the short names of their members. Static Declared objects add themselves to a list while the
 * program starts. The first lookup then parses the two embedded texts once and keeps only the
 * entries of registered messages, so no lookup may run before the registrations are complete. The
 * views in the tables point into the embedded texts and the type descriptions, which must
 * therefore outlive them.
 */
#include "net/DataType.h"

#include <charconv>

#include "runtime/base/Error.h"

// The contents of the files in assets/protocol, embedded by the build.
extern const std::string_view MSG_PROP, MSG_MEMBER_PROP;

namespace {

struct Tables {
    std::unordered_map<uint32_t, const DataType::Declared*> classType;
    std::unordered_map<std::string_view, uint32_t> classTypeByName;
    std::unordered_map<uint32_t, DataType::Names> classMemberToAlias, classAliasToMember;

    Tables() {
        std::unordered_map<std::string_view, const DataType::Declared*> known;
        for (const auto* message : DataType::declared()) known[message->type.name] = message;

        // Must run before the member lines are read, since those find their message's number
        // through classTypeByName. Lines for a message that isn't registered are skipped.
        eachLine(MSG_PROP, [&](std::string_view line, size_t equals) {
            const auto message = known.find(line.substr(0, equals));
            if (message == known.end()) return;
            uint32_t id = 0;
            std::from_chars(line.data() + equals + 1, line.data() + line.size(), id);
            classType[id] = message->second;
            classTypeByName[message->first] = id;
        });
        eachLine(MSG_MEMBER_PROP, [&](std::string_view line, size_t equals) {
            const size_t point = line.find('.');
            const auto id = classTypeByName.find(line.substr(0, point));
            // A line without a point is skipped here too, because npos is greater than any
            // position of the equals sign.
            if (point > equals || id == classTypeByName.end()) return;
            // For "A.b=c" the point is at 1 and the equals sign at 3, so the member is "b" and the
            // alias "c".
            const std::string_view member = line.substr(point + 1, equals - point - 1),
                                   alias = line.substr(equals + 1);
            classMemberToAlias[id->second][member] = alias;
            classAliasToMember[id->second][alias] = member;
        });
    }

    template <class Use>
    static void eachLine(std::string_view text, Use use) {
        while (!text.empty()) {
            const size_t end = text.find("\r\n");
            const std::string_view line = text.substr(0, end);
            // The last line may lack its line break; then the rest of the text is consumed, which
            // ends the loop.
            text.remove_prefix(end == text.npos ? text.size() : end + 2);
            const size_t equals = line.rfind('=');
            if (!line.starts_with('#') && equals != line.npos) use(line, equals);
        }
    }
};

const Tables& tables() {
    // Built on the first call and constant afterwards, so pointers to its entries stay valid.
    static const Tables tables;
    return tables;
}

template <class Map>
auto* valueOrNull(const Map& map, uint32_t id) {
    const auto found = map.find(id);
    return found == map.end() ? nullptr : &found->second;
}

// Nested records are checked against the same names, as one map serves the whole message. `names`
// is null if the tables list no member of the message, which is accepted only for a type without
// fields.
void expectNames(const field::Type& type, const DataType::Names* names, std::string_view message) {
    for (const field::Field& field : type.fields) {
        if (!names || !names->contains(field.name))
            throw Error(std::string(message) + "." + std::string(field.name) +
                        " has no short name: run ./dev protocol");
        if (field.element) expectNames(field.element(), names, message);
    }
}

std::vector<const DataType::Declared*>& list() {
    // A static inside a function exists as soon as the first Declared object needs it. The order
    // in which static objects of different source files are constructed is not defined, so a
    // global list might not exist yet.
    static std::vector<const DataType::Declared*> list;
    return list;
}

}  // namespace

DataType::Declared::Declared(const field::Type& type, std::unique_ptr<XMO_Interface> (*make)())
    : type(type), make(make) {
    list().push_back(this);
}

const std::vector<const DataType::Declared*>& DataType::declared() { return list(); }

void DataType::expectAllNumbered() {
    for (const Declared* message : declared()) {
        const std::string_view name = message->type.name;
        const auto id = classTypeByName(name);
        if (!id) throw Error(std::string(name) + " has no number: run ./dev protocol");
        expectNames(message->type, classMemberToAlias(*id), name);
    }
}

const DataType::Declared* DataType::classType(uint32_t id) {
    // The map's values are pointers themselves, so this is a pointer to a pointer, and null if the
    // number is unknown.
    const auto* message = valueOrNull(tables().classType, id);
    return message ? *message : nullptr;
}

std::optional<uint32_t> DataType::classTypeByName(std::string_view name) {
    const auto found = tables().classTypeByName.find(name);
    if (found == tables().classTypeByName.end()) return std::nullopt;
    return found->second;
}

const DataType::Names* DataType::classMemberToAlias(uint32_t id) {
    return valueOrNull(tables().classMemberToAlias, id);
}

const DataType::Names* DataType::classAliasToMember(uint32_t id) {
    return valueOrNull(tables().classAliasToMember, id);
}
