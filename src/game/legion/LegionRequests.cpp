/*
 * Builds the messages that the legion's screens send and carries out what follows from the
 * replies. An `of` function fills in the message, accepts() or judge() decides whether a reply
 * counts as a success where the default check isn't enough, and apply() passes the effects on.
 * These reach other parts of the game: the player's flags, the trackers, the store and the list of
 * usable badge parts. Replies with match history are also completed here, so that screens find a
 * badge for each legion.
 */
#include "game/legion/LegionRequests.h"

#include "analytics/Trackers.h"
#include "data/StoreCodes.h"
#include "data/rows/LegionRows.h"
#include "data/rows/StoreRows.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionIconManager.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/RoleFlagsManager.h"
#include "game/store/IAPManager.h"
#include "net/ServerLog.h"

namespace {

XMO_Army_GetList search(const std::string& keyword, uint32_t count) {
    // An empty keyword asks for all legions, since there is nothing to match. ARMY_SEARCH_TYPE
    // still limits that list to one page of 50.
    const uint32_t type = keyword.empty() ? Army::LIST_ALL : Army::LIST_SEARCH;
    return XMO_Army_GetList({.search_type = type, .keyword = keyword, .count = count});
}

// Shared by founding and joining, so whichever comes first sets the flags. Once ARMY_AVATAR_SHOWED
// is set, this does nothing.
void noteFirstLegion() {
    if (!RoleFlagsManager::hasFlag(RoleFlagsManager::ARMY_AVATAR_SHOWED))
        RoleFlagsManager::setFirstArmyFlagsTrue();
}

// Null if the current bundle has no such merchandise. LEGIONNAME_CHANGE_TYPE uses this both to
// refuse the request and to find what to buy.
Row<DB_MERCHANDISE_INFO> newLegionName() {
    return GameTables::MERCHANDISE_INFO().find(
        &DB_MERCHANDISE_INFO::merchandise_bundle, Purchases::getMerchandiseBundle(),
        &DB_MERCHANDISE_INFO::merchandise_type, num(MERCHANDISE_TYPE::CHANGE_LEGION_NAME_TYPE));
}

// The message holds the badge as a list, and an empty list means that it is missing. Code that
// reads the first element needs this to run before it. The error is logged only if a badge had to
// be added.
void giveBadge(std::vector<Ref<XMO_Army_Icon>>& badges, const char* module, const char* complaint) {
    if (!badges.empty()) return;
    badges.emplace_back(make<XMO_Army_Icon>())->army_icon = 1;
    ServerLog::pushLog(ServerLog::TYPE_ERROR, module, complaint);
}

}  // namespace

namespace ops {

// --- Finding legions ---

XMO_Army_GetList ARMY_LIST_TYPE::of(const std::string& keyword) { return search(keyword, UINT32_MAX); }

XMO_Army_GetList ARMY_SEARCH_TYPE::of(const std::string& keyword) {
    return search(keyword, Army::LIST_PAGESIZE);
}

void ARMY_VIEW_TYPE::fetch(uint32_t army_id, Succeeded then) {
    // The season setting is read from the lobby when the request is made, so the same legion can
    // be requested with or without it.
    GameDataManager::requestData<ARMY_VIEW_TYPE>({.army_id = army_id, .is_season = lobbyMemory().is_season},
                                                 std::move(then));
}

void LEGION_GET_HISTORY_TYPE::apply(const Ref<Reply>& history) {
    constexpr const char* MODULE = "XMO_LegionTeamResultMsgList_Response";
    // The reply has one badge for the legion itself, while the opponents' badges are inside each
    // result.
    giveBadge(history->new_army_icon, MODULE, "new_army_icon is null!");
    for (const auto& result : history->msg_list) giveBadges(*result, MODULE);
}

void giveBadges(XMO_NewLegionTeamResultMsg& result, const char* module) {
    for (const auto& opponent : result.armys)
        giveBadge(opponent->new_match_army_icon, module, "match_army_icon is null!");
}

// --- Founding and joining ---

XMO_Army_Create ARMY_CREAT_TYPE::of(const std::string& name, const XMO_Army_Icon& badge, uint32_t mode,
                                    uint32_t color_id) {
    // The chosen badge travels in new_army_icon, and the plain army_icon is 1 whatever the badge
    // holds. Badge and colour are each sent as a list with one element.
    return Sent({.army_name = name,
                 .army_icon = 1,
                 .army_mode = mode,
                 .new_army_icon = {make<XMO_Army_Icon>(badge)},
                 .army_color = {make<XMO_Army_Color>(color_id)}});
}

void ARMY_CREAT_TYPE::apply(const Ref<Reply>&) {
    noteFirstLegion();
    Trackers::logLegionCreated();
}

bool JOIN_ARMY_TYPE::waitsForApproval(const XMO_Interface& reply) {
    // The reply is declared as XMO_Interface, so only its runtime type shows which answer came.
    // The comparison is exact: a type derived from the expected one wouldn't match.
    return typeid(reply) == typeid(XMO_Army_Join_WaittingResponse);
}
bool JOIN_ARMY_TYPE::accepts(const Reply& reply) const {
    // Both answers count as a success. Callers that must tell them apart use waitsForApproval().
    return waitsForApproval(reply) || typeid(reply) == typeid(XMO_Army_Join_Succeed);
}

void JOIN_ARMY_TYPE::apply(const Ref<Reply>&) {
    noteFirstLegion();
    Trackers::logLegionJoined();
}

// --- Requests of officers ---

XMO_Army_SetMode SET_ARMY_MODE_TYPE::of(uint32_t mode, const XMO_Army_Icon& badge, uint32_t color_id) {
    Sent request;
    request.army_id = Corps::id();
    request.army_mode = mode;
    request.new_army_icon = {make<XMO_Army_Icon>(badge)};
    // Raises a 0 to 1 and keeps other values, so 4 stays 4. The result goes into the copy of the
    // badge and the plain field, which keeps them equal. The copy must already be in the list, as
    // its first element is accessed here.
    request.army_icon = request.new_army_icon[0]->army_icon = std::max(badge.army_icon, 1u);
    request.army_land_color = {make<XMO_Army_Color>(color_id)};
    return request;
}

// --- Purchases ---

// If this edition doesn't sell new names, the request counts as refused, even if the game server accepts it.
Request::Verdict LEGIONNAME_CHANGE_TYPE::judge(const XMO_Interface& message, std::string& key) const {
    const Verdict verdict = Op::judge(message, key);
    // Failures and other verdicts pass through with their own key. Only a success is checked
    // against the merchandise.
    if (verdict != Verdict::SUCCEEDED || newLegionName()) return verdict;
    key = "ILLEGAL_PRODUCT";
    return Verdict::REFUSED;
}

// The row can be dereferenced because judge() refuses the reply when there is none. Relaxing that
// check would break this line.
void LEGIONNAME_CHANGE_TYPE::apply(const Ref<Reply>&) { IAPManager::instance()->buy(*newLegionName()); }

XMO_Army_Icon_Buy LEGION_ICON_BUY::of(const std::vector<Ref<LegionIconInfo>>& parts) {
    Sent request;
    // Adds one entry for each part, so several parts can be bought with a single request.
    for (const auto& part : parts) {
        auto& wanted = *request.icons.emplace_back(make<XMO_Army_Icon_Buy_icons_icon>());
        wanted.id = part->info->id;
        wanted.type = static_cast<uint32_t>(part->info->type);
    }
    return request;
}

void LEGION_ICON_BUY::apply(const Ref<Reply>& bought) {
    // Each element adds its parts to the usable ones. Unlike with colours, the reply doesn't need
    // to repeat what the player already owns.
    for (const auto& parts : bought->icons) LegionIconManager::instance()->setLegionIconListCanUse(*parts);
}

// The callbacks run before this, so they still see the amounts from before the purchase.
void LEGION_ICON_BUY::applyAfter(const Ref<Reply>& bought) { rewards().applyChanges(*bought); }

}  // namespace ops
