#pragma once
#include <string>
#include <vector>

// A list of purchases, stored on the device. No payment depends on it: after a crash, the phone's store
// reports unfinished payments again.
class IAPCache {
public:
    static constexpr const char* CACHE_PURCHASE = "CACHE_IAP";
    struct Purchase {
        std::string role_id, merchandise_code, stage;
        bool operator==(const Purchase&) const = default;
    };

    IAPCache();  // loads the stored list
    const std::vector<Purchase>& list() const { return _list; }

    // These functions do nothing if `merchandise_code` is empty.
    void addPurchase(const std::string& role_id, const std::string& merchandise_code,
                     const std::string& stage);
    void updatePurchase(const std::string& role_id, const std::string& merchandise_code,
                        const std::string& stage);
    void delPurchase(const std::string& role_id, const std::string& merchandise_code);
    void clear();

private:
    std::vector<Purchase>::iterator find(const std::string& role_id, const std::string& merchandise_code);
    void store() const;

    std::vector<Purchase> _list;
};
