#include "net/messages/SeasonMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
