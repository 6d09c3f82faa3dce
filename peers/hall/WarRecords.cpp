// clang-format off
#include "net/messages/LandWarMessages.h"
#include "shell/DescribeRecords.h"
#include "peers/hall/WarRecords.h"
