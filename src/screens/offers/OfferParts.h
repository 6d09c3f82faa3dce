#pragma once
#include <string>

#include "data/Rows.h"
#include "game/store/Deal.h"

class UIImage2D;
class UIText;
struct DB_MERCHANDISE_INFO;

// Functions that the pages of SaleUI and PackageSaleUI share.
namespace offers {

Row<DB_MERCHANDISE_INFO> merchandise(uint32_t id);
Deal dealOn(const Row<DB_MERCHANDISE_INFO>& good);             // empty if `good` is null
std::string storePrice(const Row<DB_MERCHANDISE_INFO>& good);  // "BUY" if the store has no price

// Shows a former price with a line through it. Both stay hidden if the store has no price.
void showFormerPrice(UIText& label, UIImage2D& line, const std::string& storePrice);

}  // namespace offers
