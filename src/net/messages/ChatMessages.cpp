#include "net/messages/ChatMessages.h"
#include "net/messages/DescribeMessages.h"
