/*
 * Keeps the market box state last received from the game server and works out from it, together
 * with the box tables and current sales, which boxes exist, how far each super box has progressed
 * and what the player may open. Replies enter through setMarketBox and setSeason, and later
 * messages change the stored state in place, so the getters need no cache of their own. Until the
 * first state has arrived, they return empty or zero values. Group 0 is the regular box, which
 * follows the season, while other groups are timed and end with their sale. Regular calls of
 * update ask for new data when a countdown has run out.
 */
#include "game/store/MarketManager.h"

#include "content/LT.h"
#include "data/Tables.h"
#include "data/rows/StoreRows.h"
#include "game/goods/GoodKind.h"
#include "game/landwar/LandWarManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Rewards.h"
#include "game/player/RoleFlagsManager.h"
#include "game/requests/Request.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/MarketMessages.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Find.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIViewManager.h"

namespace ops {
struct MarketBoxGet : BackgroundOp<XMO_Market_Box_Get, XMO_Market_Box> {
    void apply(const Ref<Reply>& state) override { market().setMarketBox(state); }
};
// Has no apply step, unlike the two background requests. The handler in buyMarketBox brings the
// reply into the state, because it must do so before the caller's callback runs.
struct MarketBoxUse : PurchaseOp<XMO_Market_Box_Use, XMO_Market_Box_Use_Succeed, XMO_Market_Box_Use_Failed> {
};
struct MarketBoxGuide : Op<XMO_Market_Box_Guide, XMO_Market_Box_Guide_Result> {};
struct MarketOpenGet : BackgroundOp<XMO_Market_Box_Normal_Info_Get, XMO_Market_Box_Normal_Info> {
    void apply(const Ref<Reply>& season) override { market().setSeason(*season); }
};
}  // namespace ops

namespace {

// Outlives the manager, so that the tip is shown once per run.
struct ConversionTip : OnDemand<ConversionTip> {
    bool firstLoginShow = false;
};

// The end of a timed group comes from its sale, not from the group's own message. The sale is
// looked up by the group entry's id, which is a different field from box_group. Without such a
// sale the result is 0, which callers see as ended.
int64_t timeLeftOf(const XMO_Market_Box_Static_Info& group) {
    const auto sale = sales().getSalesMessage(SALE_TYPE::LIMIT_TIME_MARKET_BOX, group.id);
    return sale ? int64_t(sale->endTime) : 0;
}

}  // namespace

MarketManager::MarketManager()
    : MARKET_BOX_MODEL(table<DB_MARKET_BOX_MODEL>()),
      MARKET_BOX_MODEL_SHOW(table<DB_MARKET_BOX_MODEL_SHOW>()),
      BOX_ANIMATION(table<DB_BOX_ANIMATION>()),
      MARKET_BOX_MODEL_SHOW_NUMBER(table<DB_MARKET_BOX_MODEL_SHOW_NUMBER>()) {
    MARKET_BOX_MODEL->sort(&DB_MARKET_BOX_MODEL::id);
    // Sorting by box first and by quality second keeps the rows of one box together, ordered by
    // quality within it.
    MARKET_BOX_MODEL_SHOW->sort(&DB_MARKET_BOX_MODEL_SHOW::box_id, &DB_MARKET_BOX_MODEL_SHOW::reward_quality);
    MARKET_BOX_MODEL_SHOW_NUMBER->sort(&DB_MARKET_BOX_MODEL_SHOW_NUMBER::id);
}

// --- The tables ---

Row<DB_MARKET_BOX_MODEL> MarketManager::getMarketBoxModel(uint32_t id) const {
    return MARKET_BOX_MODEL->find(&DB_MARKET_BOX_MODEL::id, id);
}

Row<DB_MARKET_BOX_MODEL> MarketManager::getMarketBoxModelByGroupAndType(uint32_t group,
                                                                        MARKET_BOX_TYPE type) const {
    return MARKET_BOX_MODEL->find(&DB_MARKET_BOX_MODEL::box_group, group, &DB_MARKET_BOX_MODEL::box_type,
                                  num(type));
}

Row<DB_MARKET_BOX_MODEL> MarketManager::getSuperMarketBoxDB(uint32_t group) const {
    return getMarketBoxModelByGroupAndType(group, MARKET_BOX_TYPE::SUPER_BOX);
}

// The super box has a text key of its own. Other types get a key built from their number, so a new
// type n needs a text named MARKET_CHEST_n.
std::string MarketManager::getBoxNameByType(uint32_t box_type) {
    return LTString(box_type == MARKET_BOX_TYPE::SUPER_BOX ? "MARKET_SUPERCHEST_TITLE"
                                                           : "MARKET_CHEST_" + std::to_string(box_type));
}

// The names listed here take precedence over the general one in GoodKind, which serves the
// remaining types. A type unknown to both gives an empty string.
std::string MarketManager::getRewardNameByType(uint32_t rewardType) {
    using enum REWARD_TYPE;
    static constexpr std::pair<REWARD_TYPE, const char*> names[] = {
        {DIAMOND, "LANDWAR_LEGION_TERRITORY_D"},
        {FUND, "LANDWAR_LEGION_TERRITORY_F"},
        {TANK, "ITEM_TANK"},
        {PATTERN, "REWARD_PATTERN"},
        {DECAL, "REWARD_DECAL"},
        {VIP_TIME, "ITEM_ELITETIME"},
        {TECH_PART, "ITEM_BLUEPRINT"},
        {VIP_EXP, "STORE_ELITE_EXP"},
        {COMPOSED_PATTERN, "REWARD_COMPOSED_PATTERN"},
        {TANK_PIECE, "ITEM_AGSHARDS"},
        {VOUCHER, "ITEM_TICKETS"},
        {TANK_ELEMENT, "ITEM_TANKSHARDS"},
        {TANK_SKIN_PIECE, "ITEM_TANK_SKIN_PIECE"},
    };
    for (const auto& [type, key] : names) {
        if (rewardType == type) return LTString(key);
    }
    const GoodKind* kind = GoodKind::of(REWARD_TYPE{rewardType});
    return kind ? LTString(kind->name) : "";
}

// --- The groups ---

std::vector<uint32_t> MarketManager::getMarketBoxList() const {
    SaleManager::Sales boxes;
    for (const auto& sale : sales().salesMessageOfPromotions()) {
        if (sale->info->sales_type == SALE_TYPE::LIMIT_TIME_MARKET_BOX) boxes.push_back(sale);
    }
    // Sorts by descending end time, so the sale that ends last comes first, and sales with equal
    // ends keep their order. With ends of 500 and 900 the pages are the 900 sale, the 500 sale,
    // then 0 for the regular box.
    std::ranges::stable_sort(boxes, std::greater{}, [](const auto& sale) { return int64_t(sale->endTime); });
    std::vector<uint32_t> pages;
    for (const auto& sale : boxes) pages.push_back(sale->info->sales_model_id);
    pages.push_back(0);
    return pages;
}

Ref<XMO_Market_Box_Static_Info> MarketManager::getMarketBoxActiveInfo(uint32_t id) const {
    if (!_marketXMO) return nullptr;
    return findBy(_marketXMO->market_box_static_infos, &XMO_Market_Box_Static_Info::id, id);
}

Ref<XMO_Market_Box_Static_Info> MarketManager::getMarketBoxActiveInfoByGroup(uint32_t group) const {
    if (!_marketXMO) return nullptr;
    return findBy(_marketXMO->market_box_static_infos, &XMO_Market_Box_Static_Info::box_group, group);
}

// Gives one form to two kinds of storage: the regular box has its count and progress directly in
// the state, while timed groups have entries in a list, keyed by the id of their super box. The
// result is a copy, so changing it doesn't change the state. A group without a table row or
// without an entry yields zeros.
XMO_Sub_Market_Box MarketManager::superBoxOf(uint32_t group) const {
    if (!_marketXMO) return {};
    if (group == 0) {
        // With this configuration the regular box counts as empty once its season is over, and
        // also before the first season message, since seasonEndTime is 0 in both cases.
        if (Configuration::isAndroidCN() && seasonEndTime() <= 0) return {};
        return {0, _marketXMO->super_market_box_count, _marketXMO->super_market_box_progress};
    }
    const auto box = getSuperMarketBoxDB(group);
    const auto held =
        box ? findBy(_marketXMO->sub_market_boxs, &XMO_Sub_Market_Box::super_market_box_id, box->id)
            : nullptr;
    return held ? *held : XMO_Sub_Market_Box{};
}

uint32_t MarketManager::getSuperMarketBoxCount(uint32_t group) const {
    return superBoxOf(group).super_market_box_count;
}

uint32_t MarketManager::getSuperMarketBoxProgress(uint32_t group) const {
    return superBoxOf(group).super_market_box_progress;
}

// Joins full boxes and partial progress into one number. With 2 boxes, a progress_total of 10 and
// a progress of 3, the result is 23. The multiplication is done in double, so it can't wrap around
// at 32 bits.
double MarketManager::getSuperBoxProgressNumber(uint32_t group) const {
    const auto box = getSuperMarketBoxDB(group);
    if (!box) return 0;
    return double(getSuperMarketBoxCount(group)) * box->progress_total + getSuperMarketBoxProgress(group);
}

// Returns the value that onBoxesOpened stored when the group's super box count last fell, or 0 if
// that hasn't happened.
uint32_t MarketManager::getSuperBoxOldProgressNumber(uint32_t group) const {
    const auto shown = _oldProcess.find(group);
    return shown == _oldProcess.end() ? 0 : shown->second;
}

// A result of 0 can mean that the season is over or that no season message has arrived. Code that
// must tell these apart has to test _month too, as update does.
int64_t MarketManager::seasonEndTime() const { return _month ? int64_t(_seasonEnd) : 0; }

// The season has two sources: the market's own message for isAndroidCN, and the land war season
// otherwise.
int64_t MarketManager::seasonTimeLeft() const {
    return Configuration::isAndroidCN() ? seasonEndTime() : landWar().seasonEndTime();
}

int64_t MarketManager::getEndTime(uint32_t group) const {
    if (group == 0) return seasonTimeLeft();
    const auto info = getMarketBoxActiveInfoByGroup(group);
    return info ? timeLeftOf(*info) : 0;
}

// Differs from getEndTime for a group without an entry in the state: this one falls back to the
// season's end, while getEndTime returns 0 for any such group except 0.
int64_t MarketManager::getEndTimeByGroupID(uint32_t group) const {
    const auto info = getMarketBoxActiveInfoByGroup(group);
    return info ? timeLeftOf(*info) : seasonTimeLeft();
}

// --- What the player can do ---

MARKET_BOX_TARTKET_TYPE MarketManager::getBoxTargetType() const {
    const auto type = MARKET_BOX_TARTKET_TYPE(_marketXMO ? _marketXMO->market_box_quest_type : 0);
    // A number above the last known type is treated as NOT_OPEN, so a type added on the server
    // can't reach code that doesn't know it.
    return type <= MARKET_BOX_TARTKET_TYPE::PLAY_AD ? type : MARKET_BOX_TARTKET_TYPE::NOT_OPEN;
}

// The number of boxes to offer for a multiple opening, which is at least 2 even if the player
// can't pay for them, so it doesn't prove that he can. With 950 vouchers, a price of 100 and a
// limit of 20 the result is 9; with 150 vouchers it is 2. A price of 0 is excluded before the
// division.
uint32_t MarketManager::getCanOpenBoxCount(uint32_t price_coin) const {
    const auto& profile = me().xAttributeInfo();
    const uint32_t affordable = profile && price_coin != 0 ? profile->current_voucher / price_coin : 0;
    return std::max(2u, std::min(affordable, Configuration::serverSetting.market_box_use_max));
}

bool MarketManager::hasUnlockedMarket() const {
    return me().rankLevel() >= Configuration::serverSetting.market_unlock_rank_level;
}

bool MarketManager::canGetTutorialBox() const {
    return hasUnlockedMarket() && !RoleFlagsManager::hasFlag(RoleFlagsManager::IS_SHOW_MARKET_TIPS);
}

// A time of 0 passes too, so a season that isn't known yet doesn't hold back the tutorial.
bool MarketManager::canShowMarketTutorial() const { return canGetTutorialBox() && seasonTimeLeft() >= 0; }

bool MarketManager::canGetFreeBox() const {
    if (!hasUnlockedMarket() || !_marketXMO || _marketXMO->free_market_box_count == 0) return false;
    return getBoxTargetType() != MARKET_BOX_TARTKET_TYPE::TIMER || questMarkeBoxtEndTime() >= 0;
}

bool MarketManager::opensFree(const DB_MARKET_BOX_MODEL& box) const {
    return box.is_free && _marketXMO && _marketXMO->free_market_box_count > 0;
}

bool& MarketManager::firstLoginShow() { return ConversionTip::instance()->firstLoginShow; }

void MarketManager::showConvertTips() {
    const int64_t left = seasonTimeLeft();
    auto* lobby = ExhibitionUI::instance();
    if (!lobby || left <= 0 || left >= MARKET_SHOW_TIP_TIME) return;
    // The flag is set only after the checks above, so a call without a lobby or outside the time
    // window doesn't use up the one showing.
    if (!std::exchange(firstLoginShow(), true)) enterMarketBoxConvertUI(nullptr);
}

// --- Messages and requests ---

void MarketManager::setMarketBox(const Ref<XMO_Market_Box>& xmo) {
    _marketXMO = xmo;
    _freeEnd = Countdown(xmo->market_box_activity_end);
    _questEnd = Countdown(xmo->market_box_quest_target);
}

// Updates just the free boxes and their quest in the stored state. Super box progress and the end
// of the free box activity stay as they are. Before the first full state there is nothing to
// update, and the message is dropped.
void MarketManager::setMarketBoxQuest(const XMO_Market_Box_Quest& xmo) {
    if (!_marketXMO) return;
    _marketXMO->free_market_box_count = xmo.free_market_box_count;
    _marketXMO->market_box_quest_type = xmo.market_box_quest_type;
    _marketXMO->market_box_quest_target = xmo.market_box_quest_target;
    _marketXMO->market_box_quest_current = xmo.market_box_quest_current;
    // The countdown is separate from the stored field, so it has to be restarted whenever the
    // target changes.
    _questEnd = Countdown(xmo.market_box_quest_target);
}

void MarketManager::requestMarketBox(Callback<> callback) {
    GameDataManager::requestData<ops::MarketBoxGet>({}, std::move(callback));
}

void MarketManager::buyMarketBox(uint32_t model_id, uint32_t count, bool is_free,
                                 Callback<const Ref<XMO_Market_Box_Use_Succeed>&> callback,
                                 Callback<const std::string&> refused) {
    const auto opened = [this, callback](const Ref<XMO_Market_Box_Use_Succeed>& reply) {
        // The state is updated before the callback, so the caller already sees the new counts
        // there.
        onBoxesOpened(*reply);
        callback(reply);
        // The market's tutorial ends when the player has opened a box.
        if (canShowMarketTutorial()) RoleFlagsManager::setShowMarketTips();
    };
    GameDataManager::requestData<ops::MarketBoxUse>(
        {.model_id = model_id, .count = count, .is_free = is_free}, {this, opened}, std::move(refused));
}

bool MarketManager::isOpening() { return ops::pending<ops::MarketBoxUse>(); }

// Takes over the server's new totals instead of calculating them here. If the super box id has no
// table row, the super box part is skipped, but the free box count and the gains are still
// applied.
void MarketManager::onBoxesOpened(const XMO_Market_Box_Use_Succeed& reply) {
    if (const auto box = getMarketBoxModel(reply.super_market_box_id); box && _marketXMO) {
        const uint32_t group = box->box_group;
        // A lower count means that super boxes were used. This has to be compared before the new
        // count is stored below. If the count falls from 3 to 1 with a progress_total of 10, the
        // stored value is 10; if it doesn't fall, the earlier value stays.
        if (getSuperMarketBoxCount(group) > reply.super_market_box_count)
            _oldProcess[group] = reply.super_market_box_count * box->progress_total;
        if (group == 0) {
            _marketXMO->super_market_box_count = reply.super_market_box_count;
            _marketXMO->super_market_box_progress = reply.super_market_box_progress;
        } else {
            auto& timed = _marketXMO->sub_market_boxs;
            auto held = findBy(timed, &XMO_Sub_Market_Box::super_market_box_id, box->id);
            // A group without an entry so far gets one here, or else its progress would be lost.
            if (!held) held = timed.emplace_back(make<XMO_Sub_Market_Box>());
            *held = {box->id, reply.super_market_box_count, reply.super_market_box_progress};
        }
    }
    if (_marketXMO) _marketXMO->free_market_box_count = reply.free_market_box_count;

    // The gains are applied but not shown yet, since the turning reel with the prizes has to stop first.
    for (const auto& change : reply.resources_change_list) {
        if (change->number > 0) {
            rewards().setbonus(*change, reply.role_message_id, false, {}, false);
        } else {
            // Changes that aren't gains have no prize to hold back, so they take the ordinary
            // path.
            rewards().applyChanges({change}, reply.role_message_id);
        }
    }
}

void MarketManager::requestMarketBoxGuide(Callback<> callback) {
    const auto given = [callback](const XMO_Market_Box_Guide_Result& gift) {
        rewards().setbonuses(gift.resources_change_list, gift.role_message_id);
        callback();
    };
    GameDataManager::requestData<ops::MarketBoxGuide>({}, {this, given});
}

void MarketManager::getOpentime(Callback<> callback) {
    GameDataManager::requestData<ops::MarketOpenGet>({}, std::move(callback));
}

void MarketManager::setSeason(const XMO_Market_Box_Normal_Info& season) {
    // A new month clears the regular super box progress at once, without waiting for a new state.
    // The first message has no earlier month to compare with, so it leaves the received numbers
    // alone, as does a repeated message for the same month. Timed groups aren't affected.
    if (_month && *_month != season.month && _marketXMO)
        _marketXMO->super_market_box_count = _marketXMO->super_market_box_progress = 0;
    _month = season.month;
    _seasonEnd = Countdown(season.left_sec);
}

void MarketManager::update() {
    if (getBoxTargetType() == MARKET_BOX_TARTKET_TYPE::TIMER) {
        // An end of 0 in the state isn't counted as expired, or else it could cause a new request
        // again and again.
        const bool freeBoxesEnded = _marketXMO->market_box_activity_end != 0 && freeMarkeBoxtEndTime() <= 0;
        const bool nextOneDue = questMarkeBoxtEndTime() <= 0;
        if ((freeBoxesEnded || nextOneDue) && ops::canRequestAgain<ops::MarketBoxGet>()) requestMarketBox();
    }
    // Without the test of _month this would also ask before any season is known, because
    // seasonEndTime is 0 then. The first request therefore has to come from a call of getOpentime
    // elsewhere.
    if (_month && seasonEndTime() <= 0 && ops::canRequestAgain<ops::MarketOpenGet>()) getOpentime();
}
