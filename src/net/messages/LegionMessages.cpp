#include "net/messages/LandWarMessages.h"
#include "net/messages/SharedMessages.h"
#include "net/messages/TankMessages.h"

#include "net/DescribeMessages.h"

#include "net/messages/LegionMessages.h"
