#pragma once
#include <string>
#include <string_view>
#include <variant>

#include "runtime/base/Ref.h"

class ExhibitionWorld;
class GameplayWorld;
struct BattleServerInfo;

// The screen states. Their classes are in src/app.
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

// Arguments for entering the lobby and the battle. Their loader states add the world that they have built.
struct LobbyEntry {
    uint32_t page = 0;
    bool fromSplash = false;
    Ref<ExhibitionWorld> world = nullptr;
};
struct BattleEntry {
    Ref<const BattleServerInfo> server = nullptr;  // if null, the loader asks the game hall
    Ref<GameplayWorld> world = nullptr;
};
using StateArguments = std::variant<std::monostate, LobbyEntry, BattleEntry>;

template <class T>
T argument(const StateArguments& args) {
    return args.index() == 0 ? T() : std::get<T>(args);
}

struct StateEvent {
    StateType from, to;
};

// A state that fills the whole screen. Each entry creates a new object, which is not used again after it is
// left. An override of one of the handlers below must call the base class's function.
class State : public Tracked {
public:
    virtual ~State() = default;
    bool isLoader() const { return _isLoader; }

    virtual void init(const StateArguments&) {}
    virtual void update(double /*dt*/) {}  // seconds
    // Called only in battles, which have more frames than updates.
    virtual void updateDisplay(double /*dt*/) {}
    virtual void enterStateHandler(const StateEvent&) {}
    virtual void resetStateHandler(const StateEvent&) { clear(); }
    virtual void leaveStateHandler(const StateEvent&) { clear(); }
    virtual void clear() {}
    // Returns " UI:" and the open page, for the event log.
    virtual std::string getCurrentUIName() const { return {}; }

protected:
    bool _isLoader = false;
};
