#pragma once
#include <cstdint>
#include <string>

// The button that opened the store.
struct StoreEvent {
    static constexpr uint32_t ENTER_FORM_STROE_BUTTON = 1, ENTER_FORM_DIAMOND_FUND_VIP_BUTTON = 2,
                              ENTER_FORM_NO_MONEY_BUTTON = 3, ENTER_FORM_SALE_BUTTON = 4;
};

// The game's own analytics, sent to the game server.
struct Log {
    static void createInstance();
    static void update();  // called every frame during a session

    static void dispatchStartUpEvent();
    static void dispatchOnGameActiveEvent();
    static void dispatchLoadingTimeEvent();  // only the first call after loading has begun is sent

    // Reports a payment, with the store's price if it is known.
    static void dispatchIAPEvent(const std::string& id);

    static void dispatchEnterStoreEvent(uint32_t form_button);     // a value of StoreEvent
    static void dispatchOnStoreTabClickEvent(uint32_t enterMode);  // the first tab is 0
    static void dispatchOnStoreMerchandiseClickEvent(const std::string& merchandise_code);
    static void dispatchShowPackageEvent();
    static void dispatchLeaveShowPackageEvent();
    static void dispatchLeaveStoreEvent();

    static void pushNetErrorLog();
    static void pushBattleNetErrorLog();
};
