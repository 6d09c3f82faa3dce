#include "net/messages/TechMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
