#include "net/DescribeMessages.h"

#include "net/messages/SharedMessages.h"
