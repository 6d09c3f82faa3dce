#include "net/messages/LookMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
