#pragma once

class Pages;
class Rooms;
class StateController;

// Who takes part in what. Each list reads from top to bottom as things happen.
void addStates(StateController& states);
void addFrameSteps(StateController& states);
void addManagers(Rooms& rooms);  // what is made anew with each session, and what is ticked
void addRooms(Rooms& rooms);     // with their managers, routes and start-up requests
void addPages(Pages& pages);     // and dialogs of the lobby
void addAnswerers();             // of what the lower floors ask
