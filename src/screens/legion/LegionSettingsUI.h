#pragma once
#include "ui/core/UISprite.h"

class MyLegionMainUI;
class UIInputText;
struct XMO_Army_Icon;

// A legion's name, type, badge and colour. While the player is in the editor for the badge or the colour,
// `host` stores the name, the badge and the colour; a change of the type is lost.
class LegionSettingsUI : public UISprite {
public:
    static const ScreenLayout Layout;

protected:
    LegionSettingsUI(MyLegionMainUI& host, const XMO_Army_Icon& ownBadge, uint32_t type);
    void showSettings(uint32_t army_id);

    MyLegionMainUI& _host;
    const Ref<XMO_Army_Icon> _badge;
    const uint32_t _color;
    uint32_t _type;

private:
    void showType();
    void onTypeLeftClicked();
    void onTypeRightClicked();
    void onBrowseClicked();
    void onEditLandIconClicked();

    // Both subclasses use the same layout file, so each needs all handlers that the file names.
    virtual void onCreateLegionClicked() {}
    virtual void onConfirmLegionClicked() {}
    virtual void onLegionNameEditClicked() {}
};

class LegionCreateUI : public LegionSettingsUI {
public:
    explicit LegionCreateUI(MyLegionMainUI& host);

private:
    void onBuilt() override;
    void showRankGate();
    void onCreateLegionClicked() override;

    Ref<UIInputText> _name;
};

// The settings of the player's own legion. May be created only while `corps().info` is set.
class LegionEditUI : public LegionSettingsUI {
public:
    explicit LegionEditUI(MyLegionMainUI& host);

private:
    void onBuilt() override;
    void refresh() override;
    void onLegionNameEditClicked() override;
    void onConfirmLegionClicked() override;
    void setLegionInfo();
};
