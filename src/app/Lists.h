#pragma once

class Pages;
class Rooms;
class StateController;

// Lists of the program's parts. The order within each list is the order of execution.
void addStates(StateController& states);
void addFrameSteps(StateController& states);
void addManagers(Rooms& rooms);  // those created with each session, and those updated every frame
void addRooms(Rooms& rooms);     // the features' rooms, with their managers, routes and start-up requests
void addPages(Pages& pages);     // the lobby's pages and dialogs
void addAnswerers();             // the implementations of the lower floors' interfaces
