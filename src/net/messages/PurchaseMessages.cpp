#include "net/messages/PurchaseMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
