#include "game/chat/MailManager.h"
#include "game/player/Rooms.h"
#include "net/messages/MailMessages.h"

// GlobalChannel is not among them: it lives with the connection, and listens to it by itself.
void addChatRoom(Rooms& rooms) {
    rooms.route(&MailManager::initMailList);
    rooms.route(&MailManager::delMail);
}
