#pragma once
#include <functional>
#include <string_view>

// Whose numbers a tween can move, by their names: "alpha", "x". It is Tracked besides, so that a tween
// knows when it is gone.
class TweenTarget {
public:
    struct Number {
        std::function<double()> get;  // both empty where there is no such number
        std::function<void(double)> set;
    };
    virtual Number number(std::string_view name) = 0;

protected:
    ~TweenTarget() = default;
};
