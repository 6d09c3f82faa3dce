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

// The contributions to a tank's attribute, by TOTAL_ATTR_TYPE_TYPE: levels, models or TOTAL_ATTR_TYPEs.
using Contributions = std::array<int32_t, 11>;

// What this room needs to know from the game. The functions are named as in the managers behind them. The
// session implements them; before the first session the defaults apply, for a player who owns nothing, gets
// no discount and has no elite time.
struct GameQueries : Provided<GameQueries> {
    virtual ~GameQueries() = default;

    virtual int64_t nowDate() const { return frameClock(); }  // the server's clock, in ms since 1970
    virtual bool onSale(uint32_t sale_in) const { return sale_in != 0; }  // in the running edition
    virtual const XMO_Attribute_Info_200* xAttributeInfo() const { return nullptr; }  // the player's profile
    virtual bool inLegion() const { return false; }

    virtual double getUpgradeRate() const { return 1; }  // speed factor of developments, from elite time
    virtual uint32_t getTechDiamonds(int64_t /*seconds*/) const { return 0; }  // to finish a development now
    virtual uint32_t getTankUpgradeRate(uint32_t /*tank model*/) const { return 0; }  // percent
    virtual uint32_t getTankTireUpgradeRate(uint32_t /*tank group*/) const { return 0; }
    virtual int32_t getTotalAttribute(ATTR_TYPE, const Contributions&) const { return 0; }

    virtual Ref<TankData> defaultTank() const { return nullptr; }  // the tank in use
    // The remaining share of a look's lifetime on that tank.
    virtual double getPatternDurability(uint32_t /*tank model*/, uint32_t /*pattern*/) const { return 1; }
    virtual double getDecalDurability(uint32_t /*tank model*/, uint32_t /*decal*/) const { return 1; }
    virtual double getPatternClassId() const { return 1; }  // price factors for the tank in use
    virtual double getDecalClassId() const { return 1; }
    virtual Ref<SaleInfo> getSalesMessage(SALE_TYPE, uint32_t /*model*/) const { return nullptr; }
    // The sale linked to goods of that type, and the keyword of the sale that offers a merchandise.
    virtual Ref<SaleInfo> getSaleLinksMessage(SALE_TYPE) const { return nullptr; }
    virtual std::string getMerchandiseKeywrodByCode(const std::string& /*code*/) const { return {}; }
};
