#pragma once
#include "screens/kit/TouchOutside.h"
#include "ui/core/UISprite.h"

class UIImage2D;
class UIKeyBoardEvent;

// Sets the height of a panel's plate, and resizes the steel frame (`armour`) around it.
void setPlateHeight(UIImage2D& plate, UIImage2D& armour, double units);

// The base class of panels that open above a page. The back key and a touch outside close them, unless a
// subclass passes other functions:
//
//     LoginBounsUI() : PopUI(static_cast<Answer>(&LoginBounsUI::onReward), ...
class PopUI : public UISprite {
public:
    using Answer = void (PopUI::*)();  // null: only plays the click sound

    explicit PopUI(Answer onKeyboardBack = &PopUI::closeUI, Answer onHitOut = &PopUI::closeUI);

    virtual void closeUI();
    virtual void onKeyboardBack();
    virtual void onHitOut();
    void onKeyboardClicked(UIKeyBoardEvent& event);

    void addToParent(UIView* parent) override;
    void update(double dt) override;
    UIView* hitTest(glm::dvec2 position) override;
    bool staysBelowDialogs() const override { return true; }

protected:
    // Sets the height in layout units, for panels with less content than their layout has room for.
    void setPanelHeight(double height);

private:
    void answer(Answer function, const char* name);

    const Answer _onKeyboardBackFunction, _onHitOutFunction;
    TouchOutside _outside;
};
