#include "net/messages/SocialMessages.h"
#include "net/messages/DescribeMessages.h"
