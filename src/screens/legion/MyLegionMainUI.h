#pragma once
#include "data/BackInfo.h"
#include "data/LegionCodes.h"
#include "lobby/Page.h"
#include "screens/kit/LegionWatch.h"
#include "ui/core/UISprite.h"

class UIButton2D;
struct XMO_Army_Icon;

// The legion's screen: four tabs, and one page below them, which is made anew at every change. The pages on
// which a legion is founded or edited belong to the members' tab.
class MyLegionMainUI : public UISprite, public Page, public SingleView<MyLegionMainUI> {
public:
    using Mode = MY_LEGION_MAIN_UI_TYPE;
    using Badge = Ref<XMO_Army_Icon>;
    using Color = std::optional<uint32_t>;

    explicit MyLegionMainUI(std::optional<PrevLegionStatus> status);

    Mode mode() const { return _mode; }
    void setShowView();  // the same page anew
    void enterMyLegionMode() { enter(Mode::LEGION_MYLEGION_MODE); }
    void enterCreatMode(Badge badge = {}, Color color = {});
    void enterEditLegionMode(Badge badge = {}, Color color = {});
    void enterLegionIconEditMode(Badge badge);
    void enterLegionLandColorEditMode(Color color);

    // What has been chosen so far while founding or editing. Who leaves the editors before he has confirmed
    // it, perhaps bought, is asked whether his legion shall have it.
    std::string currentCreateLegionName;
    Badge currentCreateLegionIcon;
    Color currentCreateLegionColor;

    void beforePlace() override { setShowView(); }
    std::string modeWord() const override;
    std::any asLeft() const override;
    void update(double dt) override;
    void dispose() override;

    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onButtonClicked(UIButton2D& tab);
    void enter(Mode mode);
    bool isEditing() const;
    void offerChoices();
    void showTabs();
    Ref<UIView> makePage();
    void removePage();

    Mode _mode;
    LegionWatch _legion;
    Color _selectedColor;
    Ref<UIView> _bar, _page;
};
