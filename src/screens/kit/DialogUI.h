#pragma once
#include "screens/kit/TouchOutside.h"
#include "ui/core/Screens.h"

class ScreenLayout;
class UIButton2D;
class UIImage2D;
class UIKeyBoardEvent;
class UIScrollBar2D;
class UIText;

// The message box. Use UIViewManager::createDialog to open one.
class DialogUI : public UIViewContainer2D, public DialogModes {
public:
    explicit DialogUI(DialogContent content);

    static std::vector<std::string> resourcesURL();
    static void preloadResource();  // loads the pictures in advance, so that dialogs open at once

    uint32_t mode() const { return _content.mode; }
    const std::string& contentKey() const { return _content.contentKey; }
    bool haveGirl() const { return _content.more.style & STYLE_GRIL; }

    void onYesClicked();
    void onNoClicked();
    void onBack(UIKeyBoardEvent& event);

    void onloadResourcesCompleted() override;
    void addToParent(UIView* parent) override;
    void update(double dt) override;
    void dispose() override;
    void giveUp() override;
    std::string logDetail() const override { return ",DialogCentent:" + contentKey(); }

    static const ScreenLayout Layout;

protected:
    virtual void build();  // called when the pictures are loaded
    // Called after the dialog has closed, before the caller's callback.
    virtual void answered(bool /*yes*/) {}
    const DialogContent& content() const { return _content; }
    void showMessage(UIText& text) const;  // centred if it fits on one line

private:
    bool hasOneButton() const;
    bool isOutdated() const;
    void highlight(UIButton2D& button, bool highlighted, const std::string& text);
    void showButtons();
    void showTitle();
    void showContent();
    void scrollContent();
    LTValues values() const;
    void setBack();
    void onHitOut();
    void answer(bool yes, bool closes);

    DialogContent _content;
    TouchOutside _outside;
    Ref<UIText> _title, _text;
    Ref<UIScrollBar2D> _list;
    Ref<UIImage2D> _gril, _mini, _small, _big;
    Ref<UIButton2D> _yes, _no;
};
