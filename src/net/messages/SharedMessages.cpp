#include "net/messages/SharedMessages.h"
#include "net/messages/DescribeMessages.h"
