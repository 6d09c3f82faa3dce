#include "net/messages/BattleSkillMessages.h"
#include "net/messages/DescribeMessages.h"
