#include "net/messages/RankingMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
