#pragma once
#include <array>

#include "data/Countdown.h"
#include "ui/core/UIViewContainer2D.h"

class BattleUI;
class UIButton2D;
class UIScrollBar2D;
class UIText;
struct XMO_Land_War_Player_Info;
struct XMO_Land_War_Vs_Army_Info;
struct XMO_Land_War_Vs_Info;
struct XMO_Land_War_Vs_Info_Change;

// The players who are getting ready for a final of the land war, shown instead of the battle page's cards:
// those of the player's legion and of its rival, for one land at a time. It stays hidden until the game
// server has sent the players.
class LandWarFinalUI : public UIViewContainer2D {
public:
    // Land 0 selects the first one whose final the player can play.
    LandWarFinalUI(BattleUI& page, uint32_t land_id);
    static const ScreenLayout Layout;

    void update(double dt) override;
    void dispose() override;

private:
    using Army = XMO_Land_War_Vs_Army_Info;
    struct Side {
        std::string name;  // the name of this side's group in the layout
        Ref<Army> army = {};
        std::array<Ref<XMO_Land_War_Player_Info>, 4> slots = {};  // a player keeps the same slot
    };

    void requestLand(uint32_t land_id);
    void setDefault(const Ref<XMO_Land_War_Vs_Info>& info, uint32_t land_id);
    void reSetDefault(const Ref<XMO_Land_War_Vs_Info_Change>& change);
    void setArmies(const std::vector<Ref<Army>>& armies);
    static void assignSlots(Side& side);

    void refresh() override;
    void markLand(uint32_t land_id);
    void updateFinalTicket();
    void showSide(const Side& side);
    void showReadyButton();

    void onLeftButtonClicked(UIButton2D& button);
    void onLeftMemberButtonClicked();

    BattleUI& _page;
    uint32_t _land_id;
    bool _answered = false, _refused = false;
    std::optional<Countdown> _end;  // empty if there is no countdown
    Side _own{"left"}, _rival{"right"};
    std::vector<Ref<UIButton2D>> _landButtons;  // `serialNO` is the land's id
    Ref<UIScrollBar2D> _landList;
    Ref<UIText> _tickets, _time, _role, _fuel;
    Ref<UIButton2D> _ready;
};
