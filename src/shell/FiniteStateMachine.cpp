#include "shell/FiniteStateMachine.h"

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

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

namespace {

// If a state throws while it is entered, it is cleared at once and counts as left, since leaving it would
// undo steps that never happened.
void begin(const std::unique_ptr<State>& current, bool& hasExited, const std::function<void(State&)>& enter) {
    State& state = *current;
    try {
        enter(state);
    } catch (...) {
        if (current.get() == &state && !std::exchange(hasExited, true)) guarded([&] { state.clear(); });
        throw;
    }
}

}  // namespace

void FiniteStateMachine::transition(const TransitionEvent& request, const StateArguments& args) {
    const bool back = request.to == StateType::None;
    if (back && _stack.size() < 2) throw Error("[FiniteStateMachine] there is no state to go back to");
    const StateType next = back ? _stack.end()[-2] : request.to;
    const size_t replaced = back ? 2 : 0;
    leave(next);
    _previous = !back ? _current : _stack.size() > 2 ? _stack.front() : StateType::None;
    if (request.duration <= 0) return enterState(loaderOr(next), args, replaced);
    rt().loop.cancel(_delayed);
    _delayed = rt().loop.after(request.duration,
                               Callback<>(this, [=, this] { enterState(loaderOr(next), args, replaced); }));
}

void FiniteStateMachine::replaceState(StateType type, const StateArguments& args) {
    leave(type);
    enterState(type, args, 1);
}

void FiniteStateMachine::replaceMainState(StateType type, const StateArguments& args) {
    leave(type);
    _previous = _current;
    enterState(loaderOr(type), args, 1);
}

void FiniteStateMachine::back2Root() {
    if (_stack.size() > 1) {
        _stack.erase(_stack.begin() + 1, _stack.end() - 1);
        back();
    } else if (_state) {
        _hasExited = false;  // still true if an earlier transition threw an exception
        begin(_state, _hasExited,
              [](State& root) { root.resetStateHandler({StateType::None, StateType::None}); });
    }
}

void FiniteStateMachine::leave(StateType to) {
    if (_state && !std::exchange(_hasExited, true)) _state->leaveStateHandler({_current, to});
}

StateType FiniteStateMachine::loaderOr(StateType type) {
    const StateType loader = _kinds[type].loader;
    return loader == StateType::None ? type : loader;
}

void FiniteStateMachine::enterState(StateType type, const StateArguments& args, size_t replaced) {
    rt().loop.cancel(std::exchange(_delayed, 0));
    // The caller has already left the old state. But while that state was being left, it may have entered
    // another one, which must be left, too.
    leave(type);
    const Kind& kind = _kinds[type];
    if (!kind.make) throw Error("unknown state " + std::string(stateName(type)));
    // Creates the state before the stack changes, since `make` may throw.
    _exitedStates.push_back(std::exchange(_state, kind.make()));
    _hasExited = false;
    _current = type;
    _stack.resize(_stack.size() - std::min(replaced, _stack.size()));
    _stack.push_back(type);
    begin(_state, _hasExited, [&](State& entered) {
        entered.init(args);  // this may enter another state, so `entered` may no longer be the current one
        if (_state.get() == &entered) entered.enterStateHandler({_previous, type});
    });
}
