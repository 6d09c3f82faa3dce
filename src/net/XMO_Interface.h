#pragma once
#include "runtime/base/Bytes.h"
#include "shell/Record.h"

// The base of every message that travels between the client and its servers.
struct XMO_Interface {
    virtual ~XMO_Interface() = default;
    virtual const field::Type& recordType() const = 0;

    // Writes the battle's binary form: the fields in their order, little-endian, without padding. Lobby
    // messages have none, and write nothing. The size counts itself, and the type always follows it.
    void packetData(Bytes& buffer, bool append = true, bool writeSize = false, bool writeType = true) const;
    // Returns the position after the message. An older server may send fewer fields than there are.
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
