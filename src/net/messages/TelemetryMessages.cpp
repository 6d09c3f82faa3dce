#include "net/DescribeMessages.h"

#include "net/messages/TelemetryMessages.h"
