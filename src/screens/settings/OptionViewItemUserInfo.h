#pragma once
#include "screens/settings/OptionViewItem.h"

// The player's role (game profile), its link to an account of the platform's game service, and other roles
// that the player can load instead. Only the global edition has all this; the others only offer to switch the
// store's account.
class OptionViewItemUserInfo : public OptionViewItem {
public:
    OptionViewItemUserInfo();
    void setDefault() override;
    static const ScreenLayout Layout;

private:
    void refresh() override;
    void showAccountButtons();
    void showCurrentRole();
    void showOtherRoles();
    void onChinaPlatformButtonClicked();

    Ref<UIView> _gameCenter, _roles, _current, _other1, _other2, _readText;
    Ref<UIButton2D> _left, _right, _google, _restore, _link, _china;
};
