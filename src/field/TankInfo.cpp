/*
 * Writes six fields of a tank's data as one line of labelled numbers; skin, gold, silver, size and
 * explosion values don't appear.
 */
#include "field/TankInfo.h"

#include "runtime/base/Numbers.h"

std::string TankInfo::toString() const {
    return "tankModelID:" + numberText(tankModelID) + ", tankPatternID:" + numberText(tankPatternID) +
           ", tankDecalID:" + numberText(tankDecalID) +
           ", tankPatternDurability:" + numberText(tankPatternDurability) +
           ", tankDecalDurability:" + numberText(tankDecalDurability) + ",tankAmmo:" + numberText(tankAmmo);
}
