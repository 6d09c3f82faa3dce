#include "game/legion/AssistManager.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/LegionIconManager.h"
#include "game/legion/LegionMedalManager.h"
#include "game/player/Rooms.h"
#include "net/messages/LegionMessages.h"

// Corps is not among them: it lives with the connection, and listens to it by itself.
void addLegionRoom(Rooms& rooms) {
    rooms.manager<LegionIconManager>(16, 18);
    rooms.manager<AssistManager>(17);
    rooms.manager<LegionColorManager>(33);
    rooms.manager<LegionMedalManager>(38);

    rooms.route(&LegionIconManager::setLegionIconListCanUse);
    rooms.route(&AssistManager::initInfo);
    rooms.route<XMO_Purchased_Army_Color>([](const XMO_Purchased_Army_Color& purchased) {
        if (auto* colors = LegionColorManager::instance())
            colors->setLegionColorListCanUse(purchased.army_color);
    });

    rooms.startUp(9, [](Callback<> done) { done(); });  // the counts of assists come unasked
}
