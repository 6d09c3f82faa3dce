#pragma once
#include <string>

#include "analytics/Tracker.h"

class Json;
struct PurchaseAnalytics;

// Tracks what players buy.
class FuseboxxImp : public Tracker<FuseboxxImp, PurchaseAnalytics> {
public:
    static void init();
    static void logEvent(const std::string& name, const Json& parameters,
                         const Json& variables);  // both are objects, or null

    // Reports a payment, which the service validates.
    static void logInAppPurchase(const std::string& price, const std::string& currency,
                                 const std::string& product_id, const std::string& receipt,
                                 const std::string& transaction_id);
};
