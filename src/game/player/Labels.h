#pragma once
#include <array>
#include <string>

#include "data/Rows.h"

class PatternDecalBaseInfo;

// Texts for times, tanks and looks (patterns, decals and skins).
struct Labels {
    static std::string getShowTimeString(int64_t ms, int length = 2);  // "1d 1h"; "1s" if the time is over
    static std::string getShowTimeHoursString(double ms);              // "25h 0m 0s"
    static std::string getTimeString(int64_t msSince1970);             // "03-05 09:07", in local time
    static std::string getTimeStringByUint(uint32_t secondsSince1970);
    static std::string addZero(int64_t number);
    static double getDurability(int64_t remnantMs, int64_t usefulLifeMinutes);  // from 0 to 1

    // Keys of texts; empty for an unknown model or part.
    static std::string getTankNameByModelId(uint32_t model_id);
    static std::string getTankPackSaleByModelId(uint32_t model_id);
    static std::string getUpgradeNameByTypeId(uint32_t type);

    // These return how long a pattern, decal or skin lasts.
    static std::string getComposedPatternUsefulLife(int64_t minutes) {
        return getShowTimeString(minutes * 60'000);
    }
    static std::string getColorUsefulLife(int64_t minutes) { return getComposedPatternUsefulLife(minutes); }
    static std::string getPatternDecalUsefulLife(const PatternDecalBaseInfo& info);

    // getPatternDecalStr() and getPatternDecalStrByInfo() return only the first bonus of a pattern or decal:
    // "+5% Armor". The functions for composed patterns and skins return all bonuses.
    template <class Model>
    static std::string getPatternDecalStr(const Model& row) {
        return firstBonus(bonuses(row));
    }
    template <class Look>
    static std::string getPatternDecalStrByInfo(const Look& info) {
        return getPatternDecalStr(info);
    }
    template <class Look>
    static std::string getComposedPatternStrByInfo(const Look& info) {
        return allBonuses(bonuses(*info.model_db));
    }
    template <class Look>
    static std::string getTankSkinStrByInfo(const Look& info) {
        return getComposedPatternStrByInfo(info);
    }

    // A row's four attributes, indexed by ATTR_TYPE.
    using Bonuses = std::array<double, 4>;
    template <class Model>
    static Bonuses bonuses(const Model& row) {
        return {double(row.armor), double(row.attack), double(row.movement), double(row.firespeed)};
    }
    static std::string firstBonus(const Bonuses& percents);
    static std::string allBonuses(const Bonuses& percents);
};
