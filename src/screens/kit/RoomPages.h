#pragma once

class Pages;

// Each room files its pages and dialogs in its own function, in src/screens/ROOM/RoomPages.cpp:
// "HomePages.cpp". They are called once, as the program starts, so a room's answerers may be made there as
// well.
void addKitPages(Pages& pages);
void addHomePages(Pages& pages);
void addSettingsPages(Pages& pages);
void addMatchingPages(Pages& pages);
void addResultsPages(Pages& pages);
void addGaragePages(Pages& pages);
void addExteriorPages(Pages& pages);
void addStorePages(Pages& pages);
void addOffersPages(Pages& pages);
void addGoalsPages(Pages& pages);
void addChatPages(Pages& pages);
void addPeoplePages(Pages& pages);
void addLegionPages(Pages& pages);
void addLandWarPages(Pages& pages);
void addRankingsPages(Pages& pages);
