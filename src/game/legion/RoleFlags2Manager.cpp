#include "game/legion/RoleFlags2Manager.h"

#include "game/player/GameManager.h"
#include "game/requests/Request.h"
#include "net/messages/PlayerMessages.h"

bool RoleFlags2Manager::hasFlag(Flag flag) {
    return hub().xAttributeInfo() && hub().xAttributeInfo()->role_flags2 & flag;
}

void RoleFlags2Manager::setFlag(Flag flag) {
    if (!hub().xAttributeInfo()) return;
    XMO_Update_Flags2 update;
    update.flags = hub().xAttributeInfo()->role_flags2 |= flag;
    ops::post(update);
}
