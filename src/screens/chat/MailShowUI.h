#pragma once
#include "screens/kit/PopUI.h"

class Loader;
class UIScrollBar2D;
struct MailInfo;

// Shows a mail: its text and attachments or, instead of both, a layout from the server.
class MailShowUI : public PopUI {
public:
    static constexpr size_t MAIL_BONUS_BOX_NUM = 4;  // if there are more, a text lists them instead
    static constexpr double MAIL_TEXT_HAS_BONUS_HEIGHT = 80, MAIL_TEXT_NO_BONUS_HEIGHT = 200;

    explicit MailShowUI(Ref<MailInfo> mail);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void setDefault();
    double setText();   // returns the height of the text
    double setBonus();  // returns the height of the attachments
    void onloadXMLCompleted(Loader& loader);
    void onGetButtonClicked();

    const Ref<MailInfo> _mail;
    Ref<UIScrollBar2D> _scrollbar;
};
