#include "net/messages/PlayerMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
