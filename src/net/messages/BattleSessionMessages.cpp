#include "net/messages/BattleSessionMessages.h"
#include "net/messages/DescribeMessages.h"
