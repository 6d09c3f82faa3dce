/*
 * Turns one received frame into a message object. `getObject` reads the type word, inflates the
 * body if needed and creates the message by its number; a binary body is then parsed by the
 * message itself, a JSON body by `readText`. From there `readRecord` and `readValue` walk through
 * the JSON and fill members by their field descriptions, and `readColumns` handles lists sent as
 * columns. Damaged frames throw, while an unknown message number is logged and gives null. The
 * parser reuses its buffers and caches between calls, so one call must end before the next begins.
 */
#include "net/DataParser.h"

#include "net/Connection.h"
#include "net/ServerLog.h"
#include "runtime/base/Codecs.h"
#include "runtime/base/Error.h"
#include "shell/SetField.h"

namespace {

using field::Kind;
using Json = JsonView::Kind;

Span dropFront(Span bytes, size_t count) {
    if (bytes.size() < count) throw Error("[DataParser] the frame is cut short");
    return bytes.subspan(count);
}

uint16_t firstWord(Span bytes) {
    // Called only for its length check, which throws if there are fewer than two bytes.
    dropFront(bytes, 2);
    // The low byte comes first: the bytes 0x05, 0x80 give 0x8005, which means message 5, not
    // deflated, with a JSON body.
    return static_cast<uint16_t>(bytes[0] | bytes[1] << 8);
}

}  // namespace

Ref<XMO_Interface> DataParser::getObject(Span frame, bool isLengthIncluded) {
    if (isLengthIncluded) frame = dropFront(frame, 2);
    const uint16_t word = firstWord(frame);
    Span payload = frame.subspan(2);
    // The flag marks bodies that are not compressed, so a clear bit means inflating. `payload`
    // then points into `_inflated`, which must stay unchanged until the message is read.
    if (!(word & Connection::MESSAGE_FLAG_NOT_DEFLATE)) {
        if (!inflateRaw(payload, _inflated)) throw Error("[DataParser] the frame does not inflate");
        payload = _inflated;
    }
    // The gateway's 4 bytes are inside the compressed part, so they can be dropped only after
    // inflating.
    if (word & Connection::MESSAGE_FLAG_GATEWAY) payload = dropFront(payload, 4);

    const uint32_t id = word & Connection::MESSAGE_CLASS_TYPE_MASK;
    const auto* type = DataType::classType(id);
    if (!type) {
        ServerLog::pushLog("WRONG", "XMO_DataParser", "Unknown XMO message type: " + std::to_string(id), "");
        return nullptr;
    }
    const Ref<XMO_Interface> message = type->make();
    if (word & Connection::MESSAGE_FLAG_BINARY) {
        message->parseData(payload, 0, false, false);
    } else {
        _members = _withAliases ? DataType::classAliasToMember(id) : nullptr;
        readText(payload, *message);
    }
    return message;
}

void DataParser::readText(Span payload, XMO_Interface& message) {
    // The JSON text has its own length of two bytes in front. Bytes after the text are ignored,
    // and a length beyond the payload throws.
    const size_t size = firstWord(payload);
    payload = payload.subspan(2);
    const auto json = size <= payload.size() ? _json.read(view(payload.first(size))) : std::nullopt;
    if (!json) throw Error("[DataParser] damaged JSON for " + std::string(message.recordType().name));
    // The cached keys were resolved with the aliases of the previous message, and an exception may
    // have left columns behind, so both are cleared for each message.
    _columns.clear();
    _keys.clear();
    if (json->kind() == Json::Object) {
        // `dynamic_cast<void*>` gives the address of the whole object, which can differ from that
        // of its `XMO_Interface` part.
        readRecord(*json, message.recordType(), dynamic_cast<void*>(&message));
    }
}

// Returns the member for a key in the JSON text, or null. Keys are usually aliases. If `orName` is true, a
// key may also be the member's own name.
const field::Field* DataParser::member(const field::Type& type, std::string_view key, bool orName) const {
    if (!_members) return type.find(key);
    const auto name = _members->find(key);
    if (name != _members->end()) return type.find(name->second);
    return orName ? type.find(key) : nullptr;
}

void DataParser::readRecord(JsonView object, const field::Type& type, void* record) {
    // Keys and values follow each other as siblings, so each step goes from a key to its value and
    // on to the next key. Keys without a member are skipped.
    for (JsonView key = object.first(), value = key; !key.over(); key = value.next()) {
        value = key.next();
        const field::Field* field = member(type, key.text(), false);
        if (field) readValue(*field, value, field::at(*field, record));
    }
}

void DataParser::readValue(const field::Field& field, JsonView value, void* held) {
    // A list can come as an object of columns or as an array of objects: {"a":[1,2],"b":[3,4]}
    // fills the same elements as [{"a":1,"b":3},{"a":2,"b":4}]. Either form is ignored if the
    // field isn't a list.
    switch (value.kind()) {
        case Json::Object:
            if (field.access) readColumns(value, field, held);
            break;
        case Json::Array: {
            if (!field.access) break;
            size_t i = 0;
            for (JsonView item = value.first(); !item.over(); item = item.next()) {
                // The list grows with each item, so an item that isn't an object still takes up a
                // place. An empty array doesn't resize the list at all.
                field.access->resize(held, ++i);
                if (item.kind() != Json::Object) continue;
                readRecord(item, field.element(), field.access->at(held, i - 1));
            }
            break;
        }
        default:
            field::set(field, held, value);
    }
}

DataParser::Keys& DataParser::keysOf(const field::Type& type) {
    for (Keys& keys : _keys) {
        if (keys.type == &type) return keys;
    }
    return _keys.emplace_back(Keys{&type, {}});
}

// The first column gives the number of elements. Fills one element after the other from all columns, rather
// than column by column, because a long list doesn't fit into the L1 cache.
void DataParser::readColumns(JsonView object, const field::Field& list, void* elements) {
    // `_columns` serves as a stack: a nested list puts its columns above those of the outer one
    // and removes them at the end. `first` marks where this list's part begins.
    const size_t first = _columns.size();
    size_t size = 0, place = 0;
    Keys& keys = keysOf(list.element());
    for (JsonView key = object.first(), column = key; !key.over(); key = column.next(), ++place) {
        column = key.next();
        if (column.kind() != Json::Array) continue;
        // If the first value isn't an array, the size stays 0 and the list ends up empty.
        if (place == 0) size = column.size();
        if (place >= keys.list.size()) keys.list.resize(place + 1);
        auto& [name, field] = keys.list[place];
        // The member is looked up again only if the key at this place differs from the one in the
        // last list of the same type. Lists with the same key order thus need one lookup for each
        // column.
        if (name != key.text()) {
            name = key.text();
            field = member(*keys.type, name, true);
        }
        if (field) _columns.push_back({field, column.first()});
    }
    list.access->resize(elements, size);
    const size_t last = _columns.size();
    for (size_t i = 0; i < size; ++i) {
        void* element = list.access->at(elements, i);
        for (size_t c = first; c < last; ++c) {
            // Copied, and moved on before `readValue` is called, because a nested list can add to
            // `_columns` and move its storage.
            const auto [field, item] = _columns[c];
            void* held = field::at(*field, element);
            if (item.kind() == Json::Int && field->kind <= Kind::i32) {  // the most common case
                _columns[c].next = item.next();
                *static_cast<uint32_t*>(held) = static_cast<uint32_t>(item.integer());
            } else if (!item.over()) {
                // A column shorter than the first one is over early, and the remaining elements
                // keep the value they had after the resize.
                _columns[c].next = item.next();
                readValue(*field, item, held);
            }
        }
    }
    _columns.erase(_columns.begin() + static_cast<ptrdiff_t>(first), _columns.end());
}
