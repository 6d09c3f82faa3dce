#pragma once
#include "runtime/base/Bytes.h"
#include "shell/Record.h"

// The base of every message that travels between the client and its servers.
struct XMO_Interface {
    virtual ~XMO_Interface() = default;
    virtual const field::Type& recordType() const = 0;

    // Writes the binary form of a battle message: the fields in their order, little-endian, without padding.
    // Writes nothing for a lobby message, which is sent as JSON. `writeSize` writes the size, which includes
    // its own 2 bytes, and also the type.
    void packetData(Bytes& buffer, bool append = true, bool writeSize = false, bool writeType = true) const;
    // Returns the position after the message. If a server of an older version sends fewer fields, the others
    // keep their values.
    size_t parseData(Span buffer, size_t startOffset = 0, bool isSizeIncluded = true,
                     bool isTypeIncluded = true);

protected:
    virtual bool isBinary() const { return false; }
};

struct BattleMessage : XMO_Interface {
protected:
    bool isBinary() const final { return true; }
};

#define MESSAGE(name, ...) RECORD_OF(XMO_Interface, name __VA_OPT__(, ) __VA_ARGS__)
#define BATTLE_MESSAGE(name, ...) RECORD_OF(BattleMessage, name __VA_OPT__(, ) __VA_ARGS__)
