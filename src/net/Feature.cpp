#include "net/Feature.h"

#include <random>

#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"
#include "shell/Single.h"

namespace {

// Keeps the random address until the program ends, in case it can't be stored.
struct RandomAddress : OnDemand<RandomAddress> {
    const std::string text = Feature::getRandomMacAddr();
    static bool exists() { return Single::instance(); }
};

std::string storedAddress() { return rt().store.get("NET_FEATURE", "mac_address").value_or(""); }

}  // namespace

std::string Feature::getMacAddress(bool withSeparators) {
    std::string address = rt().extensions.ask<GameServices>(&GameServices::getMacAddress);
    if (address.empty()) address = getMacAddressFromLocalCookie();
    if (!withSeparators) std::erase_if(address, [](char letter) { return letter == '-' || letter == ':'; });
    return address;
}

std::string Feature::getMacAddressFromLocalCookie() {
    if (const std::string kept = storedAddress(); !kept.empty()) return kept;
    const std::string& address = RandomAddress::instance()->text;
    rt().store.set("NET_FEATURE", "mac_address", address);
    return address;
}

bool Feature::isMacAddressKept() {
    getMacAddress();  // creates the random address if the device has none
    return !RandomAddress::exists() || !storedAddress().empty();
}

// The address is no secret: the protocol allows only eight random digits, which can be guessed.
std::string Feature::getRandomMacAddr(const std::string& head) {
    std::random_device system;
    std::string address = head;
    while (address.size() < 12) address += std::to_string(std::uniform_int_distribution(0, 9)(system));
    return address;
}

std::string Feature::getAccountNumber() {
    return rt().extensions.ask<GameServices>(&GameServices::getDeviceID);
}

std::string Feature::getCurrentNetworkType() {
    const int type = rt().extensions.ask<GameServices>(&GameServices::getNetWorkType);
    return type == 2 ? NETWORK_WIFI : type == 1 ? NETWORK_WWAN : NETWORK_UNKNOWN;
}
