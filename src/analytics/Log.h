#pragma once
#include <cstdint>
#include <string>

// From where the store is entered.
struct StoreEvent {
    static constexpr uint32_t ENTER_FORM_STROE_BUTTON = 1, ENTER_FORM_DIAMOND_FUND_VIP_BUTTON = 2,
                              ENTER_FORM_NO_MONEY_BUTTON = 3, ENTER_FORM_SALE_BUTTON = 4;
};

// The game's own analytics: records for the game hall.
struct Log {
    static void createInstance();
    static void update();  // in each frame of a session

    static void dispatchStartUpEvent();
    static void dispatchOnGameActiveEvent();
    static void dispatchLoadingTimeEvent();  // only the first after a loading has begun counts

    // A payment, with the store's price if it has told one.
    static void dispatchIAPEvent(const std::string& id);

    static void dispatchEnterStoreEvent(uint32_t form_button);     // of StoreEvent
    static void dispatchOnStoreTabClickEvent(uint32_t enterMode);  // the first tab is 0
    static void dispatchOnStoreMerchandiseClickEvent(const std::string& merchandise_code);
    static void dispatchShowPackageEvent();
    static void dispatchLeaveShowPackageEvent();
    static void dispatchLeaveStoreEvent();

    static void pushNetErrorLog();
    static void pushBattleNetErrorLog();
};
