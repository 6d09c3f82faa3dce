/*
 * Stands in for the game behind GameQueries, so that classes in src/data can be tested alone.
 * Creating a FakeGame resets the shared state and makes it the current game; tests then change its
 * fields, which the overrides read at each call. Create it before anything that queries the game
 * or the tables.
 */
#pragma once
#include "data/GameQueries.h"
#include "data/OfferInfo.h"
#include "data/Tables.h"
#include "data/TankCodes.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PlayerMessages.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"
#include "shell/ServerSetting.h"

// Replaces the game in tests of the classes in src/data. Tests set the values that they need.
struct FakeGame : GameQueries {
    Ref<XMO_Attribute_Info_200> profile = make<XMO_Attribute_Info_200>();
    double rate = 1, patternClass = 1;
    std::map<std::pair<SALE_TYPE, uint32_t>, uint32_t> discounts;
    std::map<uint32_t, uint32_t> tankRates;
    bool legion = false;
    int64_t serverTime = 0;

    FakeGame() {
        // Dropped here and in the destructor, so that neither earlier tests nor later ones share
        // data with this one.
        dropSingles();
        setFrameClock(0);
        setCurrent(this);
        // Renewal is possible below 30 % of the time left, at half the price.
        Configuration::serverSetting.renewals_time = 0.3;
        Configuration::serverSetting.renewals_discount = 0.5;
    }
    ~FakeGame() override {
        dropSingles();
        Configuration::serverSetting = {};
    }

    static void add(std::string_view table) { tables().addMapping(table); }

    int64_t nowDate() const override { return serverTime; }
    const XMO_Attribute_Info_200* xAttributeInfo() const override { return profile.get(); }
    bool inLegion() const override { return legion; }
    double getUpgradeRate() const override { return rate; }
    uint32_t getTankUpgradeRate(uint32_t model) const override {
        return tankRates.contains(model) ? tankRates.at(model) : 0;
    }
    // Two distinct results let a test tell whether the TRACK part was counted.
    int32_t getTotalAttribute(ATTR_TYPE, const Contributions& parts) const override {
        return parts[num(TOTAL_ATTR_TYPE_TYPE::TRACK)] ? 1234 : 1000;
    }
    double getPatternClassId() const override { return patternClass; }
    // Builds a new SaleInfo for each call with nothing but the discount set, and returns null
    // where the test entered none.
    Ref<SaleInfo> getSalesMessage(SALE_TYPE type, uint32_t model) const override {
        const auto discount = discounts.find({type, model});
        if (discount == discounts.end()) return nullptr;
        const auto offer = make<XMO_Sales_Promotion_List_sales_map_sales_info>();
        offer->discount = discount->second;
        return make<SaleInfo>(offer);
    }
};
