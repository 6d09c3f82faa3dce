#pragma once
#include "lobby/Page.h"
#include "screens/kit/Scroll2DUI.h"
#include "social/FriendListPage.h"
#include "ui/core/ScreenLayout.h"

class UIMask2D;
class UIText;
struct XMO_Facebook_Friends_S2c;

// The friends' weekly ranking in the side overlay, with the fund that the player can collect from each
// friend.
class FriendUI : public Scroll2DUI, public Page, public SingleView<FriendUI> {
public:
    FriendUI();
    static const ScreenLayout Layout;

    void afterPlace() override;
    void askForPage();
    void refresh() override;
    void update(double dt) override;
    void dispose() override;

private:
    void onBuilt() override;
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void onQueryFriendComplete(const std::string& error);
    void showPage(const XMO_Facebook_Friends_S2c& page);

    void onMyInfoButtonClicked();
    void onFackbookButtonClicked();
    void onFaceBookLogoutClicked();
    void onCloseButtonClicked();

    FriendListPage _listener;
    double _sendMsgRecordTime = 0;  // seconds since the last heartbeat message to the server
    Ref<UIView> _my_fund, _pinned;
    Ref<UIText> _my_cd, _fundText, _myFundText;
    Ref<UIMask2D> _fundBar;
};
