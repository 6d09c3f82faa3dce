/*
 * Reads and sets single bits of the profile's role_flags2; a set bit goes into the local copy
 * before the whole value is sent.
 */
#include "game/legion/RoleFlags2Manager.h"

#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "net/messages/PlayerMessages.h"

bool RoleFlags2Manager::hasFlag(Flag flag) {
    return me().xAttributeInfo() && me().xAttributeInfo()->role_flags2 & flag;
}

void RoleFlags2Manager::setFlag(Flag flag) {
    if (!me().xAttributeInfo()) return;
    ops::post(XMO_Update_Flags2({.flags = me().xAttributeInfo()->role_flags2 |= flag}));
}
