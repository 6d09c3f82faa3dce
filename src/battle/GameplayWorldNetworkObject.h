#pragma once
#include <vector>

#include "net/messages/BattleCommandMessages.h"

class Connection;
class GameplayWorld;

// Sends and receives all messages of a running battle. A message with a frame number is applied when the
// replay of the other tanks reaches that frame.
class GameplayWorldNetworkObject : public Tracked {
public:
    explicit GameplayWorldNetworkObject(GameplayWorld& world);  // listens to the game and battle servers
    ~GameplayWorldNetworkObject();

    void sendMsg(const XMO_Interface& message);
    void sendFrameSyncPkg();
    void receive(const Ref<XMO_Interface>& message);

    void preUpdate();        // called before a step; adds the tanks that enter play in it
    void update(double dt);  // called in each step, and by GameplayLoaderState::awaitDynamicInfo()

private:
    struct Routes;
    using Apply = void (*)(GameplayWorld&, XMO_Interface&);
    struct Pending {
        int32_t frame;
        Ref<XMO_Interface> message;
        Apply apply;
    };

    void onMessage(Connection&, const Ref<XMO_Interface>& message);
    void queue(Pending pending);
    void sendPendingMoves();
    void testNetwork(double dt);

    GameplayWorld& _world;
    std::vector<Pending> _pending;  // sorted by frame, then by arrival
    XMO_BC_PlayerUserCmds _batch;   // a member only to reuse its memory
    double _frameSyncCountdown = 0, _testCountdown;
};
