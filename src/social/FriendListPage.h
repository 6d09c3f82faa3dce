#pragma once
#include "runtime/base/Callback.h"

class Connection;
struct XMO_Interface;

// Listens to the game server while the friends' panel shows a page. Owned by the panel.
class FriendListPage : public Tracked {
public:
    static constexpr const char* CONFLICT = "FACEBOOK_ERR_CONFLICT";

    void initiate(Callback<> pageCame, Callback<> signedInElsewhere);
    void terminate();
    void sendSocialHeartMessage() const;

private:
    void onMessage(Connection& connection, const Ref<XMO_Interface>& message);

    bool _listening = false;
    Callback<> _pageCame, _errCallback;
};
