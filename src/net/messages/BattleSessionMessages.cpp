#include "net/DescribeMessages.h"

#include "net/messages/BattleSessionMessages.h"
