#include "net/messages/BattleInfoMessages.h"
#include "net/messages/DescribeMessages.h"
