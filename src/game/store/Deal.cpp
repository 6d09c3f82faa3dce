/*
 * Copies the price text and the offer keyword into the Deal at construction, so an existing Deal
 * does not follow later changes of either.
 */
#include "game/store/Deal.h"

#include "data/rows/StoreRows.h"
#include "game/offers/SaleManager.h"
#include "platform/IAP.h"

Deal::Deal() : price(IAP::getIAPPriceByCode("")) {}

Deal::Deal(const DB_MERCHANDISE_INFO& good)
    : merchandise_id(good.merchandise_id),
      merchandise_code(good.merchandise_code),
      price(IAP::getIAPPriceByCode(good.merchandise_code)),
      keyword(sales().getMerchandiseKeywrod(good.merchandise_id)) {}
