#pragma once

// An animation or a timer. Juggler calls advanceTime() in each frame.
class IAnimatable {
public:
    virtual ~IAnimatable() = default;
    virtual void advanceTime(double seconds) = 0;
};
