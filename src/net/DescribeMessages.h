#pragma once
// As "shell/DescribeRecords.h", for a header of messages.
#include "net/messages/XMO_Interface.h"
#include "shell/DescribeRecords.h"
