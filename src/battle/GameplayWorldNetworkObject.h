#pragma once
#include <vector>

#include "net/messages/BattleCommandMessages.h"

class Connection;
class GameplayWorld;

// The only door between the servers and a running battle. What a message with a frame says, happens when the
// replay of the other tanks reaches that frame.
class GameplayWorldNetworkObject : public Tracked {
public:
    explicit GameplayWorldNetworkObject(GameplayWorld& world);  // listens to both connections
    ~GameplayWorldNetworkObject();

    void sendMsg(const XMO_Interface& message);
    void sendFrameSyncPkg();
    void receive(const Ref<XMO_Interface>& message);

    void preUpdate();        // before a step: tanks that enter play in it
    void update(double dt);  // in a step, and in each frame of the loader's last wait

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
    std::vector<Pending> _pending;  // by frame, then by arrival
    XMO_BC_PlayerUserCmds _batch;   // kept for its memory
    double _frameSyncCountdown = 0, _testCountdown;
};
