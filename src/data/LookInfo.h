#pragma once
#include <optional>
#include <vector>

#include "data/Countdown.h"
#include "data/GameQueries.h"
#include "data/Rows.h"
#include "data/TankCodes.h"

enum class REWARD_TYPE : uint32_t;
struct DB_COMPOSED_PATTERN_DATA;
struct DB_COMPOSED_PATTERN_MODEL;
struct DB_DECAL_MODEL;
struct DB_PATTERN_MODEL;
struct DB_TANK_SKIN;
struct SaleInfo;

struct PriceInfo {
    uint32_t number;
    std::string type;  // text style of `number`: "number.diamond" or "number.fund"
};

// A pattern, decal or skin for a tank, called a look. The player may own it or not; TankData calls `own` and
// `lose` when that changes.
class LookInfo {
public:
    const uint32_t modelID;  // `model_id` of the table row; for a skin, its `id`

    bool isUsing() const { return _using && *_using; }
    int64_t remnantMillisecond() const { return _remnant ? int64_t{*_remnant} : 0; }
    bool expired() const { return owned() && _timed && remnantMillisecond() <= 0; }

    // Marks the look as owned and restarts its lifetime. From then on, the server's `entry` stores whether
    // the tank wears it.
    template <class Entry>
    void own(const Ref<Entry>& entry) {
        _using = Ref<int32_t>(entry, &entry->is_using);
        if constexpr (requires { entry->remnant_second; }) _remnant.emplace(entry->remnant_second);
    }
    void lose() {
        _using = nullptr;
        _remnant.reset();
    }
    void use(bool on) {
        if (_using) *_using = on;
    }

protected:
    LookInfo(uint32_t modelID, bool timed) : modelID(modelID), _timed(timed) {}
    LookInfo(const LookInfo&) = delete;
    bool owned() const { return _using != nullptr; }

private:
    const bool _timed;
    Ref<int32_t> _using;  // the entry's `is_using`
    std::optional<Countdown> _remnant;
};

// What patterns and decals have in common: prices, renewals and most table columns.
class PatternDecalBaseInfo : public LookInfo {
public:
    const std::string_view modelName, resourceConf;
    const int32_t usefullLife;  // minutes; -1 if it never expires
    const uint32_t saleIn, packageFlag;
    const uint32_t levelRequired, rankRequired, cupRequired, cupSubRequired, cupCount, vip_level;
    const uint32_t armor, attack, movement, firespeed;  // percentages that are added to the tank's attributes

    REWARD_TYPE type() const { return _kind.reward; }
    std::string nameString() const;
    std::string resourcePath() const;  // path of the icon
    bool isUsable() const { return owned(); }

    Ref<SaleInfo> sale() const;  // the running sale, or null
    PriceInfo priceInfo() const;
    PriceInfo nowPriceInfo() const;  // with the discount of the running sale
    // `left` is the remaining lifetime in ms.
    double getPercent(int64_t left) const;  // share of the lifetime: at most 1, negative after it has expired
    bool getCanRenewals(int64_t left) const;
    PriceInfo getRenewalsPriceInfo(int64_t left) const;
    PriceInfo getRenewalsNowPriceInfo(int64_t left) const;  // with the discount of the running sale

protected:
    struct Kind {
        double (GameQueries::*classId)() const;
        REWARD_TYPE reward;
        SALE_TYPE sale;
        TOTAL_ATTR_TYPE_TYPE attribute;
        const char *name, *icons;
    };
    static const Kind Pattern, Decal;
    template <class T>
    PatternDecalBaseInfo(const Kind& kind, const Row<T>& row);

private:
    PriceInfo priceOf(double share, const Ref<SaleInfo>& sale) const;
    double renewalShare(int64_t left) const;

    const Kind& _kind;
    const uint32_t _priceMoney, _priceFund;
    const Ref<const void> _row;  // owns the texts of the string_views
};

class PatternInfo : public PatternDecalBaseInfo {
public:
    explicit PatternInfo(const Row<DB_PATTERN_MODEL>& row);
};

class DecalInfo : public PatternDecalBaseInfo {
public:
    const uint32_t decalType;
    explicit DecalInfo(const Row<DB_DECAL_MODEL>& row);
};

class ComposedPatternInfo : public LookInfo {
public:
    const Row<DB_COMPOSED_PATTERN_MODEL> model_db;
    const std::vector<Row<DB_COMPOSED_PATTERN_DATA>> data_db;  // the purchase options: durations and prices

    explicit ComposedPatternInfo(const Row<DB_COMPOSED_PATTERN_MODEL>& row);

    static REWARD_TYPE type();
    std::string nameString() const;
    std::string resourcePath() const;  // path of the icon
    bool is_usable() const { return owned(); }
    COMPOSED_PATTERN_INFO_STATE state() const;
    COMPOSED_PATTERN_INFO_LOCK_STATE lockstate() const;
    uint32_t getDbComposedPatternDataID(uint32_t data_id) const;  // position in `data_db`, from 1
};

class TankSkinInfo : public LookInfo {
public:
    const Row<DB_TANK_SKIN> model_db;
    explicit TankSkinInfo(const Row<DB_TANK_SKIN>& row);
    bool is_usable() const { return owned(); }
};
