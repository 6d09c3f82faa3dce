#include "net/DescribeMessages.h"

#include "net/messages/ChatMessages.h"
