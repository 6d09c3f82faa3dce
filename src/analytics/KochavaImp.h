#pragma once
#include "analytics/Tracker.h"

struct Attribution;

// The tracker of installs and revenue.
class KochavaImp : public Tracker<KochavaImp, Attribution> {
public:
    static void init();

    static void purchaseHandler(const std::string& price, const std::string& currency,
                                const std::string& product_id);
    static void logGameStepFinish();
    static void logRankUp(uint32_t rank);

private:
    static void send(const std::string& name, const Json& value);
};
