#pragma once

// An object that advances with time.
class IAnimatable {
public:
    virtual ~IAnimatable() = default;
    virtual void advanceTime(double seconds) = 0;
};
