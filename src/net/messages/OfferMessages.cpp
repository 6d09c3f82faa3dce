#include "net/messages/OfferMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
