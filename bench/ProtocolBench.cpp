/*
 * Times how messages are turned into bytes and back, for two formats: deflated JSON and packed
 * binary commands. The JSON messages are filled by Dice with made-up but repeatable values.
 * decode() builds a frame as the parser expects it and compares parsing it into a message with
 * inflating and reading the text alone; encoding is measured against deflating the finished text.
 * The binary case writes a batch and reads it back in one round.
 */
#include "bench/Bench.h"
#include "field/NetPackager.h"
#include "net/DataParser.h"
#include "net/JSONEncoder.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Codecs.h"

namespace {

// A random number generator that returns the same numbers in every run.
class Dice {
public:
    // Returns a number from 0 to most - 1, so most must not be 0. With 3 it gives 0, 1 or 2.
    uint32_t number(uint32_t most) {
        // A linear congruential generator; the unsigned product wraps around at 64 bits, as it is
        // meant to.
        _seed = _seed * 6364136223846793005u + 1442695040888963407u;
        // Takes the upper 31 bits, because the low bits of such a generator repeat after a short
        // time.
        return static_cast<uint32_t>(_seed >> 33) % most;
    }
    std::string name() {
        std::string name;
        // Gives 4 to 13 letters. The length is drawn once, before the loop.
        for (uint32_t letters = 4 + number(10); letters; --letters)
            name += static_cast<char>('a' + number(26));
        return name;
    }

private:
    uint64_t _seed = 1;
};

// A message with columns of numbers and names.
XMO_Personal_Season_TopList ranking() {
    Dice dice;
    XMO_Personal_Season_TopList list;
    for (uint32_t i = 1; i <= 1000; ++i) {
        auto player = make<XMO_Personal_TopList_Ceil>();
        player->serial_number = i;
        player->role_id = dice.number(9000000);
        player->online_state = dice.number(3);
        player->role_nickname = dice.name();
        // Names have at least four letters, so there are always two to take.
        player->role_nationality = dice.name().substr(0, 2);
        player->rank_level = dice.number(40);
        player->exploit = dice.number(900000);
        player->hof_ticket_person = dice.number(1000);
        list.top_list.push_back(player);
    }
    return list;
}

// A message in which each row contains a list: the parts of the legion's icon.
XMO_Army_List legions() {
    // A generator of its own that starts from the same seed, so the rows do not depend on what
    // else was made before.
    Dice dice;
    XMO_Army_List list;
    for (int i = 0; i < 600; ++i) {
        auto army = make<XMO_Army_List_armies_info>();
        army->army_id = dice.number(90000);
        army->army_name = dice.name();
        army->army_level = dice.number(20);
        army->army_mode = 1 + dice.number(3);
        army->limit_member = 50;
        army->total_member = 1 + dice.number(50);
        // The day lies between 10 and 29, so it has two digits and needs no padding.
        army->create_time = "2016-05-" + std::to_string(10 + dice.number(20)) + " 11:30:00";
        army->founder_name = dice.name();
        army->total_exploit = dice.number(9000000);
        auto icon = make<XMO_Army_Icon>();
        icon->shape = dice.number(20);
        icon->background = dice.number(20);
        icon->pattern = dice.number(20);
        army->new_army_icon.push_back(icon);
        list.armies.push_back(army);
    }
    return list;
}

// Goes from the message's name to its type id, and from there to the table of short names that the
// encoder takes.
const DataType::Names* aliasesOf(const XMO_Interface& message) {
    return DataType::classMemberToAlias(DataType::classTypeByName(message.recordType().name).value());
}

// Baseline: only inflating and parsing the text.
void decode(const XMO_Interface& message, const Compare& compare) {
    JSONEncoder encoder;
    const std::string_view json = encoder.getString(message, aliasesOf(message));
    const uint32_t id = DataType::classTypeByName(message.recordType().name).value();
    // The length of the text in two bytes, the low one first: 20,000 becomes 0x20, 0x4E. The text
    // therefore has to stay below 65,536 bytes.
    const char size[] = {static_cast<char>(json.size()), static_cast<char>(json.size() >> 8)};
    // The frame starts with the type id, also low byte first and not compressed. The deflated part
    // follows: the two bytes of the length, then the JSON.
    Bytes frame{static_cast<uint8_t>(id), static_cast<uint8_t>(id >> 8)};
    deflateRaw(span(std::string(size, 2).append(json)), frame);

    // Kept outside the two functions, so that rounds can reuse them.
    Bytes text;
    JsonReader reader;
    DataParser parser;
    compare(
        [&] {
            // Skips the id before inflating; the line below skips the length in front of the JSON.
            inflateRaw(Span(frame).subspan(2), text);
            doNotOptimize(reader.read(view(text).substr(2)));
        },
        [&] { doNotOptimize(parser.getObject(frame, false)); });
}

const Bench decoding("decode 20 KB: a ranking", [](const Compare& compare) { decode(ranking(), compare); });
const Bench decodingLists("decode 20 KB: legions with their icons",
                          [](const Compare& compare) { decode(legions(), compare); });

// Baseline: only deflating the text.
const Bench encoding("encode 20 KB: a ranking", [](const Compare& compare) {
    const XMO_Personal_Season_TopList message = ranking();
    const DataType::Names* aliases = aliasesOf(message);
    JSONEncoder encoder;
    // A copy, because the measured side calls the same encoder again while the baseline still
    // needs this text.
    const std::string text(encoder.getString(message, aliases));
    Bytes packed;
    compare(
        [&] {
            // deflateRaw() appends to what is there, as decode() relies on for its frame, so the
            // last round's bytes have to go.
            packed.clear();
            deflateRaw(span(text), packed);
        },
        [&] {
            packed.clear();
            deflateRaw(span(encoder.getString(message, aliases)), packed);
        });
});

// Writes and reads six frames of sixteen players. Most values are one byte long, so the baseline appends the
// bytes one by one, and reads each back into a number.
const Bench batch("a batch of commands for 16 players", [](const Compare& compare) {
    XMO_BC_PlayerUserCmds message;
    message.frame = 600;
    for (uint32_t player = 0; player < 16; ++player) {
        UserCmds cmds;
        // Frames 594 to 599, the six before the message's own frame 600. With 16 players that
        // makes 96 commands.
        for (int32_t frame = 594; frame < 600; ++frame) {
            UserCmd cmd(frame);
            cmd.setJoystickState(static_cast<int32_t>(player), 30, true);
            cmd.createMoveState();
            cmds.addUserCmd(cmd);
        }
        message.vector.push_back(NetPackager::packUserCmds(player, cmds));
    }
    Bytes bytes, copy;
    message.packetData(bytes, false, false, false);
    // The baseline reads from this copy, since the measured side writes to bytes in every round.
    const Bytes source = bytes;
    // Sized once here, so that the baseline's second loop allocates nothing.
    std::vector<uint32_t> values(source.size());
    XMO_BC_PlayerUserCmds read;
    compare(
        [&] {
            copy.clear();
            for (const uint8_t value : source) copy.push_back(value);
            doNotOptimize(copy);
            for (size_t i = 0; i < values.size(); ++i) values[i] = copy[i];
            doNotOptimize(values);
        },
        [&] {
            message.packetData(bytes, false, false, false);
            // Reads what the line above has just written, into the same message each time.
            read.parseData(bytes, 0, false, false);
            doNotOptimize(read);
        });
});

}  // namespace
