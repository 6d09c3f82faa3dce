/*
 * Passes requests to the device's native tools and takes their answers in onStatus, which the
 * constructor registers. The notch count stays unset until an answer or a missing extension
 * settles it. The agreement's callback has to be set before the player's answer arrives.
 */
#include "platform/Tools.h"

#include <sstream>

#include "runtime/base/Error.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/DeviceTools.h"
#include "runtime/system/Runtime.h"

Tools::Tools() {
    const Callback<std::string, std::string> listener(this, &Tools::onStatus);
    rt().extensions.ask<DeviceTools>([&](DeviceTools& tools) { tools.onStatus = listener; });
}

bool Tools::isSupported() const { return rt().extensions.has<DeviceTools>(); }

void Tools::getUserAgreement() {
    if (!rt().extensions.ask<DeviceTools>(&DeviceTools::GetUserAgreement))
        throw Error("[Tools] this device can't show the user agreement");
}

// The start-up waits for the count, so it must be set in any case.
void Tools::getNotchCount() {
    if (!rt().extensions.ask<DeviceTools>(&DeviceTools::GetNotchCount)) _notchCount = 0;
}

std::vector<std::string> Tools::getNotchSize() const {
    std::vector<std::string> sizes;
    std::istringstream text(rt().extensions.ask<DeviceTools>(&DeviceTools::GetNotchSize));
    // "80,0" gives "80" and "0"; an empty text gives an empty list, so check the size before
    // reading a value.
    for (std::string size; std::getline(text, size, ',');) sizes.push_back(size);
    return sizes;
}

void Tools::nativeLogOut(const std::string& text) {
    rt().extensions.ask<DeviceTools>([&](DeviceTools& tools) { tools.NativeLog(text); });
}

void Tools::onStatus(const std::string& code, const std::string& level) {
    nativeLogOut("statusHandler:");
    nativeLogOut(code + ",info:" + level);
    const uint32_t answer = toU32(toNumber(level));
    // UINT32_MAX is not accepted as a count and leaves the previous state.
    if (code == "GetNotchCount" && answer != UINT32_MAX) _notchCount = answer;
    // The member is emptied before the callback runs, so the callback may set a new one without
    // losing it.
    if (code == "GetUserAgreement" && answer == 1) std::exchange(_postUserAgreement, {})();
}
