#include "ui/input/InputController.h"

void InputController::setStage(Stage*) { unbuilt("InputController.stage"); }
void InputController::update(double) { unbuilt("InputController.update"); }
void InputController::clear() { unbuilt("InputController.clear"); }
