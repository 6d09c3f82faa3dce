#include "game/legion/AssistManager.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/LegionIconManager.h"
#include "game/player/FeatureRegistry.h"
#include "net/messages/LegionMessages.h"

// Corps is not registered here: it belongs to the connection and listens to it directly.
void addLegionFeature(FeatureRegistry& registry) {
    registry.route(&LegionIconManager::setLegionIconListCanUse);
    registry.route(&AssistManager::initInfo);
    registry.route<XMO_Purchased_Army_Color>([](const XMO_Purchased_Army_Color& purchased) {
        if (auto* colors = LegionColorManager::instance())
            colors->setLegionColorListCanUse(purchased.army_color);
    });
}
