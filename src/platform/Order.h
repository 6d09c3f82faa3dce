#pragma once
#include <cstdint>
#include <string>

struct ProductInfo;

// A purchase on a store firm's edition: all that any firm's SDK wants to be told of it.
struct Order {
    Order(std::string payload, const ProductInfo& product);

    std::string payload;  // the game hall's order id
    std::string code;
    uint32_t merchandise_id;
    std::string description, saleKeyword;
    double price;  // in yuan
    bool test;     // the server wants a token amount paid instead

    std::string roleId, nickname;
    uint32_t diamonds, level, army_id;

    std::string payInfo;  // JSON; the firm's server hands it on to the payment server
    std::string callbackUrl;

    double yuan(double testAmount) const { return test ? testAmount : price; }
    int64_t fen(int64_t testAmount) const;
    std::string head() const;  // the payload before its "@"
    std::string tail() const;  // and after it; empty without one
    int64_t payCode() const;   // what this edition's firm calls the good; 0 when it has no number for it

    // ---- The game's payment server, which the firm's server calls
    static std::string getCallbackURL();
    static std::string getOwnedCallbackURL();
    static std::string builtInHost();
    static std::string host();  // the one that the game hall names, else the built-in one
    static std::string address(const std::string& host, const std::string& firm, const std::string& page);
};
