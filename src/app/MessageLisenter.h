#pragma once
#include "game/player/FeatureRegistry.h"
#include "net/Connection.h"
#include "ui/core/UIWindow.h"

// Passes messages from the game hall to the features that have a route for them, before any request handles
// them.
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
