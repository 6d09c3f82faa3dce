#pragma once
#include "screens/kit/Reward.h"

struct ExchangeMechandiseInfo;

// Functions that the exchange's rows and its purchase dialog share.
Good rewardOf(const ExchangeMechandiseInfo& good);
std::string nameOf(const ExchangeMechandiseInfo& good);
LTPieces priceIconOf(const ExchangeMechandiseInfo& good);  // empty for an unknown currency
