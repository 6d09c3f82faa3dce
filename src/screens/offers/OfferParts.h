#pragma once
#include <string>

#include "data/Rows.h"
#include "game/store/Deal.h"

class UIImage2D;
class UIText;
struct DB_MERCHANDISE_INFO;

// What the pages of both windows share.
namespace offers {

Row<DB_MERCHANDISE_INFO> merchandise(uint32_t id);
Deal dealOn(const Row<DB_MERCHANDISE_INFO>& good);             // none without one
std::string storePrice(const Row<DB_MERCHANDISE_INFO>& good);  // "BUY" where the store has none

// Shows a price that is not asked, with a line through it. Without a price from the store both stay hidden.
void showFormerPrice(UIText& label, UIImage2D& line, const std::string& storePrice);

}  // namespace offers
