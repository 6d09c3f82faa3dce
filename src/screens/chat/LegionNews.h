#pragma once
#include "data/LegionInfo.h"
#include "screens/chat/News.h"

// The items of the legion's feed. None changes itself: the hall sends the record anew, and the feed makes a
// new item of it.
class LegionNews : public News {
public:
    static Ref<News> of(const LegionNewsXMO& entry);
    static std::string listIDOf(const LegionNewsXMO& entry);

    bool sharesTitle() const override { return _entry.legionNews != nullptr; }

protected:
    LegionNews(const ScreenLayout& layout, const LegionNewsXMO& entry, Sender sender)
        : News(layout, listIDOf(entry), entry.getNewMsgID(), std::move(sender)), _entry(entry) {}

    const LegionNewsXMO _entry;
};

// A member's line, or a notice of what has happened in the legion.
class LegionChatNews : public LegionNews {
public:
    explicit LegionChatNews(const LegionNewsXMO& entry);
    static bool mayManage();  // the player may answer requests to join
    static const ScreenLayout Layout;

private:
    void onAllowButtonClicked();
    void onRefuseButtonClicked();
};

// An invitation into a team, or what has become of the team.
class LegionTeamNews : public LegionNews {
public:
    explicit LegionTeamNews(const LegionNewsXMO& entry);
    static const ScreenLayout Layout;

private:
    void onAllowButtonClicked();
    void onRefuseButtonClicked();
};

// A member asks for tech parts, or for help with a development.
class LegionAssistNews : public LegionNews {
public:
    explicit LegionAssistNews(const LegionNewsXMO& entry);
    static const ScreenLayout Layout;

private:
    void onAllowButtonClicked();

    const bool _wantsParts;
};
