#include "net/DescribeMessages.h"

#include "net/messages/SocialMessages.h"
