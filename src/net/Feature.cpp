#include "net/Feature.h"

#include <random>

#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"

namespace {

GameServices* phone() { return rt().extensions.find<GameServices>(GameServices::Name); }

}  // namespace

std::string Feature::getMacAddress(bool withSeparators) {
    std::string address = phone() ? phone()->getMacAddress() : "";
    if (address.empty()) address = getMacAddressFromLocalCookie();
    if (!withSeparators) std::erase_if(address, [](char letter) { return letter == '-' || letter == ':'; });
    return address;
}

std::string Feature::getMacAddressFromLocalCookie() {
    const auto kept = rt().store.get("NET_FEATURE", "mac_address");
    if (kept && !kept->empty()) return *kept;
    const std::string address = getRandomMacAddr();
    rt().store.set("NET_FEATURE", "mac_address", address);
    return address;
}

// It tells one player from all others, so nobody may be able to guess it.
std::string Feature::getRandomMacAddr(const std::string& head) {
    std::random_device system;
    std::string address = head;
    while (address.size() < 12) address += std::to_string(std::uniform_int_distribution(0, 9)(system));
    return address;
}

std::string Feature::getAccountNumber() { return phone() ? phone()->getDeviceID() : ""; }

std::string Feature::getCurrentNetworkType() {
    const int type = phone() ? phone()->getNetWorkType() : 0;
    return type == 2 ? NETWORK_WIFI : type == 1 ? NETWORK_WWAN : NETWORK_UNKNOWN;
}
