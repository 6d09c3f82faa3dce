#pragma once
#include <cstdint>
#include <string>

struct ProductInfo;

// A purchase in an app store company's edition, with all values that the SDK of any such company needs.
struct Order {
    Order(std::string payload, const ProductInfo& product);

    std::string payload;  // the game server's order id
    std::string code;
    uint32_t merchandise_id;
    std::string description, saleKeyword;
    double price;  // in yuan
    bool test;     // a test payment: the player pays a very small amount instead of the price

    std::string roleId, nickname;
    uint32_t diamonds, level, army_id;

    std::string payInfo;  // JSON that the app store company's server passes to our payment server
    std::string callbackUrl;

    double yuan(double testAmount) const { return test ? testAmount : price; }
    int64_t fen(int64_t testAmount) const;
    std::string head() const;  // the payload before its "@"
    std::string tail() const;  // the payload after its "@"; empty if it has none
    int64_t payCode() const;   // the app store company's number for the merchandise; 0 if it has none

    // --- The game's payment server, which the firm's server calls ---
    static std::string getCallbackURL();
    static std::string getOwnedCallbackURL();
    static std::string builtInHost();
    static std::string host();  // the host that the game server has named, else the built-in one
    static std::string address(const std::string& host, const std::string& firm, const std::string& page);
};
