#include "game/legion/AssistManager.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/LegionIconManager.h"
#include "game/player/FeatureRegistry.h"
#include "net/messages/LegionMessages.h"

// Corps isn't registered here, since it gets its messages directly from the connection.
void addLegionFeature(FeatureRegistry& registry) {
    registry.route(&LegionIconManager::setLegionIconListCanUse);
    registry.route(&AssistManager::initInfo);
    registry.route<XMO_Purchased_Army_Color>([](const XMO_Purchased_Army_Color& purchased) {
        if (auto* colors = LegionColorManager::instance())
            colors->setLegionColorListCanUse(purchased.army_color);
    });
}
