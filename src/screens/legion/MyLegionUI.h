#pragma once
#include "game/legion/Corps.h"
#include "screens/kit/Scroll2DUI.h"

class LegionMemberListUI;
class MyLegionMainUI;
class UITouch;

// The player's legion: its board, its members, and the officers' actions for them.
class MyLegionUI : public Scroll2DUI {
public:
    explicit MyLegionUI(MyLegionMainUI& host);
    static const ScreenLayout Layout;
    void update(double dt) override;

private:
    void onBuilt() override;
    void refresh() override;
    void showBoard();
    void showPinned();
    void setLegionEditButton();
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;

    void onEditClicked();
    void onEditAnnouncementClicked();
    void onOuitButtonClicked();
    void quitArmyConfirm();
    void onMemberClicked(UIView& button);

    // --- The panel of actions beside a row (MemberActions.cpp) ---
    void showEdit(LegionMemberListUI& row);
    void placePanel();  // follows its row, and closes when the row is out of sight
    void hideEditButton();
    void markEditedRow();
    void handleTouchEvent(UITouch& touch);
    Ref<Corps::Member> takeTarget();  // closes the panel; null if the member has left meanwhile
    void onElevateButtonClicked();
    void onDownButtonClicked();
    void onOutButtonClicked();
    void setAccess(const Corps::Member& member, uint32_t access);
    Callback<> reopening();

    MyLegionMainUI& _host;
    Ref<UIView> _board, _pinned, _panel;  // the panel is null while it is closed
    uint32_t _target = 0;                 // role id of the member beside whose row the panel is open
    const Ref<ArmyInfo> _oldInfo;         // the record that was known when the page was created
};

class LegionMemberListUI : public Scroll2DListUI {
public:
    LegionMemberListUI(uint32_t role_id, uint32_t index);
    bool isMyList() const override;
    static const ScreenLayout Layout;

private:
    void refresh() override;
};
