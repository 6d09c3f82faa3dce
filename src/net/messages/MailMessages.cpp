#include "net/messages/MailMessages.h"
#include "net/messages/DescribeMessages.h"
#include "net/messages/SharedMessages.h"
