#pragma once
#include <functional>
#include <string>

#include "runtime/display/Node.h"
#include "runtime/display/Stage.h"

// Asks a new player to accept the user agreement. Runs before anything else is initialized, so it loads the
// texts itself.
class AgreementDialog : public Tracked {
public:
    using Answer = std::function<void(bool accepted)>;

    AgreementDialog(Stage& stage, std::string text, Answer answer);  // `text` is a text key
    ~AgreementDialog();

private:
    void awaitTexts();
    void show();
    void layOut();

    Stage& _stage;
    const std::string _text;
    const Answer _answer;
    const Ref<NodeGroup> _scene = make<NodeGroup>();  // covers the stage
    const Ref<NodeGroup> _page = make<NodeGroup>();   // 1024 x 640 units, scaled to fit the stage
};
