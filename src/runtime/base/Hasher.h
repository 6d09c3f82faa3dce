#pragma once
#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>

#include "runtime/base/Bytes.h"

// Hashes a sequence of values, to notice when any of them changes.
class Hasher {
public:
    uint64_t number() const { return _number; }
    Hasher& add(uint64_t part) {
        // Each step is invertible, so a single difference always changes the result.
        _number = (_number ^ part) * 0x9E3779B97F4A7C15;
        _number ^= _number >> 32;
        return *this;
    }
    Hasher& add(std::integral auto part) { return add(static_cast<uint64_t>(part)); }
    Hasher& add(double part) { return add(std::bit_cast<uint64_t>(part)); }
    Hasher& add(Span bytes) {
        add(bytes.size());
        for (; bytes.size() >= sizeof(uint64_t); bytes = bytes.subspan(sizeof(uint64_t))) add(word(bytes));
        return bytes.empty() ? *this : add(word(bytes));
    }
    template <class T>
        requires std::is_trivially_copyable_v<T>
    Hasher& addAll(const T& numbers) {  // T must have no padding
        return add(Span{reinterpret_cast<const uint8_t*>(&numbers), sizeof numbers});
    }

private:
    static uint64_t word(Span bytes) {
        uint64_t word = 0;
        std::memcpy(&word, bytes.data(), std::min(bytes.size(), sizeof word));
        return word;
    }
    uint64_t _number = 0;
};
