#pragma once

class Pages;
class FeatureRegistry;
class StateController;

// Lists of the program's parts. The order within each list is the order of execution.
void addStates(StateController& states);
void addFrameSteps(StateController& states);
void addManagers(FeatureRegistry& registry);  // those created per session, and those updated every frame
void addFeatures(FeatureRegistry& registry);  // all features: their managers, routes and start-up requests
void addPages(Pages& pages);                  // the lobby's pages and dialogs
void addImplementations();                    // the implementations of the lower floors' interfaces
