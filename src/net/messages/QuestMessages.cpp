#include "net/messages/QuestMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
