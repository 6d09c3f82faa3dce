#include "net/messages/LandWarMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
