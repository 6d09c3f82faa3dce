#include "platform/Tools.h"

#include <sstream>

#include "runtime/base/Error.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/Runtime.h"

Tools::Tools() : _tools(rt().extensions.find<DeviceTools>(DeviceTools::Name)) {
    if (!_tools) return;
    const Callback<std::string, std::string> listener(this, &Tools::onStatus);
    _tools->onStatus = [listener](std::string code, std::string level) { listener(code, level); };
}

void Tools::getUserAgreement() {
    if (!_tools) throw Error("[Tools] nobody can ask for the user agreement on this device");
    _tools->GetUserAgreement();
}

void Tools::getNotchCount() {
    if (_tools) _tools->GetNotchCount();
}

std::vector<std::string> Tools::getNotchSize() const {
    std::vector<std::string> sizes;
    std::istringstream text(_tools ? _tools->GetNotchSize() : "");
    for (std::string size; std::getline(text, size, ',');) sizes.push_back(size);
    return sizes;
}

void Tools::nativeLogOut(const std::string& text) {
    if (_tools) _tools->NativeLog(text);
}

void Tools::onStatus(const std::string& code, const std::string& level) {
    nativeLogOut("statusHandler:");
    nativeLogOut(code + ",info:" + level);
    const uint32_t answer = toU32(toNumber(level));
    if (code == "GetNotchCount" && answer != UINT32_MAX) _notchCount = answer;
    if (code == "GetUserAgreement" && answer == 1) std::exchange(_postUserAgreement, {})();
}
