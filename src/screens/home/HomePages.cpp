/*
 * Registers the classes that implement the home screens under their page descriptors, so that
 * other code can open them without including their headers.
 */
#include "lobby/Pages.h"
#include "screens/home/BottomUITest.h"
#include "screens/home/ExclamationUI.h"
#include "screens/home/MainUI.h"
#include "screens/home/MyShowRoomUI.h"
#include "screens/home/TopUIBase.h"
#include "screens/kit/RoomPages.h"
#include "shell/Configuration.h"

void addHomePages(Pages& pages) {
    pages.add<TopUIBase>(TopBarPanel);
    pages.add<MainUI>(MainPage);
    // The class is chosen at compile time, so EDIT_MODE must be a constant expression.
    pages.add<std::conditional_t<Configuration::EDIT_MODE, BottomUITest, BottomUI>>(BottomPage);
    pages.add<MyShowRoomUI>(MyShowRoomPage);
    pages.add<ExclamationUI>(ExclamationPanel);
}
