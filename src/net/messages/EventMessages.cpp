#include "net/messages/EventMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
