#pragma once
#include "screens/kit/TouchOutside.h"
#include "ui/core/UISprite.h"

class UIImage2D;
class UIKeyBoardEvent;

// The armour round the plate of a panel grows and shrinks with it.
void setPlateHeight(UIImage2D& plate, UIImage2D& armour, double units);

// The base of the panels that open over a page. The back key and a touch outside close one, unless it wants
// something else:
//
//     LoginBounsUI() : PopUI(static_cast<Answer>(&LoginBounsUI::onReward), ...
class PopUI : public UISprite {
public:
    using Answer = void (PopUI::*)();  // null: only the click is heard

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
    void setPanelHeight(double height);  // units; of one that has less to show than its layout has room for

private:
    void answer(Answer function, const char* name);

    const Answer _onKeyboardBackFunction, _onHitOutFunction;
    TouchOutside _outside;
};
