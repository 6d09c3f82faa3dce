#pragma once
#include "game/player/FeatureRegistry.h"
#include "net/Connection.h"
#include "ui/core/UIWindow.h"

// Passes messages from the game server to the features' handlers. A reply reaches these handlers before it
// reaches the code that sent the request.
class MessageLisenter : public Single<MessageLisenter>, public Tracked {
public:
    explicit MessageLisenter(Connection& gamehall) {
        gamehall.signalMessageArrival.add(this, &MessageLisenter::onMessageArrival);
    }

private:
    void onMessageArrival(Connection&, const Ref<XMO_Interface>& message) {
        FeatureRegistry::instance()->deliver(message);
        uiWindow().refreshSoon();
    }
};
