#include "net/DescribeMessages.h"

#include "net/messages/LoginMessages.h"
