#pragma once
#include "app/LoaderState.h"

class Connection;

// Connects to a battle server and loads the battle, behind a loading bar.
class GameplayLoaderState : public LoaderState {
public:
    GameplayLoaderState();
    void init(const StateArguments& args) override;
    void enterStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;
    void update(double dt) override;

private:
    bool findServer();
    void adoptServer();
    void initSession();
    void onSessionConnected(Connection& session);
    bool buildWorld();
    bool fillPools();
    bool awaitServer();
    bool logIn();
    bool startGame();
    bool awaitDynamicInfo();
    void timeOut() override;
    void fail(const std::string& key);

    Ref<const BattleServerInfo> _battleServerInfo;
    Ref<GameplayWorld> _world;
    bool _awaitsServer = false;  // the battle server's address hasn't arrived yet
    bool _asked = false;         // the address has been requested from the game server
    bool _isVerify = false;      // the pre-login has been sent
};
