/*
 * Shows and hides the offer wall through one shared session, opened by whichever call needs it
 * first. If opening fails, later calls do nothing.
 */
#include "platform/Offers.h"

#include "runtime/display/Stage.h"
#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "shell/Single.h"

namespace {

// The connection to the offer wall. It is opened on first use and never closed.
struct Session : OnDemand<Session> {
    const bool isOpen = rt().extensions.ask<OffersWall>(&OffersWall::open);
    void call(void (OffersWall::*function)()) const {
        if (isOpen) rt().extensions.ask<OffersWall>(function);
    }
};

}  // namespace

void Offers::show() {
    if (Configuration::isAndroidCN() || !Configuration::serverSetting.Offers.isAllow) return;
    // On Android, a stage wider than 2048 needs a CPU number of at least 4: width 2560 with 2 is
    // refused, width 2048 with 2 is not.
    const bool tooWeak = Configuration::isAndroidDevice() && rt().stage->width() > 2048 &&
                         rt().extensions.ask<GameServices>(&GameServices::getCPUNumber) < 4;
    if (!tooWeak) Session::instance()->call(&OffersWall::show);
}

void Offers::hide() {
    if (!Configuration::isAndroidCN()) Session::instance()->call(&OffersWall::hide);
}
