#include "net/messages/BattleEventMessages.h"
#include "net/messages/DescribeMessages.h"
