#pragma once
#include "data/LegionInfo.h"
#include "screens/chat/News.h"

// The items of the legion's feed. None changes itself on a reply: the hall sends the record anew, and the
// feed makes a new item of it.
class LegionNews : public News {
public:
    static Ref<News> of(const LegionNewsXMO& entry);
    static std::string listIDOf(int kind, int32_t id) {
        return std::to_string(kind) + "_" + std::to_string(id);
    }
    static std::string listIDOf(const LegionNewsXMO& entry) {
        return listIDOf(entry.getNewType(), entry.getNewMsgID());
    }

    int getNewType() const { return _kind; }
    bool sharesTitle() const override { return _kind == LegionNewsXMO::LEGION_NEWS_TYPE; }

protected:
    LegionNews(const ScreenLayout& layout, int kind, int32_t id, Sender sender)
        : News(layout, listIDOf(kind, id), id, std::move(sender)), _kind(kind) {}

private:
    const int _kind;
};

// A member's line, or a notice of what has happened in the legion.
class LegionChatNews : public LegionNews {
public:
    explicit LegionChatNews(const XMO_LegionMsg& message);
    static bool mayManage();  // the player may answer requests to join
    static const ScreenLayout Layout;

private:
    void onAllowButtonClicked();
    void onRefuseButtonClicked();
};

// An invitation into a team, or what has become of the team.
class LegionTeamNews : public LegionNews {
public:
    explicit LegionTeamNews(const XMO_LegionTeamMsg& message);
    static const ScreenLayout Layout;

private:
    void onAllowButtonClicked();
    void onRefuseButtonClicked();

    const Ref<const XMO_LegionTeamMsg> _message;  // a copy
};

// A member asks for tech parts, or for help with a development.
class LegionAssistNews : public LegionNews {
public:
    explicit LegionAssistNews(const XMO_Army_Assist_Chat_Msg& message);
    static const ScreenLayout Layout;

private:
    void onAllowButtonClicked();

    const bool _wantsParts;
};
