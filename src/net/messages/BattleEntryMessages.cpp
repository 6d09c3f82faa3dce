#include "net/DescribeMessages.h"

#include "net/messages/BattleEntryMessages.h"
