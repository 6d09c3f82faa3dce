#pragma once
#include <any>
#include <cstdint>
#include <string>
#include <string_view>

enum class STORE_UI_TYPE : uint32_t;

class TankData;

// What the lobby and the tutorial ask of a page. A mix-in, since pages are views of several kinds:
//
//     class MailUI : public UISprite, public Page { ... };
class Page {
public:
    virtual ~Page() = default;

    // With what its kind (PageKinds.cpp) enters it again as it stands. Asked before the page ends, also when
    // it has shown nothing yet.
    virtual std::any asLeft() const { return {}; }
    bool needSaveStatus = true;  // else the page that is entered over it has no step back to it

    // The steps of entering, in this order, once its pictures are there. Any of them may enter another page.
    virtual void becameCurrent() {}  // the page before it is gone, and the back list knows of it
    virtual void beforePlace() {}    // selects its first content
    virtual void afterPlace() {}     // it is on screen, and the 3D world is as it wants it

    // The tank that it shows in the hangar, if not the one in use.
    virtual const TankData* tankOnShow() const { return nullptr; }

    virtual bool takesBack() { return false; }           // it has answered the back button itself
    virtual std::string modeWord() const { return {}; }  // for the operation log: " Store_Mode:Fund"

    // For the tutorial: only the control of that name takes touches, and the hand points at it.
    virtual void lockExceptBy(std::string_view /*control*/) {}
    virtual void showHand() {}
    virtual void removeHand() {}
};

// What the lobby and the tutorial ask of the bar above every page.
class TopBar {
public:
    virtual ~TopBar() = default;

    bool isCamera = false;  // the bars have slid away and leave the tank alone

    virtual void setUI(std::string_view pageName) = 0;  // adapts its buttons to that page
    virtual void setDefault() = 0;                      // shows the player's present values
    virtual void setBackButtonVisible(bool visible) = 0;
    virtual void setExclamationButtonVisible(bool visible) = 0;  // never in the tutorial
    virtual void setUserBoxTouchable(bool touchable) = 0;
    virtual void lockExceptByBackButton() = 0;
    virtual void lockExceptByUserButton() {}
    virtual STORE_UI_TYPE getStroeEntertMode() const = 0;  // the tab on which the store should open
};
