#include "net/messages/NoticeMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
