#pragma once
#include <string>
#include <vector>

#include "content/LT.h"
#include "data/RewardCodes.h"
#include "data/Rows.h"
#include "data/StoreCodes.h"
#include "shell/Single.h"

struct DB_PACKAGE_CONTENT_INFO;
struct DB_PACKAGE_SHOW_INFO_212;

// Packages that can be bought once, and whether they can be offered now. A package is identified by its
// `type_id`, a single bit of the profile's `package_flag`.
class PackageManager : public Single<PackageManager> {
public:
    using Package = DB_PACKAGE_SHOW_INFO_212;

    PackageManager();

    const Ref<Rows<Package>> PACKAGE_SHOW_INFO_212;  // sorted by serial number
    const Ref<Rows<DB_PACKAGE_CONTENT_INFO>> PACKAGE_CONTENT_INFO;

    bool canBuyPackage(const Package& package) const;
    bool onSalePackage(const Package& package) const;
    bool hasPackageBuyRight(const Package& package) const;
    bool hasPrePackage(const Package& package) const;
    bool isCanBuyTime(const Package& package) const;

    bool inPackage(uint32_t type_id) const;        // true if it can be bought now
    uint32_t getPackageType(uint32_t bits) const;  // the first package in `bits` that can be bought, or 0
    bool canBuyTankPackage() const { return canBuyOneOf(PACKAGE_TYPE::IAP_TANK_TYPE); }
    bool canBuyOilPackage() const { return canBuyOneOf(PACKAGE_TYPE::FREE_TYPE); }

    bool hasTimeLimitPackage(uint32_t type_id) const;
    int64_t getTimeLimitByPackage(uint32_t type_id) const;  // ms left
    int64_t getTaurusRemainingTime() const;

    void addPackage(uint32_t bits);
    void pushPackageBuyInfoByCode(const std::string& code);

    Row<DB_PACKAGE_CONTENT_INFO> getPackageReward(uint32_t id, REWARD_TYPE type) const;
    uint32_t getPackageContentNumber(uint32_t id, REWARD_TYPE type) const;
    std::string getPackageTankName(uint32_t id) const;
    uint32_t getPackageVipHour(uint32_t id) const;
    std::string getVipTextByPackageID(uint32_t id, bool localise = false) const;
    // The package's patterns and decals.
    std::vector<Row<DB_PACKAGE_CONTENT_INFO>> getLooks(uint32_t id) const;
    // The bonus and lifetime of a pattern or decal; empty if it doesn't exist for the tank in use.
    static LTPieces getLookText(const DB_PACKAGE_CONTENT_INFO& content, const std::string& style,
                                bool newline = false);
    // Returns getLookText() for the first pattern or decal in the package.
    LTPieces getPackageDecalPatternText(uint32_t id, const std::string& style) const;

private:
    bool hasPackage(uint32_t bits) const;
    bool hasMutexPackage(const Package& package) const;
    bool canBuyOneOf(PACKAGE_TYPE type) const;
};

inline PackageManager& packages() { return *PackageManager::instance(); }
