#pragma once
#include <optional>

#include "app/SceneState.h"
#include "data/BattleInfo.h"

class Connection;
class GameplayWorld;

// From the name of a battle server to a running battle, behind a loading bar. Its argument is the
// BattleServerInfo; without one it asks the game hall.
class GameplayLoaderState : public SceneState {
public:
    static constexpr int64_t ServerInfoPatienceMs = 30'000;

    GameplayLoaderState() { _isLoader = true; }
    void init(const StateArguments& args) override;
    void enterStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;
    void update(double dt) override;

private:
    enum Step {
        STATE_INIT,
        STATE_PRELOAD,
        STATE_INIT_SESSION,
        STATE_POOL_LOAD,
        STATE_WAITING_POOL,
        STATE_WAITING_RESOURCE,
        STATE_STATIC_INFO,
        STATE_DYNIMIC_INFO,
        STATE_GAME_STARTED,
        Failed,
    };
    bool step(double dt);  // true when it is done
    void playLoadingBar(uint32_t percent);
    void checkBattleInfo();
    void initSession();
    void onSessionConnected(Connection& session);
    bool logIn();
    bool startGame();
    void awaitDynamicInfo(double dt);
    void fail(const std::string& key);

    Step _state = STATE_INIT;
    std::optional<BattleServerInfo> _battleServerInfo;
    Ref<GameplayWorld> _world;
    bool _isVerify = false;           // the pre-login is sent
    std::optional<int64_t> _askedAt;  // the game hall, for the battle server
    uint32_t _loadingPercent = 0;
    int32_t _waitFrame = 0;
};
