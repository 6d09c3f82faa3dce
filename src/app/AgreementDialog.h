#pragma once
#include <functional>
#include <string>

#include "runtime/display/Node.h"
#include "runtime/display/Stage.h"

// Asks a new player for the user agreement, before anything else stands.
class AgreementDialog : public Tracked {
public:
    using Answer = std::function<void(bool accepted)>;

    AgreementDialog(Stage& stage, const std::string& text, Answer answer);
    ~AgreementDialog() { _page->removeFromParent(); }

private:
    void layOut();

    Stage& _stage;
    const Ref<NodeGroup> _page = make<NodeGroup>();  // its 1024 x 640 units fill the stage one way
};
