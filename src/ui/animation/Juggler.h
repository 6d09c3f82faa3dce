#pragma once
#include <vector>

#include "runtime/Ref.h"

// Whatever advances with time.
class IAnimatable {
public:
    virtual ~IAnimatable() = default;
    virtual void advanceTime(double seconds) = 0;
};

class Juggler : public IAnimatable {
public:
    void add(const Ref<IAnimatable>& object);
    void remove(const Ref<IAnimatable>& object);
    void advanceTime(double seconds) override;

private:
    std::vector<Ref<IAnimatable>> mObjects;
};
