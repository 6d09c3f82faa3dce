/*
 * Converts records to and from the binary wire format, guided by the field descriptions of their
 * type. packetData runs a Writer over the fields and parseData a Reader, and lists recurse through
 * writeList and readList. Writing throws if a list or text is too long for its size field, and
 * then leaves none of the partial record in the buffer. Reading a message that ends early is no
 * error: it stops and keeps what it has got.
 */
#include "net/XMO_Interface.h"

#include <bit>
#include <cstring>

#include "net/DataType.h"
#include "runtime/base/Error.h"

static_assert(std::endian::native == std::endian::little,
              "the binary format is little-endian, and numbers are copied without conversion");

namespace {

using field::Kind;

[[noreturn]] void onlyInTheLobby(const field::Field& field) {
    throw Error("[XMO_Interface] battle messages don't support the type of " + std::string(field.name));
}

class Writer {
public:
    explicit Writer(Bytes& buffer) : _buffer(buffer), _start(buffer.size()), _size(_start) {}
    // Shrinks the buffer to the written part after finish. Without finish, as when write throws,
    // _start is still the old end, so the partial record vanishes.
    ~Writer() { _buffer.resize(_start); }

    template <class T>
    void put(T value) {
        put(&value, sizeof value);
    }
    void put(const void* bytes, size_t count) {
        if (_buffer.size() - _size < count) _buffer.resize(_size + count + 1000);
        std::memcpy(_buffer.data() + _size, bytes, count);
        _size += count;
    }
    void finish() { _start = _size; }

private:
    Bytes& _buffer;  // larger than the written part, until the destructor shrinks it
    size_t _start, _size;
};

void write(Writer& out, const field::Type& type, const void* record);

void writeList(Writer& out, const field::Field& field, const void* list) {
    const size_t size = field.access->size(list), most = field.kind == Kind::list8 ? 0xFF : 0xFFFF;
    if (size > most) throw Error("[XMO_Interface] too many elements in " + std::string(field.name));
    // The count comes first, in one byte or in two with the low one first: 300 elements fit only
    // list16 and give 2C 01.
    field.kind == Kind::list8 ? out.put(static_cast<uint8_t>(size)) : out.put(static_cast<uint16_t>(size));
    if (size == 0) return;
    const field::Type& type = field.element();
    const char* element = static_cast<const char*>(field.access->at(const_cast<void*>(list), 0));
    for (size_t i = 0; i < size; ++i, element += type.size) write(out, type, element);
}

void write(Writer& out, const field::Type& type, const void* record) {
    for (const field::Field& field : type.fields) {
        const void* value = field::at(field, record);
        switch (field.kind) {
            // The record holds u8 and u16 in 32 bits, as readValue shows. The low bytes come first
            // in memory, so copying 1 or 2 bytes cuts off the high ones without an error.
            case Kind::u8:
                out.put(value, 1);
                break;
            case Kind::u16:
                out.put(value, 2);
                break;
            case Kind::u32:
            case Kind::i32:
                out.put(value, 4);
                break;
            case Kind::u64:
                out.put(static_cast<const Amount*>(value)->value());
                break;
            case Kind::f32:
                out.put(static_cast<float>(*static_cast<const double*>(value)));
                break;
            case Kind::text: {
                const auto& text = *static_cast<const std::string*>(value);
                if (text.size() > 0xFFFF)
                    throw Error("[XMO_Interface] the text is too long in " + std::string(field.name));
                out.put(static_cast<uint16_t>(text.size()));
                out.put(text.data(), text.size());
                break;
            }
            case Kind::list8:
            case Kind::list16:
                writeList(out, field, value);
                break;
            default:
                onlyInTheLobby(field);
        }
    }
}

class Reader {
public:
    // Clamped so that left() can't wrap around for an offset beyond the end.
    Reader(Span bytes, size_t at) : _bytes(bytes), _at(std::min(at, bytes.size())) {}
    size_t at() const { return _at; }
    size_t left() const { return _bytes.size() - _at; }

    const uint8_t* take(size_t count) {  // null if fewer are left
        if (left() < count) return nullptr;
        _at += count;
        return _bytes.data() + _at - count;
    }
    // Wire is the type in the message, Held the one in the record. memcpy is used because the
    // bytes may not be aligned for Wire. With too few bytes left, the value stays as it was.
    template <class Wire, class Held = Wire>
    bool get(void* value) {
        const uint8_t* bytes = take(sizeof(Wire));
        if (!bytes) return false;
        Wire number;
        std::memcpy(&number, bytes, sizeof number);
        *static_cast<Held*>(value) = number;
        return true;
    }

private:
    Span _bytes;
    size_t _at;
};

bool read(Reader& in, const field::Type& type, void* record);

// If the message ends within a list, keeps the elements read so far. The last one may be incomplete.
bool readList(Reader& in, const field::Field& field, void* list) {
    uint32_t size = 0;
    if (!(field.kind == Kind::list8 ? in.get<uint8_t, uint32_t>(&size) : in.get<uint16_t, uint32_t>(&size))) {
        return false;
    }
    // Limits the memory for a damaged size. Each element takes at least a byte, so `left() + 1` elements are
    // enough to notice that the message is too short.
    size = static_cast<uint32_t>(std::min<size_t>(size, in.left() + 1));
    // A size of 60000 with 10 bytes left has become 11 by now. Emptying the list first drops the
    // old elements, whose values could otherwise show up in an incomplete one.
    field.access->resize(list, 0);
    if (size == 0) return true;
    field.access->resize(list, size);
    const field::Type& type = field.element();
    char* element = static_cast<char*>(field.access->at(list, 0));
    for (size_t i = 0; i < size; ++i, element += type.size) {
        if (read(in, type, element)) continue;
        field.access->resize(list, i + 1);
        return false;
    }
    return true;
}

bool readText(Reader& in, std::string& value) {
    uint16_t size = 0;
    // An empty text succeeds, because take(0) gives a position and not null.
    const uint8_t* text = in.get<uint16_t>(&size) ? in.take(size) : nullptr;
    if (text) value = view({text, size});
    return text;
}

bool readValue(Reader& in, const field::Field& field, void* value) {
    switch (field.kind) {
        case Kind::u8:
            return in.get<uint8_t, uint32_t>(value);
        case Kind::u16:
            return in.get<uint16_t, uint32_t>(value);
        case Kind::u32:
        case Kind::i32:
            // Signed numbers share this path, as the four bytes are stored unchanged: FF FF FF FF
            // reads as -1 in an i32.
            return in.get<uint32_t>(value);
        case Kind::u64:
            return in.get<uint64_t, Amount>(value);
        case Kind::f32:
            return in.get<float, double>(value);
        case Kind::text:
            return readText(in, *static_cast<std::string*>(value));
        case Kind::list8:
        case Kind::list16:
            return readList(in, field, value);
        default:
            onlyInTheLobby(field);
    }
}

bool read(Reader& in, const field::Type& type, void* record) {
    for (const field::Field& field : type.fields) {
        // Fields after the first missing one keep the values they had.
        if (!readValue(in, field, field::at(field, record))) return false;
    }
    return true;
}

}  // namespace

void XMO_Interface::packetData(Bytes& buffer, bool append, bool writeSize, bool writeType) const {
    if (!append) buffer.clear();
    if (!isBinary()) return;
    const size_t start = buffer.size();
    {
        // The inner block ends the Writer's life before the size is taken, as until then the
        // buffer may have spare bytes at its end. The zero holds the place of the size until it is
        // known.
        Writer out(buffer);
        if (writeSize) out.put(uint16_t{0});
        if (writeSize || writeType) {
            out.put(static_cast<uint16_t>(DataType::classTypeByName(recordType().name).value()));
        }
        // The cast to void gives the start of the complete object instead of this base.
        write(out, recordType(), dynamic_cast<const void*>(this));
        out.finish();
    }
    if (!writeSize) return;
    // The size counts itself and the type: 6 bytes of fields give 10, stored as 0A 00.
    const size_t size = buffer.size() - start;
    buffer[start] = static_cast<uint8_t>(size);
    buffer[start + 1] = static_cast<uint8_t>(size >> 8);
}

size_t XMO_Interface::parseData(Span buffer, size_t startOffset, bool isSizeIncluded, bool isTypeIncluded) {
    // Each included header moves the start by 2 bytes: offset 10 with both gives 14.
    Reader in(buffer, startOffset + 2 * isSizeIncluded + 2 * isTypeIncluded);
    if (isBinary()) read(in, recordType(), dynamic_cast<void*>(this));
    return in.at();
}
