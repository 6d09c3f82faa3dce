#pragma once

// Base of an interface that a floor below asks and a floor above answers. Until somebody does, the
// interface's own neutral answers hold.
template <class T>
class Provided {
public:
    static T& current() {
        static T neutral;
        return _current ? *_current : neutral;
    }
    static void setCurrent(T* provider) { _current = provider; }  // null: back to the neutral answers

private:
    static inline T* _current = nullptr;
};
