#pragma once

class StateController;

// Who takes part in what. Each list reads from top to bottom as things happen.
void addStates(StateController& states);
void addFrameSteps(StateController& states);
