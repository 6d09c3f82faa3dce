#include "net/DescribeMessages.h"

#include "net/messages/BattleInfoMessages.h"
