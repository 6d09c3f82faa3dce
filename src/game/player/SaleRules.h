#pragma once
#include <cstdint>

// What this edition sells, and what makes its prices.
struct SaleRules {
    // Of the mask `sale_in` of a table's row.
    static bool onSale(uint32_t sale_in);
    static bool onIosSale(uint32_t sale_in);
    static bool onAndroidSale(uint32_t sale_in);
    static bool islockedTank(uint32_t sale_in);

    // Price factors, by the groups of the tank in use; the last by the player's rank.
    static double getPatternClassId();
    static double getDecalClassId();
    static double getEnergyClassId();
    static double getUpgrdeStartClassId();
    static double getUpgrdeCollectClassId();
    static double getEnergyRankLevel();

    // Diamonds that finish a development at once.
    static int32_t getUpgradeDiamonds(int64_t seconds);
    static int32_t getTechDiamonds(int64_t seconds);

    // Of the tank in use.
    static bool canRenewCurrentPattern();
    static bool canRenewCurrentDecal();
};
