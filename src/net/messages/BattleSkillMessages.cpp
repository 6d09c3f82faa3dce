#include "net/DescribeMessages.h"

#include "net/messages/BattleSkillMessages.h"
