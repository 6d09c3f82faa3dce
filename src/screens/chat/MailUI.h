#pragma once
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class MailListItemUI;
class UIButton2D;
class UIScrollBar2D;

// The mailbox. Its rows are created when it opens; afterwards they are only removed.
class MailUI : public UISprite, public Page, public SingleView<MailUI> {
public:
    MailUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void removeRow(size_t index);

    std::vector<Ref<MailListItemUI>> _mailList;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIButton2D> _get_button, _del_button;
};
