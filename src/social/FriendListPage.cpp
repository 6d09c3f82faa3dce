#include "social/FriendListPage.h"

#include "game/requests/Request.h"
#include "net/SessionManager.h"
#include "net/messages/SocialMessages.h"
#include "social/Implementor.h"

// The panel calls this while the signal delivers a page. A listener added meanwhile gets only later
// messages. If it got this page too, the panel would request pages endlessly.
void FriendListPage::initiate(Callback<> pageCame, Callback<> signedInElsewhere) {
    _pageCame = std::move(pageCame);
    _errCallback = std::move(signedInElsewhere);
    if (!std::exchange(_listening, true))
        sessions().gamehallSession.signalMessageArrival.add(this, &FriendListPage::onMessage);
}

void FriendListPage::terminate() {
    if (std::exchange(_listening, false) && SessionManager::instance())
        sessions().gamehallSession.signalMessageArrival.remove(this, &FriendListPage::onMessage);
}

void FriendListPage::sendSocialHeartMessage() const {
    if (_listening) ops::post(XMO_Facebook_Friends_Heartbeat_C2s());
}

void FriendListPage::onMessage(Connection&, const Ref<XMO_Interface>& message) {
    if (!_listening) return;
    if (const auto* change = dynamic_cast<const XMO_Facebook_Friends_Change_S2c*>(message.get()))
        Implementor::syncFriendPage(*change);
    else if (dynamic_cast<const XMO_Facebook_Friends_Elsewhere_Login_S2c*>(message.get()))
        _errCallback();
    else if (dynamic_cast<const XMO_Facebook_Friends_S2c*>(message.get()))
        _pageCame();
}
