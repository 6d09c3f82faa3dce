#pragma once
#include <any>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/base/Error.h"
#include "runtime/base/Ref.h"

// The screen states, by name: src/app has their classes.
enum class StateType {
    None,
    PennarilSplashState,
    SplashState,
    ExhibitionLoaderState,
    ExhibitionState,
    GameplayLoaderState,
    GameplayState
};
std::string_view stateName(StateType type);

// What a state is handed when it is entered: {false, 2}. All that outlives the state before it.
using StateArguments = std::vector<std::any>;

// The argument at that place; `otherwise` when there are fewer. It must be of the very type that was given.
template <class T>
T argument(const StateArguments& args, size_t place, T otherwise = {}) {
    if (place >= args.size()) return otherwise;
    if (const T* value = std::any_cast<T>(&args[place])) return *value;
    throw Error("[State] argument " + std::to_string(place) + " is no " + std::string(typeName<T>()));
}

struct StateEvent {
    StateType from, to;
};

// What fills the whole screen. Each entry makes a new object; once left it is not used again. Who overrides a
// handler calls the base's too.
class State : public Tracked {
public:
    virtual ~State() = default;
    bool isLoader() const { return _isLoader; }

    virtual void init(const StateArguments&) {}
    virtual void update(double /*dt*/) {}         // seconds
    virtual void updateDisplay(double /*dt*/) {}  // of the battle, which has more frames than updates
    virtual void enterStateHandler(const StateEvent&) {}
    virtual void resetStateHandler(const StateEvent&) { clear(); }
    virtual void leaveStateHandler(const StateEvent&) { clear(); }
    virtual void clear() {}
    // " UI:" and the open page, for the event log.
    virtual std::string getCurrentUIName() const { return {}; }

protected:
    bool _isLoader = false;
};
