#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "runtime/Node.h"

// Artwork that moves: frames from 1, one step a shown frame, from its creation on and round again.
class Clip : public NodeGroup {
public:
    explicit Clip(int frames) : _frames(frames) {}
    int frames() const { return _frames; }
    int frame() const { return _frame; }
    bool playing() const { return _playing; }
    void play() { _playing = true; }
    void stop() { _playing = false; }
    void goTo(int frame);  // the nearest there is; playing goes on or not, as before
    void onFrame(int frame, std::function<void()> action);  // each time that frame is shown
    Ref<Node> layer(const std::string& name) const;         // null when there is none

    void gatherSteps(std::vector<Ref<Node>>& steps) override;
    void step() override;

private:
    void show(int frame);
    int _frames, _frame = 1;
    bool _playing = true;
    std::vector<std::pair<int, std::function<void()>>> _actions;
};
