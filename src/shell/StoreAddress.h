#pragma once
#include <string>

// The addresses of the game's pages in the platform's store; empty on a desktop.
struct StoreAddress {
    static std::string rate_address();
    static std::string update_address();
};
