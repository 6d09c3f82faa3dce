#include "lobby/Pages.h"
#include "screens/garage/GarageUI.h"
#include "screens/garage/TechnologyUI.h"
#include "screens/garage/UpgradeUI.h"
#include "screens/kit/InformationUI.h"
#include "screens/kit/RoomPages.h"

void addGaragePages(Pages& pages) {
    pages.add<InformationUI>(InformationPanel);
    pages.add<GarageUI>(GaragePage);
    pages.add<UpgradeUI>(UpgradePage);
    pages.add<TechnologyUI>(TechnologyPage);
}
