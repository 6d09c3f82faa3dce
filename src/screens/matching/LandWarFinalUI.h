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

// The ready room of the land war's final, in the place of the battle page's cards: for one land at a time,
// the player's legion against its rival. It stays hidden until the hall has told who is there.
class LandWarFinalUI : public UIViewContainer2D {
public:
    // Land 0 is the first whose final the player can fight.
    LandWarFinalUI(BattleUI& page, uint32_t land_id);
    static const ScreenLayout Layout;

    void update(double dt) override;
    void dispose() override;

private:
    using Army = XMO_Land_War_Vs_Army_Info;
    struct Side {
        std::string name;  // of its group in the layout
        Ref<Army> army = {};
        std::array<Ref<XMO_Land_War_Player_Info>, 4> slots = {};  // a player keeps his while he stays
    };

    void ask(uint32_t land_id);
    void setDefault(const Ref<XMO_Land_War_Vs_Info>& info, uint32_t land_id);
    void reSetDefault(const Ref<XMO_Land_War_Vs_Info_Change>& change);
    void takeSides(const std::vector<Ref<Army>>& armies);
    static void seat(Side& side);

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
    std::optional<Countdown> _end;  // nothing: the room has no countdown
    Side _own{"left"}, _rival{"right"};
    std::vector<Ref<UIButton2D>> _landButtons;  // each with its land as `serialNO`
    Ref<UIScrollBar2D> _landList;
    Ref<UIText> _tickets, _time, _role, _fuel;
    Ref<UIButton2D> _ready;
};
