#pragma once
#include <cstdint>

// What this edition sells, and the factors of its prices.
struct SaleRules {
    // The bits of a table row's `sale_in` tell where it is sold, and where it is "coming soon".
    static bool onSale(uint32_t sale_in);
    static bool onIosSale(uint32_t sale_in);
    static bool onAndroidSale(uint32_t sale_in);
    static bool islockedTank(uint32_t sale_in);

    // Price factors. They depend on the tier of the tank in use, the last one on the player's rank.
    static double getPatternClassId();
    static double getDecalClassId();
    static double getEnergyClassId();
    static double getUpgrdeStartClassId();
    static double getUpgrdeCollectClassId();
    static double getEnergyRankLevel();

    // The price in diamonds for finishing a development at once.
    static int32_t getUpgradeDiamonds(int64_t seconds);
    static int32_t getTechDiamonds(int64_t seconds);

    // Whether the player can extend the lifetime of the pattern or decal that the tank in use wears.
    static bool canRenewCurrentPattern();
    static bool canRenewCurrentDecal();
};
