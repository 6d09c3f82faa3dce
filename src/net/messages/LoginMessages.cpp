#include "net/messages/LoginMessages.h"
#include "net/messages/DescribeMessages.h"
