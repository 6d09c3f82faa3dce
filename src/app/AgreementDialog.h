#pragma once
#include <functional>
#include <string>

#include "runtime/display/Node.h"
#include "runtime/display/Stage.h"

// Asks a new player for the user agreement, before anything else stands: it loads the texts for itself.
class AgreementDialog : public Tracked {
public:
    using Answer = std::function<void(bool accepted)>;

    AgreementDialog(Stage& stage, std::string text, Answer answer);  // the text's key
    ~AgreementDialog();

private:
    void awaitTexts();
    void show();
    void layOut();

    Stage& _stage;
    const std::string _text;
    const Answer _answer;
    const Ref<NodeGroup> _scene = make<NodeGroup>();  // covers the stage
    const Ref<NodeGroup> _page = make<NodeGroup>();   // its 1024 x 640 units fill the stage one way
};
