#pragma once
#include "runtime/display/Display.h"

// Pieces of gold leaf that fall after a victory. They fall once, and stay where they land. (0, 0) is the
// window's middle.
class GoldLeaf : public NodeGroup {
public:
    explicit GoldLeaf(bool landed);
    void gatherSteps(std::vector<Ref<Node>>& steps) override;
    void step() override;

private:
    struct Leaf {
        Ref<ImageNode> node;
        glm::dvec2 end;
        double begins, falls, sways, turns, size;
    };
    void place(const Leaf& leaf) const;

    std::vector<Leaf> _leaves;
    int _frame = 0;
};
