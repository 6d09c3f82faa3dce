#include "net/messages/BattleEntryMessages.h"
#include "net/messages/DescribeMessages.h"
