/*
 * Shows one hall of fame record, a player's or a legion's, on a page of its own. The page is
 * constructed with an id, then getTopListData() requests the record, and show() receives it and
 * ends with reveal(). The derived classes add the widgets and figures of their kind, while the
 * base class handles the signature.
 */
#pragma once
#include "ui/core/UISprite.h"

class UIButton2D;
class UIScrollBar2D;
class UIText;
struct XMO_ArmyInfo;
struct XMO_SinglePersonInfo;

// The hall of fame's page about one player or legion, hidden until the record has arrived. It has a signature
// that the owner can change.
class HOFInfoContentUI : public UISprite {
public:
    static const ScreenLayout Layout;

protected:
    explicit HOFInfoContentUI(bool ofLegion) : _ofLegion(ofLegion) {}
    // Call this last, when the other widgets are filled, since it makes the page visible.
    void reveal(const std::string& signature, bool editable);

private:
    void resetHofSignature(const std::string& signature);
    void onSignatureChanged(uint32_t type, const std::string& signature);
    void onSignatureClicked();

    const bool _ofLegion;
    // Empty if there is no signature, even while a hint is on display.
    std::string _signature;
    Ref<UIButton2D> _button;
    Ref<UIText> _words;
    Ref<UIView> _pencil;
};

class HOFPersonInfoContentUI : public HOFInfoContentUI {
public:
    explicit HOFPersonInfoContentUI(uint32_t role_id);
    void getTopListData();
    static const ScreenLayout Layout;

private:
    void show(const Ref<XMO_SinglePersonInfo>& player);

    const uint32_t _role_id;
    Ref<UIText> _name;
};

class HOFLegionInfoContentUI : public HOFInfoContentUI {
public:
    explicit HOFLegionInfoContentUI(uint32_t army_id);
    void getTopListData();
    static const ScreenLayout Layout;

private:
    void show(const Ref<XMO_ArmyInfo>& legion);
    void setHofLegionMembers(const XMO_ArmyInfo& legion);

    const uint32_t _army_id;
    Ref<UIText> _name;
    Ref<UIScrollBar2D> _scrollbar;
};
