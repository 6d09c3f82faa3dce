#pragma once
#include "data/ChatCodes.h"
#include "lobby/Page.h"
#include "screens/chat/Feed.h"
#include "screens/kit/LegionWatch.h"
#include "ui/core/UIViewContainer2D.h"

class UIButton2D;
class UIInputText;
class UIText;
class UITouch;
struct KeyEvent;

// The chat in the lobby's side overlay. An instance shows a single channel; other tabs create a new one.
class ChatUI : public UIViewContainer2D, public Page, public SingleView<ChatUI> {
public:
    using enum ChatChannel::Mode;

    explicit ChatUI(uint32_t mode);
    static const ScreenLayout Layout;
    const uint32_t mode;

    // The time of the channel's newest message, or 0 if it has none.
    static uint32_t getLastViewMessageTime(uint32_t mode);
    static void closeOverlay();

    double getLineY(const News& item) const;  // how far `item` is below the top of the list, in layout units

    void afterPlace() override;
    void update(double dt) override;

private:
    bool showsLegionFeed() const { return mode == LEGION_MODE || mode == KOREA_LEGION_MODE; }
    bool showsHistory() const { return mode == LEGION_EVENT_MODE || mode == KOREA_LEGION_EVENT_MODE; }
    bool isKorean() const { return mode >= KOREA_LEGION_MODE; }

    void onBuilt() override;
    void refresh() override;
    void showTabs();
    void prepareEntry();
    void initList(double top, double spaceBelow);
    std::vector<Feed::Entry> channel() const;

    bool isBlocked() const;
    void onSendClicked();
    void onKey(KeyEvent& event);
    void updateGuide(double dt);
    void onTouchDuringGuide(UITouch& touch);
    template <uint32_t Mode>
    void onTabClicked();

    // Parts that only the legion's tabs use, defined in ChatLegionTools.cpp.
    void showLegionTips();
    void makeRoomForNotices();
    void showHistory();
    void enterLegionModeLater();
    void showTechPartButton();
    void showAssistArrows();
    void onTechPartClicked();
    void onSearchButtonClicked();
    void onUpAssistClicked();
    void onDownAssistClicked();

    std::optional<Feed> _feed;
    LegionWatch _legion;
    uint32_t _seenUntil = 0;  // the time of the newest message that the player has seen
    double _guideSeconds = 0;
    bool _wantsToWrite = false;
    double _assistAbove = 0, _assistBelow = 0;  // where a press on the arrows scrolls to

    Ref<UIScrollBar2D> _list;
    Ref<UIInputText> _entry;
    Ref<UIButton2D> _send, _techPart;
    Ref<UIView> _writing, _legionMarker, _eventMarker, _hand, _glow, _up, _down;
    Ref<UIText> _techPartText, _upCount, _downCount;
};
