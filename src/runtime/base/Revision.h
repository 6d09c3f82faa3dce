#pragma once
#include <atomic>
#include <cstdint>

// A number that identifies one state of a picture or a drawing, so that caches notice changes. Numbers are
// unique across all objects, so a new object at the address of a deleted one is never mistaken for it. A copy
// has the same number.
class Revision {
public:
    Revision() : _number(++last) {}
    void change() { _number = ++last; }
    uint64_t number() const { return _number; }  // never 0
    friend bool operator==(const Revision&, const Revision&) = default;

private:
    static inline std::atomic<uint64_t> last = 0;  // atomic, since pictures are decoded on several threads
    uint64_t _number;
};
