#pragma once
#include <vector>

#include "content/LT.h"
#include "shell/Signal.h"
#include "shell/Single.h"
#include "ui/widgets/HallOfFame.h"

class UIText;
class UIView;
struct XMO_ArmyInfo;
struct XMO_HoF_ChangeAD_Rsp;
struct XMO_HoF_ID_List;
struct XMO_SinglePersonInfo;

// The hall of fame: its members, and how their names are displayed on all screens.
class HOFManager : public Single<HOFManager>, public HallOfFame, public Tracked {
public:
    static constexpr uint32_t PERSONAL_NAME_TYPE_BROWN = 0, PERSONAL_NAME_TYPE_BROWN_BLACK = 1,
                              PERSONAL_NAME_TYPE_BROWN_LIGHT = 2;
    static constexpr uint32_t ARMY_NAME_TYPE_PURPLE = 0, ARMY_NAME_TYPE_PURPLE_BLACK = 1,
                              ARMY_NAME_TYPE_PURPLE_LIGHT = 2, ARMY_NAME_TYPE_PURPLE_1 = 3,
                              ARMY_NAME_TYPE_PURPLE_2 = 4;
    static constexpr uint32_t CHANGE_AD_PROSON = 0, CHANGE_AD_ARMY = 1;

    HOFManager() { setCurrent(this); }

    void handlerHOFlist(const Ref<XMO_HoF_ID_List>& xmo);
    bool isHOFPlayer(uint32_t role_id) const override;
    bool isHOFArmy(uint32_t army_id) const override;

    // These functions show a name literally, with the colour of `style` and with `outline`. Names in the hall
    // of fame get special colours and outlines instead, which depend on `show_type`.
    static void setPlayerNickName(uint32_t show_type, UIText& text, uint32_t role_id,
                                  const std::string& nickName, std::string_view style, LTOptions custom = {},
                                  std::optional<Glow> outline = {});
    static void setArmyName(uint32_t show_type, UIText& text, uint32_t army_id, const std::string& armyName,
                            std::string_view style, LTOptions custom = {}, std::optional<Glow> outline = {});
    // Shows the number of tickets in a view that has the children "hof_1", "text" and "hof_disable_1" to
    // "hof_disable_3".
    static void setTicket(UIView& view, uint32_t ticket);

    // These show the waiting indicator. They don't call back after a refusal, nor for an unknown id.
    void getPersonList(Callback<> callback);
    void getArmyList(Callback<> callback);
    void getPersonDetail(uint32_t role_id, Callback<const Ref<XMO_SinglePersonInfo>&> callback);
    // Sorts the legion's members before it calls back.
    void getArmyDetail(uint32_t army_id, Callback<const Ref<XMO_ArmyInfo>&> callback);
    void changeAD(uint32_t type, const std::string& text,
                  Callback<const XMO_HoF_ChangeAD_Rsp&> callback = {});
    // Arguments: the `type` that changeAD() was called with, and the new text.
    Signal<uint32_t, const std::string&> signalADChanged{"HOFManager.signalADChanged"};

    // These lists are sorted, the best first.
    const std::vector<Ref<XMO_SinglePersonInfo>>& showPersonList() const { return _showPersonList; }
    const std::vector<Ref<XMO_ArmyInfo>>& showArmyList() const { return _showArmyList; }

private:
    Ref<XMO_HoF_ID_List> _hofList;
    std::vector<Ref<XMO_SinglePersonInfo>> _showPersonList;
    std::vector<Ref<XMO_ArmyInfo>> _showArmyList;
};
