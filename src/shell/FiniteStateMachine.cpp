#include "shell/FiniteStateMachine.h"

#include "runtime/Runtime.h"

std::string_view stateName(StateType type) {
    static constexpr std::array<std::string_view, 7> names{"none",
                                                           "PennarilSplashState",
                                                           "SplashState",
                                                           "ExhibitionLoaderState",
                                                           "ExhibitionState",
                                                           "GameplayLoaderState",
                                                           "GameplayState"};
    return names[static_cast<size_t>(type)];
}

void FiniteStateMachine::transition(const TransitionEvent& request, const StateArguments& args) {
    if (request.to != StateType::None) {
        _next = request.to;
        _previous = _current;
    } else {
        if (_stack.size() < 2) throw Error("[FiniteStateMachine] there is no state to go back to");
        _stack.pop_back();
        _next = _stack.back();
        _stack.pop_back();
        _previous = _stack.empty() ? StateType::None : _stack.front();
    }
    const StateType loader = _kinds[_next].loader, entered = loader == StateType::None ? _next : loader;
    leave();
    if (request.duration <= 0) return enterState(entered, args);
    rt().loop.cancel(_delayed);
    _delayed = rt().loop.after(request.duration, Callback<>(this, [=, this] { enterState(entered, args); }));
}

void FiniteStateMachine::replaceState(StateType type, const StateArguments& args) {
    leave();
    if (!_stack.empty()) _stack.pop_back();
    enterState(type, args);
}

void FiniteStateMachine::replaceMainState(StateType type, const StateArguments& args) {
    leave();
    if (!_stack.empty()) _stack.pop_back();
    enter(type, args);
}

void FiniteStateMachine::back2Root() {
    if (_stack.size() > 1) {
        _stack.erase(_stack.begin() + 1, _stack.end() - 1);
        back();
    } else if (_state) {
        _state->resetStateHandler({StateType::None, StateType::None});
    }
}

void FiniteStateMachine::leave() {
    if (_state && !std::exchange(_hasLeft, true)) _state->leaveStateHandler({_current, _next});
}

void FiniteStateMachine::enterState(StateType type, const StateArguments& args) {
    rt().loop.cancel(std::exchange(_delayed, 0));
    leave();  // a state that was entered while the one before it was left
    if (_state) _left.push_back(std::move(_state));
    const auto kind = _kinds.find(type);
    if (kind == _kinds.end() || !kind->second.make)
        throw Error("unknown state " + std::string(stateName(type)));
    _current = type;
    _stack.push_back(type);
    _state = kind->second.make();
    _hasLeft = false;
    _state->init(args);
    _state->enterStateHandler({_previous, type});
}
