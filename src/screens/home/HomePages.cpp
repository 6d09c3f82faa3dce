#include "lobby/Pages.h"
#include "screens/home/BottomUI.h"
#include "screens/home/ExclamationUI.h"
#include "screens/home/MainUI.h"
#include "screens/home/MyShowRoomUI.h"
#include "screens/home/TopUIBase.h"
#include "screens/kit/RoomPages.h"

void addHomePages(Pages& pages) {
    pages.add<TopUIBase>(TopBarPanel);
    pages.add<MainUI>(MainPage);
    pages.add<BottomUI>(BottomPage);
    pages.add<MyShowRoomUI>(MyShowRoomPage);
    pages.add<ExclamationUI>(ExclamationPanel);
}
