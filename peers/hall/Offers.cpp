// The sales and activities of the week, and packages at a discount.
#include "data/rows/LookRows.h"
#include "data/rows/StoreRows.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/OfferMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Garage.h"
#include "peers/hall/LandWarFeature.h"

namespace hall {
namespace {

using enum REWARD_TYPE;

// --- The store of the player's phone ---

constexpr uint32_t IdsOfABundle = 10'000;  // a merchandise id is bundle * IdsOfABundle + number of the good
const char* const Bundle = "merchandise bundle";
const char* const OnPhone = "on a phone";

void noteStore(Role& role, const XMO_Login& login) {
    using enum MERCHANDISE_BUNDLE_TYPE;
    const std::string& app = login.app_id;
    const bool ios = login.os_version.starts_with("iOS");
    const auto bundle = login.account_type != 0                 ? ANDROID_CN
                        : app.ends_with(".zirerare")            ? ANDROID_VIZ
                        : app.ends_with(".rovuruva")            ? ANDROID_ROW
                        : ios && app.ends_with("brakmoortanks") ? IOS_KO
                        : ios && app != "com.pennaril.brakmoor" ? IOS_YARROWINGAMES
                                                                : IOS;
    role.savedNumber(Bundle) = num(bundle);
    role.savedNumber(OnPhone) = app != "UNKNOWN";
}

uint32_t merchandiseId(Role& role, uint32_t good) {
    return static_cast<uint32_t>(role.savedNumber(Bundle)) * IdsOfABundle + good;
}

// --- Sales ---

struct Sale {
    SALE_TYPE type;
    uint32_t model;  // for merchandise, the number of the good within its bundle
    uint32_t discount;
    uint32_t limit = 0;  // purchases per week, 0 for no limit; see also isPersonal()
    // Only for packages: the package is free with this merchandise or a more expensive one.
    uint32_t linkedGood = 0;
    const char* text = "";  // prefix of the sale's text keys, followed by _TITLE and _TEXT
    uint32_t linkedTank = 0;
    const char* page = "";                  // name of the sale's own page on the content server, or empty
    std::optional<REWARD_TYPE> wonAs = {};  // only players who have won this reward get the sale
};

constexpr Sale Sales[] = {
    {SALE_TYPE::TANK, 9, 70},
    {SALE_TYPE::MERCHANDISE, 203, 150, 1},
    {SALE_TYPE::CARD_ACTIVITY, 1, 100},
    {SALE_TYPE::LIMIT_TIME_MARKET_BOX, TimedMarket, 100},
    {SALE_TYPE::PATTERN, 9, 50, 1},
    {SALE_TYPE::DECAL, 8, 60, 3},
    {SALE_TYPE::COMPOSE_PATTERN_ALL, 52, 80},
    {SALE_TYPE::MERCHANDISE, 102, 120, 3},
    {SALE_TYPE::MERCHANDISE, 802, 200},
    {SALE_TYPE::PAKEAGE, 1, 100, 0, 204},
    {SALE_TYPE::MERCHANDISE, 1003, 125},
    {SALE_TYPE::MERCHANDISE, 703, 125},
    {.type = SALE_TYPE::UPGRADE, .model = 0, .discount = 80, .page = "upgrades"},
    {.type = SALE_TYPE::TANK,
     .model = WonTankSale.model,
     .discount = WonTankSale.percent,
     .limit = 1,
     .wonAs = TANK_SALE},
    {.type = SALE_TYPE::COMPOSE_PATTERN_ALL,
     .model = WonPatternSale.model,
     .discount = WonPatternSale.percent,
     .limit = 1,
     .wonAs = COMPOSE_PATTERN_ALL_SALE},
};
constexpr Sale Activities[] = {
    {.type = SALE_TYPE::UPGRADE, .model = 0, .discount = 80, .text = "ACTIVITY_WORKSHOP", .page = "workshop"},
    {.type = SALE_TYPE(101),
     .model = 9,
     .discount = 70,
     .text = "ACTIVITY_DRACO",
     .linkedTank = 9,
     .page = "draco"},
};
constexpr Sale TankShow{
    .type = SALE_TYPE::TANK_SHOW, .model = 4, .discount = 30, .text = "ACTIVITY_TANK_SHOW"};
constexpr uint32_t LastRankOfTankShow = 5;

// No offers during the tutorial: it has its own prices, and the windows of the offers would interrupt it.
bool getsOffers(const Role& role) { return role.kind != Role::Bot && role.profile.rank_level >= 2; }

std::string keywordOf(const Sale& sale) {
    return "sale-" + std::to_string(num(sale.type)) + "-" + std::to_string(sale.model);
}

int64_t& timesUsed(Role& role, const Sale& sale) {
    const std::string name = keywordOf(sale);
    int64_t& used = role.savedNumber(name + " used");
    if (beginsAnew(Week, role, (name + " week").c_str())) used = 0;
    return used;
}

// A player who rejects personal offers gets none from the next sign-in on. Until then the client still shows
// those that it has received.
const char* const GetsPersonalSales = "gets personal sales";
bool isPersonal(const Sale& sale) { return sale.limit == 1 && !sale.wonAs; }

bool isAvailableTo(Role& role, const Sale& sale) {
    if (isPersonal(sale) && !role.savedNumber(GetsPersonalSales)) return false;
    if (sale.type == SALE_TYPE::TANK && tankOf(role, sale.model)) return false;
    if (sale.wonAs) return role.total(*sale.wonAs, sale.model) > 0;
    if (sale.linkedTank && tankOf(role, sale.linkedTank)) return false;
    if (sale.type == SALE_TYPE::PAKEAGE && (role.profile.package_flag & sale.model)) return false;
    return sale.limit == 0 || timesUsed(role, sale) < sale.limit;
}

// Name of the saved number that is set when the client gets the offers. Before that, no sale applies, since
// the client shows the full prices.
const char* const ToldOfOffers = "told of offers in week";
const Sale* saleOn(Role& role, SALE_TYPE type, uint32_t model) {
    if (role.savedNumber(ToldOfOffers) == 0) return nullptr;
    for (const auto list : {std::span<const Sale>(Sales), std::span<const Sale>(Activities)}) {
        for (const Sale& sale : list) {
            if (sale.type == type && sale.model == model && isAvailableTo(role, sale)) return &sale;
        }
    }
    return nullptr;
}

// Offers end a second earlier for the client, so that a purchase that is still on its way isn't charged the
// full price.
uint32_t secondsToBuy(uint32_t period, const Role& role) { return secondsLeftOf(period, role) - 1; }

template <class Record>
Ref<Record> recordOf(Role& role, const Sale& sale) {
    const auto record = make<Record>();
    record->sales_type = num(sale.type);
    record->sales_model_id =
        sale.type == SALE_TYPE::MERCHANDISE ? merchandiseId(role, sale.model) : sale.model;
    if (sale.type == SALE_TYPE::DECAL) {
        const auto& decals = table<DB_DECAL_MODEL>();
        record->sales_sub_type = decals.find(&DB_DECAL_MODEL::model_id, sale.model)->decal_type;
    }
    if (sale.linkedGood || sale.linkedTank) {
        record->linked_type = num(sale.linkedGood ? SALE_TYPE::MERCHANDISE : SALE_TYPE::TANK);
        record->linked_model_id = sale.linkedGood ? merchandiseId(role, sale.linkedGood) : sale.linkedTank;
    }
    if (*sale.text) {
        record->topic_title = std::string(sale.text) + "_TITLE";
        record->introduction = std::string(sale.text) + "_TEXT";
    } else {
        record->topic_title = "SALE_TOPIC_" + std::to_string(num(sale.type));
    }
    const std::string& server = role.hall.part<Economy>().contentServer;
    if (*sale.page && !server.empty()) record->xml_conf = server + "/promotions/" + sale.page + ".xml";
    record->discount = sale.discount;
    record->end_seconds = secondsToBuy(Week, role);
    record->keyword = keywordOf(sale);
    if constexpr (requires { record->lmt_act_max_count; }) {
        // The client regards a sale with a keyword and without counts as personal, and drops it after a
        // purchase. So a sale without a limit gets no keyword.
        if (sale.limit == 0 && !sale.linkedGood) record->keyword.clear();
        if (sale.limit > 1) {
            record->lmt_act_max_count = sale.limit;
            record->lmt_act_cur_count = static_cast<uint32_t>(timesUsed(role, sale));
        }
    }
    return record;
}

using SaleRecord = XMO_Sales_Promotion_List_sales_map_sales_info;
using ActivityRecord = XMO_Active_Promotion_List_active_map_active_info;

void use(Role& role, const Sale& sale) {
    ++timesUsed(role, sale);
    if (sale.wonAs) role.change(*sale.wonAs, sale.model, -int64_t{sale.discount});
    if (sale.limit <= 1) return;
    XMO_Sales_Promotion_List counted;
    counted.sales_map = {recordOf<SaleRecord>(role, sale)};
    role.send(counted);
}

void tellSales(Role& role) {
    role.savedNumber(ToldOfOffers) = numberOf(Week, role) + 1;
    XMO_Sales_Promotion_List sales;
    for (const Sale& sale : Sales) {
        if (isAvailableTo(role, sale)) sales.sales_map.push_back(recordOf<SaleRecord>(role, sale));
    }
    role.send(sales);

    XMO_Active_Promotion_List activities;
    for (const Sale& activity : Activities) {
        if (isAvailableTo(role, activity))
            activities.active_map.push_back(recordOf<ActivityRecord>(role, activity));
    }
    if (role.profile.rank_level <= LastRankOfTankShow && role.hall.part<Economy>().popUps)
        activities.active_map.push_back(recordOf<ActivityRecord>(role, TankShow));
    role.send(activities);
}

// --- Packages at a discount ---

struct Pack {
    uint32_t id;
    PACK_DISCOUNT_TYPE type;
    // If the package costs real money, these are not amounts, but parameters of merchandiseId().
    uint32_t price, original;
    PACKAGE_SALE_SHOW_TYPE page;
    uint32_t discount;
    uint32_t period;  // the package can be bought once in each period (in seconds)
    const char* picture;
    std::vector<Goods> left, right;
};

const std::vector<Pack>& packs() {
    using enum PACK_DISCOUNT_TYPE;
    using Page = PACKAGE_SALE_SHOW_TYPE;
    // clang-format off
    static const std::vector<Pack> all{
        {1, EPackDiscountTypeDiamond, 240, 600, Page::TECH, 40, Day, "Supplies.png",
         {{FUND, 0, 40'000}, {VIP_TIME, 0, 24}}, {{TECH_PART, 8, 20}}},
        {2, EPackDiscountTypeVoucher, 30, 60, Page::TANK_ELEMENT_DOUBLE, 50, Week, "",
         {{TANK_ELEMENT, 2, 20}}, {{TANK_ELEMENT, 5, 15}}},
        {3, EPackDiscountTypeDiamond, 90, 300, Page::PATTERN_DECAL_BIG, 30, Week, "",
         {{PATTERN, 7, 168}, {DECAL, 6, 168}}, {}},
        {4, EPackDiscountTypeIap, 5016, 203, Page::NORMAL, 30, Week, "Supplies.png",
         {{FUND, 0, 60'000}, {VOUCHER, 0, 10}, {ITEM, 3, 2}}, {}},
    };
    // clang-format on
    return all;
}

bool costsMoney(const Pack& pack) { return pack.type == PACK_DISCOUNT_TYPE::EPackDiscountTypeIap; }
int64_t& lastBought(Role& role, const Pack& pack) {
    return role.savedNumber("pack " + std::to_string(pack.id));
}
bool isOffered(Role& role, const Pack& pack) { return lastBought(role, pack) <= numberOf(pack.period, role); }
void withdraw(Role& role, const Pack& pack) { lastBought(role, pack) = numberOf(pack.period, role) + 1; }

void tellPacks(Role& role) {
    XMO_Pack_Discount_List list;
    for (const Pack& pack : packs()) {
        // Packages for real money are offered only on phones. Without a store's prices, the client would show
        // no offers at all if one of them cost real money.
        if (!isOffered(role, pack) || (costsMoney(pack) && !role.savedNumber(OnPhone))) continue;
        XMO_Pack_Discount& offer = *list.discount_list.emplace_back(make<XMO_Pack_Discount>());
        offer.id = pack.id;
        offer.type = num(pack.type);
        offer.expire_left_sec = secondsToBuy(pack.period, role);
        offer.price = costsMoney(pack) ? merchandiseId(role, pack.price) : pack.price;
        offer.original_price = costsMoney(pack) ? merchandiseId(role, pack.original) : pack.original;
        offer.show_mode = num(pack.page);
        offer.discount = pack.discount;
        for (const auto* side : {&pack.left, &pack.right}) {
            if (side->empty()) continue;
            const auto group = static_cast<uint32_t>(offer.group_list.size() + 1);
            offer.group_list.push_back(make<XMO_Pack_Discount_Group>(group, pack.picture));
            for (const Goods& goods : *side) {
                const auto serial = static_cast<uint32_t>(offer.content.size() + 1);
                offer.content.push_back(
                    make<XMO_Reward_With_Show>(num(goods.type), goods.model, goods.number, serial, group));
            }
        }
    }
    role.send(list);
}

void buyPack(Role& role, const XMO_Pack_Discount_Buy& request) {
    const auto pack = std::ranges::find(packs(), request.id, &Pack::id);
    require(pack != packs().end() && !costsMoney(*pack) && isOffered(role, *pack));
    XMO_Pack_Discount_Buy_Succeed reply;
    const bool vouchers = pack->type == PACK_DISCOUNT_TYPE::EPackDiscountTypeVoucher;
    reply.resource_change_list = {charge(role, vouchers ? VOUCHER : DIAMOND, pack->price)};
    withdraw(role, *pack);
    for (const auto* side : {&pack->left, &pack->right}) {
        for (const Goods& goods : *side) reply.resource_change_list.push_back(give(role, goods));
    }
    reply.id = pack->id;
    reply.role_message_id = role.serial();
    role.send(reply);
}

void tellMarketing(Role& role) {
    XMO_Set_Target_Marketing_Result choice;
    choice.forbidden_target_marketing =
        role.savedRecord<XMO_Set_Target_Marketing>().forbidden_target_marketing;
    role.send(choice);
}

const Feature offers(41, [](Hall& hall) {
    hall.on<XMO_Pack_Discount_Buy, XMO_Pack_Discount_Buy_Failed>(buyPack);
    hall.on<XMO_Set_Target_Marketing>([](Role& role, const XMO_Set_Target_Marketing& choice) {
        role.savedRecord<XMO_Set_Target_Marketing>() = choice;
        tellMarketing(role);
    });

    for (const Sale& sale : Sales) {
        if (!sale.wonAs) continue;
        hall.grants[*sale.wonAs] = [](Role& role, XMO_Resources_Change& change) {
            if (change.number > 0) tellSales(role);
        };
    }

    // Sends the new sales to all online players when a week begins.
    hall.onUpdate.add([&hall, week = int64_t{0}]() mutable {
        if (std::exchange(week, hall.now() / Week) == hall.now() / Week) return;
        for (Role* role : hall.online()) {
            if (role->savedNumber(ToldOfOffers)) tellSales(*role);
        }
    });

    GarageTerms& terms = hall.part<GarageTerms>();
    terms.discount = [](Role& role, SALE_TYPE type, uint32_t model) {
        const bool thisWeek = role.savedNumber(ToldOfOffers) == numberOf(Week, role) + 1;
        const Sale* sale = thisWeek ? saleOn(role, type, model) : nullptr;
        return sale ? sale->discount : 100u;
    };
    terms.onBought.add([](Role& role, SALE_TYPE type, uint32_t model) {
        if (const Sale* sale = saleOn(role, type, model)) use(role, *sale);
    });

    const auto lastLogin = make<XMO_Login>();
    hall.onHeard.add([lastLogin](const Ref<XMO_Interface>& request) {
        if (const auto* login = dynamic_cast<const XMO_Login*>(request.get())) *lastLogin = *login;
    });
    hall.onSignedIn.add([lastLogin](Role& role) { noteStore(role, *lastLogin); });
    afterSignIn(hall, [](Role& role) {
        if (!getsOffers(role)) return;
        const bool unwanted = role.savedRecord<XMO_Set_Target_Marketing>().forbidden_target_marketing;
        role.savedNumber(GetsPersonalSales) = !unwanted;
        tellSales(role);
        if (unwanted) tellMarketing(role);
        if (!unwanted && role.hall.part<Economy>().popUps) tellPacks(role);
    });
});

}  // namespace

PaymentTerms redeemOffers(Role& role, const DB_MERCHANDISE_INFO& good, const std::string& keyword) {
    PaymentTerms terms;
    const auto& goods = table<DB_MERCHANDISE_INFO>();
    const uint32_t own = good.merchandise_id % IdsOfABundle;
    for (const Sale& sale : Sales) {
        if (!sale.linkedGood || keyword != keywordOf(sale) || !isAvailableTo(role, sale)) continue;
        const auto cheapest = goods.find(&DB_MERCHANDISE_INFO::merchandise_id, sale.linkedGood);
        if (good.price_serial >= cheapest->price_serial) terms.freePackage = sale.model;
    }
    // The client sends only one keyword. If it names a free package, the sale of the merchandise applies as
    // well.
    const Sale* sale = saleOn(role, SALE_TYPE::MERCHANDISE, own);
    if (sale && (sale->limit == 0 || keyword == keywordOf(*sale) || terms.freePackage)) {
        terms.percent = sale->discount;
        use(role, *sale);
    }
    for (const Pack& pack : packs()) {
        if (costsMoney(pack) && pack.price == own) withdraw(role, pack);
    }
    return terms;
}

}  // namespace hall
