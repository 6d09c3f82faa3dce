#pragma once
#include <deque>

#include "lobby/Page.h"
#include "ui/core/UISprite.h"

enum class USERSTATISTICS_UI_TYPE : uint32_t;
class LightClip;
class UIButton2D;
class UIImage2D;
class UIKeyBoardEvent;
class UIMask2D;
class UIText;
struct ExpChange;

// The bar above every page of the lobby. Its contents are in TopUIBase.cpp, its buttons in TopButtons.cpp.
class TopUIBase : public UISprite, public TopBar, public SingleView<TopUIBase> {
public:
    TopUIBase();
    static const ScreenLayout Layout;

    void setUI(std::string_view pageName) override { _ui = pageName; }
    void setDefault() override;
    void setBackButtonVisible(bool visible) override;
    void setExclamationButtonVisible(bool visible) override;
    void setUserBoxTouchable(bool touchable) override;
    STORE_UI_TYPE getStroeEntertMode() const override;
    void lockExceptByBackButton() override;
    void lockExceptByUserButton() override;

    static uint32_t hasNewMessage();  // unread messages of the legion; 0 while the chat is open
    void playTopUIHideAnimation();
    void playTopUIShowAnimation();
    void onBackButtonClicked();
    void refresh() override;

private:
    // One second of the experience bar's animation. `start` and `end` are fractions of the bar's width.
    struct Segment {
        double start, end;
        bool levelsUp;
    };

    void onBuilt() override;
    Ref<LightClip> addLight(Ref<LightClip> light, UIView& over);
    void showCounters();
    void showEnergy();
    void setExp(const ExpChange& change);
    void playExpAnimation();
    void setLevelText();
    void showRank();
    void updateVipIcon();
    void updateSpinner();
    void playEnergy(uint32_t cost);
    void playEnergyHL();

    void onBack(UIKeyBoardEvent& event);
    void onStoreButtonClicked();
    void onFundTextClicked();
    void onMailButtonClicked();
    void onExclamationButtonClicked();
    void onUserButtonClicked();
    void onvVipTextClicked();
    void onEnergyButtonClicked();
    void enterStore();
    void enterStatistics();
    bool backToProfile(USERSTATISTICS_UI_TYPE mode);
    bool askToLeaveMatching(void (TopUIBase::*retry)());
    bool isOnBattleOrStorePage() const;
    void unlockExceptByUserButton();
    void vipTipsLockScreen();

    std::string _ui;  // the name of the current page, which is below this bar
    uint32_t _level_now = 0;
    std::deque<Segment> _exp_vector;  // the first one is playing
    bool _islockExceptByUserButton = false;

    Ref<UIButton2D> _back, _user, _vipButton, _energyButton, _store, _mail, _exclamation;
    Ref<UIView> _crest, _userBox, _energy10, _energy12, _storePrompt, _mailPrompt, _exclamationPrompt;
    Ref<UIImage2D> _flag, _rankFlag, _rankUp, _vipPlate, _vipIcon, _vipLevel, _vipHourglass;
    Ref<UIText> _nickname, _level, _rank, _rankTo, _vipTime, _diamonds, _fund, _energyChange, _vipExpChange;
    Ref<UIMask2D> _exp;
    Ref<LightClip> _storeLight, _energyLight, _spinner;
};
