#pragma once
#include "data/Rows.h"
#include "screens/kit/DialogUI.h"

struct DB_PACKAGE_SHOW_INFO_212;

// The message box in ENERGY_MODE: counts down to the next free fuel and offers a refill, a larger tank and
// the bonus for inviting friends.
class EnergyDialogUI : public DialogUI {
public:
    explicit EnergyDialogUI(DialogContent content);
    void update(double dt) override;
    void dispose() override;
    static const ScreenLayout Layout;

private:
    void build() override;
    void arrange();
    void showFuel();
    void setFaceBookText();
    void onEneryClicked();
    void onFackBookClicked();

    Row<DB_PACKAGE_SHOW_INFO_212> _package;
    // Texts with icons are rebuilt whenever they are set, so they are set only when the time or the price
    // changes.
    std::string _last_time;
    std::optional<uint32_t> _price;
    Ref<UIImage2D> _background, _steel;
    Ref<UIText> _heading, _message, _refillText, _inviteText;
    Ref<UIButton2D> _energy, _refill, _invite;
};
