#pragma once
#include "screens/kit/Reward.h"

struct ExchangeMechandiseInfo;

// What the exchange's rows and its buy dialog show alike.
Good rewardOf(const ExchangeMechandiseInfo& good);
std::string nameOf(const ExchangeMechandiseInfo& good);
LTPieces priceIconOf(const ExchangeMechandiseInfo& good);  // empty for a currency that is not known
