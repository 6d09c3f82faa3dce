#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "runtime/display/Image.h"
#include "runtime/display/Node.h"

class Json;

// Animated artwork. It plays its frames in a loop from its creation on, one frame of the clip per rendered
// frame. Frames are counted from 1.
//
//     {"frames": 30, "layers": [
//         {"name": "ring", "draw": [["line", 6, "F07D1A"], ["circle", 0, 0, 40]],
//          "alpha": [[1, 0.2], [15, 1], [30, 0.2]]},
//         {"image": "star", "y": -20, "mask": {"draw": [["fill", "0"], ["rect", -20, -20, 20, 40]]}}]}
//
// A layer is drawn with the methods of Shape, or is an image, which is placed by its centre. Its x, y,
// scaleX, scaleY, rotation and alpha are numbers, or key frames with linear interpolation; other code may
// change those that are not given.
class Clip : public NodeGroup {
public:
    using Images = std::function<Image(const std::string& name)>;

    explicit Clip(int frames) : _frames(frames) {}
    explicit Clip(const Json& artwork, const Images& images = nullptr);

    int frames() const { return _frames; }
    int frame() const { return _frame; }
    bool playing() const { return _playing; }
    void play() { _playing = true; }
    void stop() { _playing = false; }
    void goTo(int frame);  // clamped to the existing frames; neither starts nor stops playing
    void onFrame(int frame, std::function<void()> action);  // called whenever the given frame is shown
    Ref<Node> layer(const std::string& name) const;         // null when there is none

    void gatherSteps(std::vector<Ref<Node>>& steps) override;
    void step() override;

private:
    struct Track {
        Ref<Node> node;
        double Node::* value;
        std::vector<std::pair<int, double>> keys;
    };
    Ref<Node> makeLayer(const Json& layer, const Images& images);
    void place();
    void show(int frame);

    int _frames, _frame = 1;
    bool _playing = true, _shown = false;
    std::vector<Track> _tracks;
    std::vector<std::pair<int, std::function<void()>>> _actions;
};
