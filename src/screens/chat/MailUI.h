#pragma once
#include "lobby/Page.h"
#include "runtime/base/Amount.h"
#include "ui/core/UISprite.h"

class MailListItemUI;
class UIButton2D;
class UIScrollBar2D;

// The mailbox. Its rows and their order are settled when it opens; after that they only leave.
class MailUI : public UISprite, public Page, public SingleView<MailUI> {
public:
    MailUI();
    static const ScreenLayout Layout;
    void setMailListNum();  // the title, the empty state and the two buttons

private:
    void onBuilt() override;
    void deleteMailItem(Amount guid);
    void onDeleteReadButtonClicked();
    void onGetAllButtonClicked();

    std::vector<Ref<MailListItemUI>> _mailList;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIButton2D> _get_button, _del_button;
};
