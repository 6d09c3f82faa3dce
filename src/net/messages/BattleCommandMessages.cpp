#include "net/DescribeMessages.h"

#include "net/messages/BattleCommandMessages.h"
