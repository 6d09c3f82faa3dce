#include "net/DescribeMessages.h"

#include "net/messages/BattleEventMessages.h"
