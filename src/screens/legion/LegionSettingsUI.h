#pragma once
#include "ui/core/UISprite.h"

class MyLegionMainUI;
class UIInputText;
struct XMO_Army_Icon;

// A legion's name, type, badge and colour. The host keeps all but the type while the editors are open.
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

    // Both subclasses use the same document, so each needs all of its handlers.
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

// May be created only while Corps has the legion's record.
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
