#pragma once
#include <any>
#include <cstdint>
#include <string>
#include <string_view>

enum class STORE_UI_TYPE : uint32_t;

class TankData;

// The interface of a page for the lobby and the tutorial. It is a mix-in, since pages derive from various
// views:
//
//     class MailUI : public UISprite, public Page { ... };
class Page {
public:
    virtual ~Page() = default;

    // Returns the page's present state, with which PageKinds.cpp can restore the page later. Called before
    // the page closes, even if it hasn't shown anything yet.
    virtual std::any saveState() const { return {}; }
    // If false, the page's state isn't saved when it is left, so Back can't restore it.
    bool needSaveStatus = true;

    // Called in this order when the page is entered and its pictures have loaded. Each of them may enter
    // another page.
    virtual void becameCurrent() {}  // the previous page is gone and is in the history
    virtual void beforePlace() {}    // selects the initial content
    virtual void afterPlace() {}     // the page is on screen, and the 3D world is set up for it

    // The tank to show in the hangar; null for the one in use.
    virtual const TankData* tankOnShow() const { return nullptr; }

    // Returns true if the page has handled the back button itself.
    virtual bool handleBackButton() { return false; }
    virtual std::string modeForLog() const { return {}; }  // for the operation log: " Store_Mode:Fund"

    // For the tutorial: blocks touches except on the control with this name, and shows a hand that points at
    // it.
    virtual void lockExceptBy(std::string_view /*control*/) {}
    virtual void showHand() {}
    virtual void removeHand() {}
};

// The interface of the bar above every page, for the lobby and the tutorial.
class TopBar {
public:
    virtual ~TopBar() = default;

    bool isCamera = false;  // the bars are hidden to show only the tank

    virtual void setUI(std::string_view pageName) = 0;  // adapts the buttons to the page
    virtual void setDefault() = 0;                      // shows the player's current values
    virtual void setBackButtonVisible(bool visible) = 0;
    virtual void setExclamationButtonVisible(bool visible) = 0;  // has no effect during the tutorial
    virtual void setUserBoxTouchable(bool touchable) = 0;
    virtual void lockExceptByBackButton() = 0;
    virtual void lockExceptByUserButton() {}
    virtual STORE_UI_TYPE getStroeEntertMode() const = 0;  // the tab on which the store should open
};
