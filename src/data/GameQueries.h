#pragma once
#include <array>

#include "runtime/base/Ref.h"
#include "shell/FrameClock.h"
#include "shell/Provided.h"

class TankData;
enum class ATTR_TYPE : uint32_t;
enum class SALE_TYPE : uint32_t;
struct SaleInfo;
struct XMO_Attribute_Info_200;

// What an attribute of a tank is calculated from, by TOTAL_ATTR_TYPE_TYPE: the levels of its parts, the id of
// its pattern and so on. TOTAL_ATTR_TYPE::DEFAULT stands for what the player has now, NONE for nothing.
using Contributions = std::array<int32_t, 11>;

// What the code in src/data needs to know about the player and the session. Implemented in src/game, by
// managers with functions of the same names. Before the first session, the defaults apply: the player owns
// nothing, gets no discount and has no elite time.
struct GameQueries : Provided<GameQueries> {
    virtual ~GameQueries() = default;

    virtual int64_t nowDate() const { return frameClock(); }  // the server's clock, in ms since 1970
    // Returns whether this edition of the client sells goods with this `sale_in` column.
    virtual bool onSale(uint32_t sale_in) const { return sale_in != 0; }
    virtual const XMO_Attribute_Info_200* xAttributeInfo() const { return nullptr; }  // the player's profile
    virtual bool inLegion() const { return false; }

    virtual double getUpgradeRate() const { return 1; }  // speed factor of upgrades, above 1 with elite time
    virtual uint32_t getTechDiamonds(int64_t /*seconds*/) const { return 0; }  // price for finishing at once
    // How far a tank, or the best tank of a group, is upgraded, in percent.
    virtual uint32_t getTankUpgradeRate(uint32_t /*tank model*/) const { return 0; }
    virtual uint32_t getTankTireUpgradeRate(uint32_t /*tank group*/) const { return 0; }
    virtual int32_t getTotalAttribute(ATTR_TYPE, const Contributions&) const { return 0; }

    virtual Ref<TankData> defaultTank() const { return nullptr; }  // the tank in use
    // The remaining share of the lifetime of a tank's pattern or decal, 0 to 1.
    virtual double getPatternDurability(uint32_t /*tank model*/, uint32_t /*pattern*/) const { return 1; }
    virtual double getDecalDurability(uint32_t /*tank model*/, uint32_t /*decal*/) const { return 1; }
    virtual double getPatternClassId() const { return 1; }  // factor for pattern prices, for the tank in use
    virtual double getDecalClassId() const { return 1; }
    virtual Ref<SaleInfo> getSalesMessage(SALE_TYPE, uint32_t /*model*/) const { return nullptr; }
    // Returns the first sale offer whose `linked_type` is this type, or null.
    virtual Ref<SaleInfo> getSaleLinksMessage(SALE_TYPE) const { return nullptr; }
    // Returns the keyword that identifies the sale offer for this product code. Empty if there is no offer.
    virtual std::string getMerchandiseKeywrodByCode(const std::string& /*code*/) const { return {}; }
};
