/*
 * Answers what a legion's icon parts and land colours cost and whether they can be used, and gives
 * its three kinds of messages one common interface. Icon prices and rights are settled on
 * construction, while a bought colour's right of use is checked against its countdown at each
 * call.
 */
#include "data/LegionInfo.h"

#include <charconv>

#include "data/GameQueries.h"
#include "data/RewardCodes.h"
#include "data/Tables.h"
#include "data/rows/LegionRows.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Numbers.h"

// A diamond price wins over a fund price: 50 diamonds and 300 fund cost 50 diamonds, while 0 and
// 300 cost 300 fund. A free part counts as DIAMOND with price 0. The later members are computed
// from `info`, so it must be declared first.
LegionIconInfo::LegionIconInfo(Row<DB_NEW_ARMY_ICON> row)
    : info(std::move(row)),
      price_type(num(!info->price_diamond && info->price_fund ? REWARD_TYPE::FUND : REWARD_TYPE::DIAMOND)),
      price_value(info->price_diamond ? static_cast<uint32_t>(info->price_diamond) : info->price_fund),
      can_use(!price_value && !info->is_lock && !info->medal_required) {}

bool LegionIconInfo::isCreate() const { return toU32(toNumber(info->client_version)) == 0; }

LegionColorInfo::LegionColorInfo(Row<DB_ARMY_LAND_COLOR> row, const XMO_Army_Color_Info* bought)
    : color_db(std::move(row)) {
    const auto contents = table<DB_ARMY_LAND_COLOR_CONTENT>();
    color_content_db = contents->find(&DB_ARMY_LAND_COLOR_CONTENT::color_id, color_db->id);
    if (!color_content_db && !contents->empty()) color_content_db = (*contents)[contents->size() - 1];
    // Without a purchase the countdown stays empty, so leftSec() is 0 and only a free or default
    // colour is usable.
    if (bought) countdown.emplace(bought->remnant_second);
}

bool LegionColorInfo::canBuy() const {
    return !color_db->is_free && !color_db->is_default &&
           GameQueries::current().onSale(static_cast<uint32_t>(color_db->sale_in));
}
bool LegionColorInfo::canUse() const { return color_db->is_free || color_db->is_default || leftSec() > 0; }

uint32_t LegionColorInfo::rgb() const {
    uint32_t rgb = 0;
    if (color_content_db) {
        const std::string& digits = color_content_db->color;
        // Expects bare hexadecimal digits: "FF8000" gives 0xFF8000. With a leading "#" nothing is
        // parsed and the result stays 0.
        std::from_chars(digits.data(), digits.data() + digits.size(), rgb, 16);
    }
    return rgb;
}

int LegionNewsXMO::getNewType() const {
    // A request for help comes first, then team news, then plain news. The other getters test in
    // the same order, so that they all describe the same message; with none set, they return 0.
    return legionAssistNews ? LEGION_ASSIST_TYPE : legionTeamNews ? LEGION_ARENA_NEWS_TYPE : LEGION_NEWS_TYPE;
}
int32_t LegionNewsXMO::getNewMsgID() const {
    if (legionAssistNews) return static_cast<int32_t>(legionAssistNews->msg_Guid);
    return legionTeamNews ? legionTeamNews->msg_id : legionNews ? legionNews->msg_id : 0;
}
uint32_t LegionNewsXMO::getSendID() const {
    if (legionAssistNews) return legionAssistNews->sender_role_id;
    return legionTeamNews ? legionTeamNews->sender_id : legionNews ? legionNews->sender_id : 0;
}
uint32_t LegionNewsXMO::getSendTime() const {
    if (legionAssistNews) return legionAssistNews->msg_create_time_stamp;
    return legionTeamNews ? legionTeamNews->msg_time_stamp : legionNews ? legionNews->msg_time_stamp : 0;
}
