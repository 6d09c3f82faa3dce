#pragma once

class Pages;
class FeatureRegistry;
class StateController;

// Lists of the program's parts. The order within each list is the order of execution.
void addStates(StateController& states);
void addFrameSteps(StateController& states);
// Registers the managers that are created for each session, and those that are updated every frame.
void addManagers(FeatureRegistry& registry);
void addFeatures(FeatureRegistry& registry);  // all features: their managers, routes and start-up requests
void addPages(Pages& pages);                  // the lobby's pages and dialogs
void addImplementations();                    // the implementations of the lower layers' interfaces
