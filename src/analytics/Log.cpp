/*
 * Builds records about start-up, loading, payments and store visits and sends them to the game
 * server through the one LogReceiver. The static methods of Log fill a record and pass it to
 * sendMessage(), which posts it at once or queues it while offline; update() later empties the
 * queue. Store records go through sendOfVisit() first, which stamps them with the current visit,
 * so dispatchEnterStoreEvent() has to come before the other store events. Network errors take
 * another path, through ServerLog, and only if the server setting allows them.
 */
#include "analytics/Log.h"

#include "analytics/LogReceiver.h"
#include "game/requests/Request.h"
#include "net/ServerLog.h"
#include "net/SessionManager.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/IAP.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIWindow.h"

namespace {

constexpr int64_t FLUSH_INTERVAL = 15'000;
constexpr const char* PACKAGE_PRODUCT = "oil_package";

LogReceiver& receiver() { return *LogReceiver::instance(); }

bool hasLostConnection() {
    if (!ops::online()) return true;
    const Connection& battle = sessions().gameplaySession;
    // Without an address there is no battle connection to lose, so being offline there doesn't
    // count.
    return !battle.currentRemoteAddress().empty() && !battle.isOnline();
}

void sendStartUpLog(bool first) {
    auto record = make<XMO_Activation>();
    const glm::dvec2 size = UIWindow::instance() ? uiWindow().windowSize() : glm::dvec2(0);
    record->screen = numberText(size.x) + "x" + numberText(size.y);
    if (Configuration::isAndroidDevice()) {
        record->mobile_osversion = GameCenterIOS::getVersionName();
        record->mobile_model = GameCenterIOS::buildModel();
    } else {
        record->mobile_osversion = record->mobile_model = Configuration::isIOSDevice() ? "iOS" : "Linux";
    }
    record->first_activation = first;
    // Set only on a return to the game that finds a connection lost, never at the first start.
    record->activation_again = !first && hasLostConnection();
    receiver().sendMessage(record);
}

void pushErrorLog(const char* module) {
    if (!Configuration::serverSetting.net_error_log) return;
    ServerLog::pushLog(ServerLog::TYPE_LOG, module, "Tutorial:" + Player::current().tutorialStep());
}

}  // namespace

LogReceiver::LogReceiver() : lastCheckUpdateTime(rt().clock.ms()) {}

void LogReceiver::initLoadingStartTime() {
    receiver()._loadingStartTime = rt().clock.ms();
    receiver()._needSendLoadingTime = true;
}

void LogReceiver::sendMessage(Ref<XMO_Interface> record) {
    // A record posted online can overtake older ones, which wait in the queue until update() next
    // flushes it.
    ops::online() ? ops::post(*record) : xmoVector.push_back(std::move(record));
}

void LogReceiver::update() {
    if (rt().clock.ms() - lastCheckUpdateTime <= FLUSH_INTERVAL) return;
    // Restarts the interval even when offline, so after a reconnection the queue can wait up to
    // about 15 seconds more.
    lastCheckUpdateTime = rt().clock.ms();
    if (!ops::online()) return;
    // Empties the queue before posting, so a record queued meanwhile enters a fresh vector and
    // can't disturb this loop.
    for (const auto& record : std::exchange(xmoVector, {})) ops::post(*record);
}

template <class Record>
void LogReceiver::sendOfVisit(Ref<Record> record) {
    if (store_id.empty()) {
        logLine("error: store_id is not init.");
    } else {
        record->id = store_id;
        // Whole seconds since the visit began: 12,900 ms gives 12.
        record->retention_time = static_cast<uint32_t>((rt().clock.ms() - enter_store_time) / 1000);
    }
    sendMessage(std::move(record));
}

void Log::createInstance() { LogReceiver::instance(); }
void Log::update() { receiver().update(); }

void Log::dispatchStartUpEvent() { sendStartUpLog(true); }
void Log::dispatchOnGameActiveEvent() { sendStartUpLog(false); }

void Log::dispatchLoadingTimeEvent() {
    if (!std::exchange(receiver()._needSendLoadingTime, false)) return;
    const auto waited = static_cast<uint32_t>(rt().clock.ms() - receiver()._loadingStartTime);
    receiver().sendMessage(make<XMO_Loading_Info>({.msec = waited}));
}

void Log::dispatchIAPEvent(const std::string& id) {
    auto record = make<XMO_Pay_Price_Info>();
    record->product_id = id;
    if (const ProductInfo* product = IAP::getProductInfo(id)) {
        record->price_unit = product->currencyCode();
        record->amount = toU32(product->price.value_or(0) * 100 + 0.5);  // 19.99 * 100 is slightly below 1999
    }
    receiver().sendMessage(record);
}

void Log::dispatchEnterStoreEvent(uint32_t form_button) {
    // The id and the time must be set before sendOfVisit(), which copies the id and counts from
    // the time; a new visit replaces the last one.
    receiver().store_id =
        std::to_string(rt().clock.wallMs()) + "_" + std::to_string(Player::current().roleId());
    receiver().enter_store_time = rt().clock.ms();
    receiver().sendOfVisit(make<XMO_Click_Store>({.store = form_button}));
}

void Log::dispatchOnStoreTabClickEvent(uint32_t enterMode) {
    receiver().sendOfVisit(make<XMO_Click_Tag_Page>({.tag = enterMode + 1}));
}

void Log::dispatchOnStoreMerchandiseClickEvent(const std::string& merchandise_code) {
    receiver().sendOfVisit(make<XMO_Click_Goods>({.product_id = merchandise_code}));
}

void Log::dispatchShowPackageEvent() {
    receiver().needLogShowPackage = true;
    dispatchOnStoreMerchandiseClickEvent(PACKAGE_PRODUCT);
}

void Log::dispatchLeaveShowPackageEvent() {
    // Clearing the flag reports one closing per showing, and none without a showing.
    if (!std::exchange(receiver().needLogShowPackage, false)) return;
    receiver().sendOfVisit(make<XMO_Click_Close_Info>({.product_id = PACKAGE_PRODUCT}));
}

void Log::dispatchLeaveStoreEvent() { receiver().sendOfVisit(make<XMO_Click_Store_Back>()); }

void Log::pushNetErrorLog() { pushErrorLog("NetError"); }
void Log::pushBattleNetErrorLog() { pushErrorLog("BattleNetError"); }
