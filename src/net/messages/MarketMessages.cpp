#include "net/messages/MarketMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
