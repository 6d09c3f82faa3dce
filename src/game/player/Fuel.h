#pragma once
#include <optional>

#include "shell/Signal.h"
#include "shell/Single.h"

struct XMO_Energy_Price;

// What battles cost, and how the fuel tank refills. "Energy" in the code is "fuel" in the game's texts.
class Fuel : public Single<Fuel>, public Tracked {
public:
    Ref<XMO_Energy_Price> energyPrice;            // null until the server has sent it
    std::optional<int64_t> energyResumeTime = 0;  // ms until the next point; nullopt while full

    uint32_t energyCost(uint32_t battleType) const;  // a BATTLE_TYPE
    static uint32_t battleTypeToBattleFlagType(uint32_t battleType);
    uint32_t refillPrice() const;  // diamonds

    // Uses the free refill if there is one, else offers to buy one. Then calls `callback`.
    void fillEnergy(Callback<> callback = {});
    void buyEnergy(Callback<> callback = {});

    Signal<> signalEnergyHighLight{"Fuel.signalEnergyHighLight"};  // raised when fuel was added

    void updateEnergyResume(int32_t ms);  // called about once a second

private:
    void onBuyEnergySucceed();
    void onBuyEnergyFailed(const std::string& key);

    Callback<> _afterRefill;
};

inline Fuel& fuel() { return *Fuel::instance(); }
