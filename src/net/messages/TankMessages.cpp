#include "net/messages/TankMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
