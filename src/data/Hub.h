#pragma once
#include <cstdint>

#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "data/TankCodes.h"
#include "shell/FrameClock.h"
#include "shell/Provided.h"

class TankData;
struct UpgradePercentInfo;

// What the records of this room ask and tell the game around them. The player state hub answers; before it
// exists the answers are those of a player who owns nothing, gets no discount and no elite time.
struct Hub : Provided<Hub> {
    virtual ~Hub() = default;

    virtual int64_t now() const { return frameClock(); }  // the server's clock, in ms since 1970
    virtual bool onSale(uint32_t sale_in) const { return sale_in != 0; }  // in the running edition

    virtual double upgradeRate() const { return 1; }  // how much faster elite time makes developments
    virtual double priceClass(GARAGE_TYPE) const { return 1; }  // of a kind of look, for the tank in use
    virtual uint32_t salePercent(SALE_TYPE, uint32_t /*model*/) const { return 100; }  // that is paid
    virtual double renewals_time() const { return 0; }  // the share of its life below which a look is renewed
    virtual double renewals_discount() const { return 1; }
    virtual uint32_t getTechDiamonds(int64_t /*seconds*/) const { return 0; }  // to finish a development now

    virtual uint32_t rankLevel() const { return 0; }
    virtual bool inLegion() const { return false; }
    virtual uint32_t cups(CUP_TYPE) const { return 0; }
    virtual uint32_t getTankUpgradeRate(uint32_t /*tank model*/) const { return 0; }  // percent
    virtual uint32_t getTankTireUpgradeRate(uint32_t /*tank group*/) const { return 0; }
    // Of the tank in use at the player's level, without its looks and, unless upgraded, without its parts.
    virtual int32_t totalAttribute(ATTR_TYPE, bool /*upgraded*/) const { return 0; }

    virtual void onUpgradeProgress(const TankData&, const UpgradePercentInfo&) {}  // about once a second
    virtual void onLookExpired(const TankData&, GARAGE_TYPE) {}  // the tank wears none of that kind now
};
