#include "net/messages/BattleCommandMessages.h"
#include "net/messages/DescribeMessages.h"
