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
    const bool back = request.to == StateType::None;
    if (back && _stack.size() < 2) throw Error("[FiniteStateMachine] there is no state to go back to");
    const StateType next = back ? _stack.end()[-2] : request.to;
    const StateType loader = _kinds[next].loader, entered = loader == StateType::None ? next : loader;
    leave(next);  // first: should it fail, the stack still leads to the root
    if (back) _stack.resize(_stack.size() - 2);
    _previous = !back ? _current : _stack.empty() ? StateType::None : _stack.front();
    if (request.duration <= 0) return enterState(entered, args);
    rt().loop.cancel(_delayed);
    _delayed = rt().loop.after(request.duration, Callback<>(this, [=, this] { enterState(entered, args); }));
}

void FiniteStateMachine::replaceState(StateType type, const StateArguments& args) {
    leave(type);
    if (!_stack.empty()) _stack.pop_back();
    enterState(type, args);
}

void FiniteStateMachine::replaceMainState(StateType type, const StateArguments& args) {
    leave(type);
    if (!_stack.empty()) _stack.pop_back();
    enter(type, args);
}

void FiniteStateMachine::back2Root() {
    if (_stack.size() > 1) {
        _stack.erase(_stack.begin() + 1, _stack.end() - 1);
        back();
    } else if (_state) {
        _hasLeft = false;  // where a leaving has failed
        _state->resetStateHandler({StateType::None, StateType::None});
    }
}

void FiniteStateMachine::leave(StateType to) {
    if (_state && !std::exchange(_hasLeft, true)) _state->leaveStateHandler({_current, to});
}

void FiniteStateMachine::enterState(StateType type, const StateArguments& args) {
    rt().loop.cancel(std::exchange(_delayed, 0));
    leave(type);  // a state that was entered while the one before it was left
    const Kind& kind = _kinds[type];
    if (!kind.make) throw Error("unknown state " + std::string(stateName(type)));
    _left.push_back(std::exchange(_state, kind.make()));
    _hasLeft = false;
    _current = type;
    _stack.push_back(type);
    _state->init(args);
    _state->enterStateHandler({_previous, type});
}
