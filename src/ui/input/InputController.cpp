#include "ui/input/InputController.h"

InputController* InputController::instance() { return Single::instance() ? Single::instance() : &create(); }
void InputController::setStage(Stage*) { unbuilt("InputController.stage"); }
void InputController::update(double) { unbuilt("InputController.update"); }
void InputController::clear() { unbuilt("InputController.clear"); }
