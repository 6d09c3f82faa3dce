#pragma once
#include <string>

// The data that identifies a device to the servers.
class Feature {
public:
    static constexpr const char* NETWORK_WIFI = "ReachableViaWiFi";
    static constexpr const char* NETWORK_WWAN = "ReachableViaWWAN";
    static constexpr const char* NETWORK_UNKNOWN = "NotReachable";

    // Returns a random address if the device has none. It is stored, so that it stays the same.
    static std::string getMacAddress(bool withSeparators = false);
    static std::string getMacAddressFromLocalCookie();
    static bool isMacAddressKept();  // the next start will identify the same player
    // `head`, padded with random digits to a length of 12
    static std::string getRandomMacAddr(const std::string& head = "0F0F");
    static std::string getAccountNumber();  // empty on a desktop

    static std::string getCurrentNetworkType();
    static bool isNetworkWifi() { return getCurrentNetworkType() == NETWORK_WIFI; }
};
