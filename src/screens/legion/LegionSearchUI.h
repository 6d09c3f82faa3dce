#pragma once
#include "screens/kit/Scroll2DUI.h"

class MyLegionMainUI;
class UIInputText;
struct XMO_Army_List;

// Lists all legions, or those whose names contain a search term. Each search creates a new page, which reads
// the term from LobbyMemory.
class LegionSearchUI : public Scroll2DUI {
public:
    explicit LegionSearchUI(MyLegionMainUI& host);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void showList(const Ref<XMO_Army_List>& list);
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void onSearchClicked();
    void onLegionClicked(Scroll2DListUI& row);

    MyLegionMainUI& _host;
    Ref<XMO_Army_List> _found;
    Ref<UIInputText> _keyword;
};
