#include "platform/Offers.h"

#include "runtime/display/Stage.h"
#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "shell/Single.h"

namespace {

// Opened on first use, for the whole run.
struct Session : OnDemand<Session> {
    OffersWall* wall = rt().extensions.find<OffersWall>(OffersWall::Name);

    Session() {
        if (!call(&OffersWall::open)) wall = nullptr;
    }
    bool call(void (OffersWall::*function)()) const {
        try {
            if (wall) (wall->*function)();
            return true;
        } catch (const std::exception& error) {  // the game does without
            logLine(std::string("[Offers] ") + error.what());
            return false;
        }
    }
};

}  // namespace

void Offers::show() {
    if (Configuration::isAndroidCN() || !Configuration::serverSetting.Offers.isAllow) return;
    auto* device = rt().extensions.find<GameServices>(GameServices::Name);
    const bool tooWeak = Configuration::isAndroidDevice() && (device ? device->getCPUNumber() : 1) < 4 &&
                         rt().stage->width() > 2048;
    if (!tooWeak) Session::instance()->call(&OffersWall::show);
}

void Offers::hide() {
    if (!Configuration::isAndroidCN()) Session::instance()->call(&OffersWall::hide);
}
