#pragma once
#include <optional>

#include "data/Countdown.h"
#include "data/Rows.h"

struct DB_ARMY_LAND_COLOR;
struct DB_ARMY_LAND_COLOR_CONTENT;
struct DB_NEW_ARMY_ICON;
struct XMO_Army_Assist_Chat_Msg;
struct XMO_Army_Color_Info;
struct XMO_LegionMsg;
struct XMO_LegionTeamMsg;

// A part of a legion's icon.
struct LegionIconInfo {
    Row<DB_NEW_ARMY_ICON> info;
    uint32_t price_type;  // REWARD_TYPE: diamonds or fund
    uint32_t price_value;
    bool can_use;
    std::optional<Countdown> endTime;  // when a bought or granted part expires; empty if it never does

    explicit LegionIconInfo(Row<DB_NEW_ARMY_ICON> row);
    bool isCreate() const;  // offered to new legions
};

// A colour that the map can use for a legion's lands.
struct LegionColorInfo {
    Row<DB_ARMY_LAND_COLOR> color_db;
    // The colour's row or, if it has none, the last row of the table. Null if the table is empty.
    Row<DB_ARMY_LAND_COLOR_CONTENT> color_content_db;
    std::optional<Countdown> countdown;  // runs until a bought colour expires

    LegionColorInfo(Row<DB_ARMY_LAND_COLOR> row, const XMO_Army_Color_Info* bought);
    bool canBuy() const;
    bool canUse() const;
    int64_t leftSec() const { return countdown ? int64_t{*countdown} : 0; }  // in ms, despite the name
    uint32_t rgb() const;
};

// One entry of a legion's messages: news, an invitation to a team or the arena, or a request for help.
struct LegionNewsXMO {
    static constexpr int LEGION_NEWS_TYPE = 0, LEGION_ARENA_NEWS_TYPE = 2, LEGION_ASSIST_TYPE = 3;

    Ref<XMO_LegionMsg> legionNews;
    Ref<XMO_LegionTeamMsg> legionTeamNews;
    Ref<XMO_Army_Assist_Chat_Msg> legionAssistNews;

    int getNewType() const;
    int32_t getNewMsgID() const;
    uint32_t getSendID() const;
    uint32_t getSendTime() const;  // seconds since 1970, on the server's clock
};
