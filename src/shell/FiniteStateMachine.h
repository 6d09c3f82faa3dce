#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "runtime/base/EventLoop.h"
#include "shell/State.h"

struct TransitionEvent {
    StateType to = StateType::None;  // None: the state below the current one
    int32_t duration = 500;          // ms until it is entered; the current one is left at once
};

// The stack of screen states. Only the top one lives as an object; a state that needs loading is entered
// through its loader, which replaces itself by it. Each transition is done when the call returns, and the
// caller may be the very state that is left.
class FiniteStateMachine : public Tracked {
public:
    template <class T>
    void add(StateType type, StateType loader = StateType::None) {
        _kinds[type] = {[] { return std::make_unique<T>(); }, loader};
    }

    State* current() const { return _state.get(); }  // null before the first
    StateType currentType() const { return _current; }
    bool isLoading() const { return _state && _state->isLoader(); }
    const std::vector<StateType>& stateStack() const { return _stack; }  // the root first

    void enter(StateType type, const StateArguments& args = {}) { transition({type, 0}, args); }
    void back(const StateArguments& args = {}) { transition({StateType::None, 0}, args); }
    void transition(const TransitionEvent& request, const StateArguments& args = {});
    void replaceState(StateType type, const StateArguments& args = {});      // without its loader
    void replaceMainState(StateType type, const StateArguments& args = {});  // through its loader
    void back2Root();  // the root alone is reset instead

protected:
    void forgetLeftStates() { _left.clear(); }  // when none of their functions can be running

private:
    struct Kind {
        std::function<std::unique_ptr<State>()> make;
        StateType loader;
    };
    void leave(StateType to);
    StateType loaderOr(StateType type);
    void enterState(StateType type, const StateArguments& args, size_t replaced);  // so many of the stack

    std::map<StateType, Kind> _kinds;
    std::vector<StateType> _stack;
    StateType _current = StateType::None, _previous = StateType::None;
    std::unique_ptr<State> _state;
    bool _hasLeft = false;  // the current state, while the next one is not there yet
    std::vector<std::unique_ptr<State>> _left;
    TimerId _delayed = 0;
};
