#pragma once
#include "shell/Single.h"

class Stage;

// Turns what the stage tells into events of the views.
class InputController : public Single<InputController> {
public:
    static InputController* instance();  // made when first asked for
    void setStage(Stage* stage);
    void update(double dt);
    void clear();  // ends every touch
};
