/*
 * Implements Hub with plain fields, so that a test decides what the records of src/data see of the
 * game. Construction drops the shared singles, sets the frame clock to 0 and installs the object
 * as current, so it must come before the code under test. What a test leaves unset gets a neutral
 * answer.
 */
#pragma once
#include "data/Hub.h"
#include "data/Tables.h"
#include "shell/FrameClock.h"

// A game around the records of src/data, of which a test sets what it needs.
struct GameAround : Hub {
    double rate = 1;
    std::map<GARAGE_TYPE, double> classes;
    // Percentages by kind of sale and model; a pair without an entry yields 100, not 0.
    std::map<std::pair<SALE_TYPE, uint32_t>, uint32_t> sales;
    std::map<uint32_t, uint32_t> tankRates;
    std::map<CUP_TYPE, uint32_t> cupCounts;
    uint32_t rank = 0;
    bool legion = false;
    int64_t serverTime = 0;
    // Collects the kinds reported through onLookExpired() in the order of the calls, repeats
    // included; the tank is not recorded.
    std::vector<GARAGE_TYPE> expired;

    GameAround() {
        dropSingles();
        setFrameClock(0);
        setCurrent(this);
    }
    ~GameAround() override { dropSingles(); }

    static void add(std::string_view table) { tables().add(table); }

    int64_t now() const override { return serverTime; }
    double upgradeRate() const override { return rate; }
    // An unset class is 1, so it leaves a price unchanged when multiplied.
    double priceClass(GARAGE_TYPE kind) const override {
        return classes.contains(kind) ? classes.at(kind) : 1;
    }
    uint32_t salePercent(SALE_TYPE type, uint32_t model) const override {
        return sales.contains({type, model}) ? sales.at({type, model}) : 100;
    }
    double renewals_time() const override { return 0.3; }
    double renewals_discount() const override { return 0.5; }
    uint32_t rankLevel() const override { return rank; }
    bool inLegion() const override { return legion; }
    uint32_t cups(CUP_TYPE type) const override { return cupCounts.contains(type) ? cupCounts.at(type) : 0; }
    uint32_t getTankUpgradeRate(uint32_t model) const override {
        return tankRates.contains(model) ? tankRates.at(model) : 0;
    }
    int32_t totalAttribute(ATTR_TYPE, bool upgraded) const override { return upgraded ? 1234 : 1000; }
    void onLookExpired(const TankData&, GARAGE_TYPE kind) override { expired.push_back(kind); }
};
