#pragma once
#include <string>

// The data that identifies a device to the servers.
class Feature {
public:
    static constexpr const char* NETWORK_WIFI = "ReachableViaWiFi";
    static constexpr const char* NETWORK_WWAN = "ReachableViaWWAN";
    static constexpr const char* NETWORK_UNKNOWN = "NotReachable";

    // If the device reveals no MAC address, returns a random one, which is stored and reused.
    static std::string getMacAddress(bool withSeparators = false);
    static std::string getMacAddressFromLocalCookie();
    static bool isMacAddressKept();  // true if the next start of the program gets the same address
    // Returns `head`, padded with random digits to a length of 12.
    static std::string getRandomMacAddr(const std::string& head = "0F0F");
    static std::string getAccountNumber();  // empty on a desktop

    static std::string getCurrentNetworkType();
    static bool isNetworkWifi() { return getCurrentNetworkType() == NETWORK_WIFI; }
};
