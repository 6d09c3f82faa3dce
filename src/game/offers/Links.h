#pragma once
#include <cstdint>
#include <optional>
#include <string>

struct DB_PACKAGE_SHOW_INFO_212;
struct SaleInfo;

// Opens the lobby page to which an offer leads. Does nothing outside the lobby.
struct Links {
    using Id = std::optional<uint32_t>;

    static void onSalesPromotionGot(const SaleInfo& xMessage);
    static void setSales(uint32_t sales_type, uint32_t id);
    static void showSale(Id selectType = {}, Id selectSubType = {}, Id selectModelId = {});
    static void showExtraPackageDialog(const DB_PACKAGE_SHOW_INFO_212& package_obj);
    static void showIAPTank();
    static void onBuyMerchandiseFailed(const std::string& errorDescription);
};
