#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"
#include "screens/people/FriendUI.h"
#include "screens/people/PeopleDialogs.h"

void addPeoplePages(Pages& pages) {
    pages.add<PersonalInfoUI>(PersonalInfoDialog);
    pages.add<LegionInfoUI>(LegionInfoDialog);
    pages.add<PersonalIntroduceUI>(PersonalIntroduceDialog);
    pages.add<LegionVsLegionIntroduceUI>(LegionVsLegionIntroduceDialog);
    pages.add<RankIntroduceUI>(RankIntroduceDialog);
    pages.add<FriendUI>(FriendPanel);
}
