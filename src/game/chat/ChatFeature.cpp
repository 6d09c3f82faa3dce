#include "game/chat/MailManager.h"
#include "game/player/FeatureRegistry.h"
#include "net/messages/MailMessages.h"

// GlobalChannel is not registered here: it belongs to the connection and listens to it directly.
void addChatFeature(FeatureRegistry& registry) {
    registry.route(&MailManager::initMailList);
    registry.route(&MailManager::delMail);
}
