#include "net/DescribeMessages.h"

#include "net/messages/BattleGuideMessages.h"
