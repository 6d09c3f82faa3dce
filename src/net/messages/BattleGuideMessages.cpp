#include "net/messages/BattleGuideMessages.h"
#include "net/messages/DescribeMessages.h"
