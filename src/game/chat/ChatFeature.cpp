#include "game/chat/MailManager.h"
#include "game/player/FeatureRegistry.h"
#include "net/messages/MailMessages.h"

// GlobalChannel isn't registered here, since it gets its messages directly from the connection.
void addChatFeature(FeatureRegistry& registry) {
    registry.route(&MailManager::initMailList);
    registry.route(&MailManager::delMail);
}
