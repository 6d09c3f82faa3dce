#pragma once
#include "data/BackInfo.h"
#include "data/LegionCodes.h"
#include "lobby/Page.h"
#include "screens/kit/LegionWatch.h"
#include "ui/core/UISprite.h"

class UIButton2D;
struct XMO_Army_Icon;

// The legion's screen: four tabs, and the current page below them. Whenever the page changes, a new one is
// created. The pages for founding and editing a legion belong to the members' tab.
class MyLegionMainUI : public UISprite, public Page, public SingleView<MyLegionMainUI> {
public:
    using Mode = MY_LEGION_MAIN_UI_TYPE;
    using Badge = Ref<XMO_Army_Icon>;
    using Color = std::optional<uint32_t>;

    explicit MyLegionMainUI(std::optional<PrevLegionStatus> status);

    Mode mode() const { return _mode; }
    void setShowView();  // creates the current page anew
    void enterMyLegionMode() { enter(Mode::LEGION_MYLEGION_MODE); }
    void enterCreatMode(Badge badge = {}, Color color = {});
    void enterEditLegionMode(Badge badge = {}, Color color = {});
    void enterLegionIconEditMode(Badge badge);
    void enterLegionLandColorEditMode(Color color);

    // The player's choices while founding or editing a legion. If the player leaves the editors without
    // confirming them, a dialog offers to apply them, since they may have cost something.
    std::string currentCreateLegionName;
    Badge currentCreateLegionIcon;
    Color currentCreateLegionColor;

    void beforePlace() override { setShowView(); }
    std::string modeForLog() const override;
    std::any saveState() const override;
    void update(double dt) override;
    void dispose() override;

    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onButtonClicked(UIButton2D& tab);
    void enter(Mode mode);
    bool isEditing() const;
    void offerToApplyChoices();
    void showTabs();
    Ref<UIView> makePage();
    void removePage();

    Mode _mode;
    LegionWatch _legion;
    Color _selectedColor;
    Ref<UIView> _bar, _page;
};
