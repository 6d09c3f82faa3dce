#pragma once
#include <cstdint>
#include <iterator>

namespace hall {

// A random number generator whose numbers depend only on the seed, not on the standard library.
class Dice {
public:
    explicit Dice(uint64_t seed) : _state(seed) {}
    uint32_t below(uint32_t bound);  // returns 0 if `bound` is 0
    uint32_t between(uint32_t least, uint32_t most) { return least + below(most - least + 1); }
    bool chance(uint32_t percent) { return below(100) < percent; }
    double within(double least, double most) { return least + (most - least) * below(1 << 20) / (1 << 20); }
    const auto& pick(const auto& list) { return list[below(static_cast<uint32_t>(std::size(list)))]; }

private:
    uint64_t _state;
};

}  // namespace hall
