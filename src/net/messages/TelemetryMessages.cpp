#include "net/messages/TelemetryMessages.h"
#include "net/messages/DescribeMessages.h"
