/*
 * Joins three query interfaces in one object, so that code which asks the game needs to know only
 * the interface and not the managers behind it. The constructor registers the object with each
 * interface, after which a call such as GameQueries::current().xAttributeInfo() ends up here.
 */
#pragma once
#include "content/ResourceController.h"
#include "data/GameQueries.h"
#include "social/SocialBonuses.h"

// Implements the interfaces through which src/data/, the widgets that show avatars and the social layer query
// the game. Exists as long as the GameManager.
struct GameQueryHandler : GameQueries, HeadImages, SocialGains {
    // Each interface is told separately, so all three calls are needed. They are given this
    // object's address, which stays fixed because GameManager holds it by unique_ptr.
    GameQueryHandler() {
        GameQueries::setCurrent(this);
        HeadImages::setCurrent(this);
        SocialGains::setCurrent(this);
    }

    HeadImage headImageData(const std::string& countryCode, uint32_t role_id, bool isNpc) const override;

    void setDiamond(uint32_t total, uint32_t serial) override;
    void setFund(const Amount& total, uint32_t serial) override;
    // Takes the amount to add, unlike the two setters above, which take the new total.
    void gainEnergy(uint32_t more, uint32_t serial) override;

    int64_t nowDate() const override;
    bool onSale(uint32_t sale_in) const override;
    const XMO_Attribute_Info_200* xAttributeInfo() const override;
    bool inLegion() const override;
    double getUpgradeRate() const override;
    uint32_t getTechDiamonds(int64_t seconds) const override;
    uint32_t getTankUpgradeRate(uint32_t tankModel) const override;
    uint32_t getTankTireUpgradeRate(uint32_t tankGroup) const override;
    int32_t getTotalAttribute(ATTR_TYPE attribute, const Contributions& parts) const override;
    Ref<TankData> defaultTank() const override;
    double getPatternDurability(uint32_t tankModel, uint32_t pattern) const override;
    double getDecalDurability(uint32_t tankModel, uint32_t decal) const override;
    double getPatternClassId() const override;
    double getDecalClassId() const override;
    Ref<SaleInfo> getSalesMessage(SALE_TYPE type, uint32_t model) const override;
    Ref<SaleInfo> getSaleLinksMessage(SALE_TYPE type) const override;
    std::string getMerchandiseKeywrodByCode(const std::string& code) const override;
};
