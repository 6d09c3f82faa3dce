/*
 * Gives panels their way to close. The back key and a touch outside end up in answer(), which
 * plays and logs the click and then calls the function that the constructor got. As closeUI() is
 * virtual, the default pointer calls a subclass's own version.
 */
#include "screens/kit/PopUI.h"

#include "ui/core/UIViewManager.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/widgets/native/UIImage2D.h"

PopUI::PopUI(Answer onKeyboardBack, Answer onHitOut)
    : _onKeyboardBackFunction(onKeyboardBack),
      _onHitOutFunction(onHitOut),
      _outside(*this, {this, &PopUI::onHitOut}) {
    setLayer(UIViewManager::POP_LAYER);
    isPop = true;
    addEventListener(UIKeyBoardEvent::KEYBOARD, this, &PopUI::onKeyboardClicked);
}

void PopUI::addToParent(UIView* parent) {
    UISprite::addToParent(parent);
    // The panel must have its parent before `_outside` is told.
    _outside.attached();
}

void PopUI::update(double dt) {
    UISprite::update(dt);
    _outside.update(dt);
}

UIView* PopUI::hitTest(glm::dvec2 position) {
    const auto& dialogs = views().dialogViews();
    // While another dialog is on top, this panel takes no touches.
    return dialogs.empty() || dialogs.back().get() == this ? UISprite::hitTest(position) : nullptr;
}

void PopUI::onKeyboardClicked(UIKeyBoardEvent& event) {
    if (isDisplayed() && event.isBack(this)) onKeyboardBack();
}

void PopUI::onKeyboardBack() { answer(_onKeyboardBackFunction, "onBack"); }
void PopUI::onHitOut() { answer(_onHitOutFunction, "onHitOut"); }

void PopUI::answer(Answer function, const char* name) {
    playAndLogClick(*this, name);
    if (function) (this->*function)();
}

void setPlateHeight(UIImage2D& plate, UIImage2D& armour, double units) {
    // Must come before the plate is resized, since the old height of the plate is needed. With a
    // plate of 300, a frame of 320 and 200 units, the frame becomes 220, so its margin stays.
    armour.setXmlHeight(armour.xmlHeight() + units - plate.xmlHeight());
    plate.setXmlHeight(units);
}

void PopUI::setPanelHeight(double height) {
    setPlateHeight(*find<UIImage2D>("group/background"), *find<UIImage2D>("group/steel"), height);
    find("group")->setHeight(getAdaptY(height));
}

void PopUI::closeUI() {
    // Hidden first, so that the panel is not shown until it is destroyed.
    setVisible(false);
    views().destoryThisDialog(this);
}
