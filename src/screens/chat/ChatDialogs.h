#pragma once
#include "screens/kit/PopUI.h"

class GlobleNews;
class News;
class UIButton2D;
class UIScrollBar2D;

// The rules of conduct. This dialog opens with the chat until it has been closed once on this device.
class ChatWarningUI : public PopUI {
public:
    ChatWarningUI();
    static const ScreenLayout Layout;
    void closeUI() override;
};

// The menu beside a tapped message.
class ChatInfoUI : public PopUI {
public:
    explicit ChatInfoUI(const Ref<UIView>& message);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onPersonInfoButtonClicked();
    void onLegionInfoButtonClicked();
    void onBanButtonClicked();
    void onReportButtonClicked();

    const Ref<News> _message;
    Ref<UIView> _group;
};

// Reports a line of the global chat, for one of the reasons in the table `REPORT`.
class ChatReportUI : public PopUI {
public:
    explicit ChatReportUI(const Ref<UIView>& message);
    static const ScreenLayout Layout;

private:
    class Reason;
    void onBuilt() override;
    void setReportConfirm(bool confirming);
    void onSelectButtonClicked(Reason& reason);
    void onReoprtButtonClicked() { setReportConfirm(true); }
    void onCancelButtonClicked() { setReportConfirm(false); }
    void onConfirmButtonClicked();

    const Ref<GlobleNews> _item;
    uint32_t _reportType = 0;
    Ref<UIScrollBar2D> _list;
    Ref<UIButton2D> _ok;
    Ref<UIView> _confirm;
};
