/*
 * Looks up the store's goods and prices for the offer pages, where a null row leads to an empty
 * code or an empty deal.
 */
#include "screens/offers/OfferParts.h"

#include "data/rows/StoreRows.h"
#include "game/player/GameTables.h"
#include "platform/IAP.h"
#include "screens/kit/Struck.h"
#include "ui/widgets/text/UIText.h"

namespace offers {

Row<DB_MERCHANDISE_INFO> merchandise(uint32_t id) {
    return GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_id, id);
}

std::string storePrice(const Row<DB_MERCHANDISE_INFO>& good) {
    return IAP::getIAPPriceByCode(good ? good->merchandise_code : "");
}

Deal dealOn(const Row<DB_MERCHANDISE_INFO>& good) { return good ? Deal(*good) : Deal(); }

void showFormerPrice(UIText& label, UIImage2D& line, const std::string& storePrice) {
    // This text is what storePrice() gives for a missing price, so neither the label nor the line
    // is touched.
    if (storePrice == LTString("STORE_BUY")) return;
    label.show(storePrice);
    strikeThrough(label, line);
}

}  // namespace offers
