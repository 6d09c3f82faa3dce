#pragma once
#include <string>

// What the servers know a device by.
class Feature {
public:
    static constexpr const char* NETWORK_WIFI = "ReachableViaWiFi";
    static constexpr const char* NETWORK_WWAN = "ReachableViaWWAN";
    static constexpr const char* NETWORK_UNKNOWN = "NotReachable";

    // Without one of the device's own, a random one that the device keeps.
    static std::string getMacAddress(bool withSeparators = false);
    static std::string getMacAddressFromLocalCookie();
    static bool isMacAddressKept();  // the next start will know the player again
    static std::string getRandomMacAddr(const std::string& head = "0F0F");  // filled up with digits to 12
    static std::string getAccountNumber();                                  // empty on a desktop

    static std::string getCurrentNetworkType();
    static bool isNetworkWifi() { return getCurrentNetworkType() == NETWORK_WIFI; }
};
