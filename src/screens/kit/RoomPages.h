#pragma once

class Pages;

// Each folder in src/screens/ registers its pages and dialogs in a function of its own, in a file such as
// home/HomePages.cpp. These functions are called once, when the program starts.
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
