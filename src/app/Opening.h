#pragma once
#include <functional>
#include <memory>
#include <string>

#include "app/Hangar.h"
#include "runtime/Shape.h"
#include "runtime/Stage.h"

// What stands on the stage before the game does: the hangar with the game's name over it and, for a new
// player, the user agreement.
class Opening : public Tracked {
public:
    Opening(Stage& stage, Stage3D& stage3D);
    ~Opening();
    void askAgreement(const std::string& text, std::function<void(bool accepted)> answer);

private:
    void layOut();
    void openHangar();
    void frame();

    Stage& _stage;
    Stage3D& _stage3D;
    std::unique_ptr<Hangar> _hangar;  // null until there is a GPU context
    float _turn = 0.5f;
    const Ref<NodeGroup> _page = make<NodeGroup>();  // 1024 units wide or 640 high, whichever fits
    const Ref<Shape> _scrim = make<Shape>();
    Ref<NodeGroup> _dialog;
};
