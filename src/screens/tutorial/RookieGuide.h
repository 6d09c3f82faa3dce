#pragma once
#include <functional>
#include <string>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

// Shows each step of both tutorials: a page, the instructor's speech, a gift, and the only control that the
// player may press. GameStepManager keeps the current step.
class RookieGuide : public Single<RookieGuide>, public Tracked {
public:
    RookieGuide();
    ~RookieGuide() override;

    void showHLBattleButton();  // unlocks only the garage hub's battle button
    void update();

private:
    void enterGameStep(const std::string& step);
    void enterInLobby(const std::string& step);
    void say(const std::string& key, void (RookieGuide::*then)());
    void goOn();
    void singleOut(const char* page, const char* control, std::function<void()> pressed);
    void awaitPress(std::function<void()> pressed);
    void showHLCompleted();

    void enterNextStep();
    void showTank();
    void getRookieFundInUpgrade();
    void enterToUpgrade();
    void getRookieDiamondInUpgrade();
    void offerAgain();
    void setGiving(bool giving);
    void joinBattle();
    void showHLUpgradeButton();
    void showHLUpgradeBuyButton();
    void showHLBackButton();
    void showHLBattleMapButton();
    void showHLTechButton();
    void enterTechGift();
    void showHLTech();
    void onUpgradeBought();

    void (RookieGuide::*_afterSpeech)() = nullptr;
    bool _isGiving = false;     // while a gift is shown, the window ignores touches
    bool _offersAgain = false;  // after a failed gift: repeats its step once the error dialog is closed
};
