#include "net/messages/BattleResultMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
