#include "net/messages/SharedMessages.h"

#include "net/DescribeMessages.h"

#include "net/messages/TechMessages.h"
