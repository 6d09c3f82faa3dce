#include "game/chat/MailManager.h"
#include "game/player/Rooms.h"
#include "net/messages/MailMessages.h"

// GlobalChannel is not registered here: it belongs to the connection and listens to it directly.
void addChatRoom(Rooms& rooms) {
    rooms.route(&MailManager::initMailList);
    rooms.route(&MailManager::delMail);
}
