#include "net/messages/LegionTeamMessages.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
