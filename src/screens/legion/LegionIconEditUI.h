#pragma once
#include <array>

#include "ui/core/UISprite.h"

class LegionIconItemUI;
class MyLegionMainUI;
class UIButton2D;
class UIScrollBar2D;
struct LegionIconInfo;
struct XMO_Army_Icon;

// The editor for a legion's badge, which consists of a shape, a background and a pattern. It sells parts that
// the legion lacks, and returns the badge to the settings page, which sends it to the game server.
class LegionIconEditUI : public UISprite {
public:
    explicit LegionIconEditUI(MyLegionMainUI& host);
    static const ScreenLayout Layout;

private:
    struct Kind {
        std::vector<Ref<LegionIconInfo>> shown;
        Ref<LegionIconInfo> selected;  // null only if `shown` is empty
    };
    struct Price {
        uint32_t diamonds = 0, fund = 0;
    };

    void onBuilt() override;
    void listParts();
    void showTab();
    void showSelection();
    Ref<XMO_Army_Icon> badge() const;
    Price price() const;

    void onButtonClicked(UIButton2D& tab);
    void onSeleteButtonClicked(LegionIconItemUI& item);
    void onLegionIconOKClicked();
    void buyLegionIcon();
    void setLegionIconOK();

    MyLegionMainUI& _host;
    const uint32_t _army_id;      // 0 while the player founds a legion
    const uint32_t _seenVersion;  // parts that were added after this version are marked as new
    std::array<Kind, 3> _kinds;
    size_t _tab = 0;
    Ref<UIScrollBar2D> _list;
};
