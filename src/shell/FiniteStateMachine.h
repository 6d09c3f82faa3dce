#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "runtime/base/EventLoop.h"
#include "shell/State.h"

struct TransitionEvent {
    StateType to = StateType::None;  // None: back to the state below the current one
    int32_t duration = 500;          // milliseconds until `to` is entered; the current state is left at once
};

// The stack of screen states. Only the top state exists as an object. A state that needs loading is entered
// through a loader state, which replaces itself with the real state when everything is loaded. A transition
// without a delay is complete when the call returns. The current state may start a transition itself, since
// it is destroyed only later.
class FiniteStateMachine : public Tracked {
public:
    template <class T>
    void add(StateType type, StateType loader = StateType::None) {
        _kinds[type] = {[] { return std::make_unique<T>(); }, loader};
    }

    State* current() const { return _state.get(); }  // null before the first state
    StateType currentType() const { return _current; }
    bool isLoading() const { return _state && _state->isLoader(); }
    const std::vector<StateType>& stateStack() const { return _stack; }  // from the root to the current state

    void enter(StateType type, const StateArguments& args = {}) { transition({type, 0}, args); }
    void back(const StateArguments& args = {}) { transition({StateType::None, 0}, args); }
    void transition(const TransitionEvent& request, const StateArguments& args = {});
    // Enters the new state without its loader.
    void replaceState(StateType type, const StateArguments& args = {});
    // Enters the new state through its loader.
    void replaceMainState(StateType type, const StateArguments& args = {});
    void back2Root();  // returns to the lowest state of the stack; resets it if it is the current one

protected:
    // Destroys the states that have been left; call it only while none of their functions is running.
    void freeExitedStates() { _exitedStates.clear(); }

private:
    struct Kind {
        std::function<std::unique_ptr<State>()> make;
        StateType loader;
    };
    void leave(StateType to);
    StateType loaderOr(StateType type);
    // Enters a state after removing the top `replaced` states from the stack.
    void enterState(StateType type, const StateArguments& args, size_t replaced);

    std::map<StateType, Kind> _kinds;
    std::vector<StateType> _stack;
    StateType _current = StateType::None, _previous = StateType::None;
    std::unique_ptr<State> _state;
    bool _hasExited = false;  // the current state has exited, and the next one is not entered yet
    std::vector<std::unique_ptr<State>> _exitedStates;
    TimerId _delayed = 0;
};
