#pragma once
#include <cstdint>
#include <string>

struct ProductInfo;

// A purchase in a store firm's edition, with all values that any firm's SDK needs.
struct Order {
    Order(std::string payload, const ProductInfo& product);

    std::string payload;  // the game hall's order id
    std::string code;
    uint32_t merchandise_id;
    std::string description, saleKeyword;
    double price;  // in yuan
    bool test;     // the server wants a token amount to be paid instead

    std::string roleId, nickname;
    uint32_t diamonds, level, army_id;

    std::string payInfo;  // JSON, which the firm's server passes to the payment server
    std::string callbackUrl;

    double yuan(double testAmount) const { return test ? testAmount : price; }
    int64_t fen(int64_t testAmount) const;
    std::string head() const;  // the payload before its "@"
    std::string tail() const;  // the payload after its "@"; empty without one
    int64_t payCode() const;   // the firm's number for the merchandise; 0 if it has none

    // --- The game's payment server, which the firm's server calls ---
    static std::string getCallbackURL();
    static std::string getOwnedCallbackURL();
    static std::string builtInHost();
    static std::string host();  // named by the game hall, otherwise the built-in one
    static std::string address(const std::string& host, const std::string& firm, const std::string& page);
};
