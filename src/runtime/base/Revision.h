#pragma once
#include <atomic>
#include <cstdint>

// The state of something that is shown. No two states have the same number, whosever they are: what lies
// where something else has lain is never taken for it. A copy is in the same state.
class Revision {
public:
    Revision() : _number(++last) {}
    void change() { _number = ++last; }
    uint64_t number() const { return _number; }  // never 0
    friend bool operator==(const Revision&, const Revision&) = default;

private:
    static inline std::atomic<uint64_t> last = 0;  // pictures are decoded on several threads
    uint64_t _number;
};
