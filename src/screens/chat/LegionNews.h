#pragma once
#include "data/LegionInfo.h"
#include "screens/chat/News.h"

// An item of the legion's feed. Items never change: for a changed record, the feed creates a new item.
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

// A member's message, or a notice about an event in the legion.
class LegionChatNews : public LegionNews {
public:
    explicit LegionChatNews(const LegionNewsXMO& entry);
    static bool mayManage();  // whether the player may answer requests to join
    static const ScreenLayout Layout;

private:
    void onAllowButtonClicked();
    void onRefuseButtonClicked();
};

// An invitation to a team, or news about the team.
class LegionTeamNews : public LegionNews {
public:
    explicit LegionTeamNews(const LegionNewsXMO& entry);
    static const ScreenLayout Layout;

private:
    void onAllowButtonClicked();
    void onRefuseButtonClicked();
};

// A member's request for tech parts, or for help with an upgrade.
class LegionAssistNews : public LegionNews {
public:
    explicit LegionAssistNews(const LegionNewsXMO& entry);
    static const ScreenLayout Layout;

private:
    void onAllowButtonClicked();

    const bool _wantsParts;
};
