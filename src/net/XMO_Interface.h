#pragma once
#include "shell/Record.h"

// The base of every message that travels between the client and its servers.
struct XMO_Interface {
    virtual ~XMO_Interface() = default;
    virtual const field::Type& recordType() const = 0;
};

// A message of the game hall, which travels as JSON, and one of the battle, which travels as its bare fields.
#define MESSAGE(name, ...) RECORD_OF(XMO_Interface, name __VA_OPT__(, ) __VA_ARGS__)
#define BATTLE_MESSAGE(name, ...) RECORD_OF(XMO_Interface, name __VA_OPT__(, ) __VA_ARGS__)
