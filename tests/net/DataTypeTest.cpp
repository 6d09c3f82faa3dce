#include "net/DataType.h"

#include <gtest/gtest.h>

#include <set>

#include "net/DataParser.h"
#include "net/JSONEncoder.h"
#include "tests/net/Frame.h"

namespace {

using field::Kind;

// Gives every field a different value, as far as its width in the wire format allows.
void fill(const field::Type& type, void* record, uint32_t& next) {
    for (const field::Field& field : type.fields) {
        void* value = field::at(field, record);
        const uint32_t number = ++next;
        switch (field.kind) {
            case Kind::u8:
                *static_cast<uint32_t*>(value) = number % 255 + 1;
                break;
            case Kind::u16:
            case Kind::u32:
                *static_cast<uint32_t*>(value) = number;
                break;
            case Kind::i32:
                *static_cast<int32_t*>(value) = -static_cast<int32_t>(number);
                break;
            case Kind::u64:
                *static_cast<Amount*>(value) = ~uint64_t{0} - number;
                break;
            case Kind::f32:
            case Kind::real:
                *static_cast<double*>(value) = number + 0.5;
                break;
            case Kind::text:
                *static_cast<std::string*>(value) = "\"" + std::to_string(number) + "\té/\x01";
                break;
            case Kind::list:
            case Kind::list8:
            case Kind::list16:
                field.access->resize(value, 2);
                for (size_t i = 0; i < 2; ++i) fill(field.element(), field.access->at(value, i), next);
        }
    }
}

void collectMembers(const field::Type& type, std::set<std::string_view>& names) {
    for (const field::Field& field : type.fields) {
        names.insert(field.name);
        if (field.element) collectMembers(field.element(), names);
    }
}

std::string show(const XMO_Interface& message) {
    return field::show(message.recordType(), dynamic_cast<const void*>(&message));
}

TEST(DataType, NumbersEveryMessageOnceAndNamesEveryMemberOnce) {
    std::set<uint32_t> ids;
    for (const auto* message : DataType::declared()) {
        const auto id = DataType::classTypeByName(message->type.name);
        ASSERT_TRUE(id) << message->type.name << " has no number: run ./dev protocol";
        EXPECT_TRUE(ids.insert(*id).second) << message->type.name;
        EXPECT_LE(*id, 8191u) << message->type.name;
        EXPECT_NE(*id, 5u) << "number 5 is reserved for the greeting";
        EXPECT_EQ(DataType::classType(*id), message);

        std::set<std::string_view> members, aliases;
        collectMembers(message->type, members);
        for (const auto member : members) {
            const auto* names = DataType::classMemberToAlias(*id);
            ASSERT_TRUE(names && names->contains(member))
                << message->type.name << "." << member << " has no short name: run ./dev protocol";
            EXPECT_TRUE(aliases.insert(names->at(member)).second) << message->type.name << "." << member;
            EXPECT_EQ(DataType::classAliasToMember(*id)->at(names->at(member)), member);
        }
    }
    EXPECT_GT(ids.size(), 500u);
}

TEST(Messages, ComeBackFromTheWireAsTheyWere) {
    JSONEncoder encoder;
    DataParser parser, parserOfNames(false);
    Bytes fields;
    for (const auto* type : DataType::declared()) {
        const uint32_t id = DataType::classTypeByName(type->type.name).value_or(0);
        const Ref<XMO_Interface> message = type->make();
        uint32_t next = 0;
        fill(type->type, dynamic_cast<void*>(message.get()), next);
        const std::string sent = show(*message);

        const auto* aliases = DataType::classMemberToAlias(id);
        EXPECT_EQ(show(*parser.getObject(jsonFrame(id, encoder.getString(*message, aliases)))), sent);
        EXPECT_EQ(show(*parserOfNames.getObject(jsonFrame(id, encoder.getString(*message, nullptr)))), sent);

        message->packetData(fields, false, false, false);
        if (dynamic_cast<const BattleMessage*>(message.get())) {
            for (const uint32_t flags : {0x4000, 0xC000}) {
                EXPECT_EQ(show(*parser.getObject(frame(flags | id, view(fields)))), sent);
            }
        } else {
            EXPECT_TRUE(fields.empty()) << type->type.name;
        }
    }
}

}  // namespace
