#include "analytics/KochavaImp.h"

#include "platform/GameCenterIOS.h"
#include "platform/ServiceKeys.h"
#include "runtime/system/Runtime.h"

namespace {

void send(Attribution* tracker, const std::string& name, const Json& value) {
    try {
        if (tracker) tracker->logEvent(name, value);
    } catch (const std::exception& error) {
        logLine(std::string("[Kochava] ") + error.what());
    }
}

}  // namespace

void KochavaImp::init() {
    const char* key = GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_IOS)   ? "kochava.ios"
                      : GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_VIZ) ? "kochava.viz"
                      : GameCenterIOS::isBundle(GameCenterIOS::BUNDLE_ROW) ? "kochava.row"
                                                                           : nullptr;
    auto* tracker = key ? rt().extensions.find<Attribution>(Attribution::Name) : nullptr;
    if (!tracker) return;
    try {
        tracker->configure(ServiceKeys::get(key));
        if (!tracker->isAvailable()) return logLine("[Kochava] The tracker is not available.");
        instance()->analytics = tracker;
        logLine("[Kochava] The tracker is configured.");
    } catch (...) {
        logLines(describe(std::current_exception()));
    }
}

void KochavaImp::purchaseHandler(const std::string& price, const std::string& currency,
                                 const std::string& product_id) {
    send(sender(), "purchase",
         Json::Object{{"item", product_id},
                      {"unit_price", price},
                      {"quantity", 1},
                      {"revenue", price},
                      {"currency", currency}});
}

void KochavaImp::logGameStepFinish() { send(sender(), "tutorial_complete", ""); }
void KochavaImp::logRankUp(uint32_t rank) { send(sender(), "level_achieved", std::to_string(rank)); }
