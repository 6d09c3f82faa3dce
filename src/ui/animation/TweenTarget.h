#pragma once
#include <functional>
#include <string_view>

// An object whose numbers a tween can change by name, such as "alpha" or "x". It must also be Tracked, so
// that a tween notices when it is gone.
class TweenTarget {
public:
    struct Number {
        std::function<double()> get;  // `get` and `set` are empty if there is no number with this name
        std::function<void(double)> set;
    };
    virtual Number number(std::string_view name) = 0;

protected:
    ~TweenTarget() = default;
};
