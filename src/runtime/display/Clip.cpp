/*
 * Turns artwork in JSON into a tree of nodes and plays it frame by frame. The constructor makes a
 * node of each layer and a track of each list of key frames. Both step() and goTo() change the
 * frame through show(), which stores it, lets place() write the tracks' values into the nodes and
 * then runs the frame's actions, so that actions see the nodes already in place.
 */
#include "runtime/display/Clip.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "runtime/base/Error.h"
#include "runtime/base/Json.h"
#include "runtime/display/Display.h"

namespace {

void drawOn(Shape& shape, const Json& command) {
    const std::string& name = command[size_t{0}].text();
    const auto number = [&](size_t i) { return command[i].number(); };
    const auto colour = [&](size_t i) {
        // The text is read as hexadecimal, so "F07D1A" gives 0xF07D1A; text that doesn't start
        // with a number gives 0, which is black.
        return static_cast<uint32_t>(std::strtoul(command[i].text().c_str(), nullptr, 16));
    };
    const auto alpha = [&](size_t i) { return command[i].isNull() ? 1 : number(i); };
    if (name == "fill") return shape.beginFill(colour(1), alpha(2));
    if (name == "line") return shape.line(number(1), colour(2), alpha(3));
    if (name == "noLine") return shape.noLine();
    if (name == "moveTo") return shape.moveTo(number(1), number(2));
    if (name == "lineTo") return shape.lineTo(number(1), number(2));
    if (name == "quadTo") return shape.quadTo(number(1), number(2), number(3), number(4));
    if (name == "cubicTo")
        return shape.cubicTo(number(1), number(2), number(3), number(4), number(5), number(6));
    if (name == "rect") return shape.rect(number(1), number(2), number(3), number(4));
    if (name == "roundRect") return shape.roundRect(number(1), number(2), number(3), number(4), number(5));
    if (name == "circle") return shape.circle(number(1), number(2), number(3));
    if (name == "ellipse") return shape.ellipse(number(1), number(2), number(3), number(4));
    throw Error("[Clip] unknown drawing command \"" + name + "\"");
}

}  // namespace

// At least one frame is kept, since step() takes a remainder by this number.
Clip::Clip(const Json& artwork, const Images& images)
    : _frames(std::max(1, static_cast<int>(artwork["frames"].number()))) {
    for (const Json& layer : artwork["layers"].array()) add(makeLayer(layer, images));
    // The clip already looks like frame 1 before its first step, but no actions run yet.
    place();
}

Ref<Node> Clip::makeLayer(const Json& layer, const Images& images) {
    Ref<Node> node;
    if (layer["image"].isText()) {
        if (!images)
            throw Error("[Clip] the artwork contains images, but no function that loads them was given");
        const auto image = make<ImageNode>(images(layer["image"].text()));
        // The offset is on the image and the layer's own x and y are on the group around it, so
        // key frames don't overwrite the centring.
        image->x = -image->width() / 2;
        image->y = -image->height() / 2;
        const auto hung = make<NodeGroup>();
        hung->add(image);
        node = hung;
    } else {
        const auto shape = make<Shape>();
        for (const Json& command : layer["draw"].array()) drawOn(*shape, command);
        shape->endFill();
        node = shape;
    }
    node->name = layer["name"].text();
    // A mask is built like a layer, so its key frames go into _tracks as well.
    if (layer["mask"].isObject())
        node->setMask(std::dynamic_pointer_cast<Shape>(makeLayer(layer["mask"], images)));

    const std::pair<const char*, double Node::*> values[]{
        {"x", &Node::x},           {"y", &Node::y},         {"scaleX", &Node::scaleX},
        {"scaleY", &Node::scaleY}, {"alpha", &Node::alpha}, {"rotation", &Node::rotation}};
    for (const auto& [name, value] : values) {
        const Json& given = layer[name];
        // A plain number is set once and gets no track, so place() doesn't reset it later.
        if (given.isNumber()) (*node).*value = given.number();
        if (given.array().empty()) continue;
        Track track{node, value, {}};
        for (const Json& key : given.array()) {
            track.keys.emplace_back(static_cast<int>(key[size_t{0}].number()), key[size_t{1}].number());
        }
        _tracks.push_back(std::move(track));
    }
    return node;
}

void Clip::place() {
    for (const auto& [node, value, keys] : _tracks) {
        const auto after =
            std::find_if(keys.begin(), keys.end(), [&](const auto& key) { return key.first > _frame; });
        // Before the first key its value holds, and from the last key on the last value holds. The
        // search needs keys in ascending order of frames.
        if (after == keys.begin() || after == keys.end()) {
            (*node).*value = after == keys.begin() ? after->second : keys.back().second;
            continue;
        }
        const auto before = after - 1;
        // With the keys [1, 0.2] and [15, 1], frame 8 gives way = 7 / 14 = 0.5 and the value 0.6.
        // The divisor is above 0, since `after` is later than _frame and `before` is not.
        const double way = double(_frame - before->first) / (after->first - before->first);
        (*node).*value = std::lerp(before->second, after->second, way);
    }
}

void Clip::goTo(int frame) { show(std::clamp(frame, 1, _frames)); }

void Clip::onFrame(int frame, std::function<void()> action) {
    _actions.emplace_back(frame, std::move(action));
}

// Searches only the direct children and returns the first match. For an image layer this is the
// group around the image.
Ref<Node> Clip::layer(const std::string& name) const {
    const auto found = std::find_if(children().begin(), children().end(),
                                    [&](const auto& child) { return child->name == name; });
    return found == children().end() ? nullptr : *found;
}

void Clip::gatherSteps(std::vector<Ref<Node>>& steps) {
    steps.push_back(shared_from_this());
    for (const auto& child : children()) child->gatherSteps(steps);
}

// The first step shows the current frame without moving on, even if the clip is stopped, so that
// its actions run too. Later steps wrap around: with 30 frames, 30 % 30 + 1 = 1.
void Clip::step() {
    if (!_shown) {
        show(_frame);
    } else if (_playing) {
        show(_frame % _frames + 1);
    }
    Node::step();
}

void Clip::show(int frame) {
    _frame = frame;
    _shown = true;
    place();
    // Actions may add actions or call goTo(). The index stays valid when the vector grows, and the
    // comparison uses `frame`, since a nested call changes _frame.
    for (size_t i = 0; i < _actions.size(); ++i) {
        if (_actions[i].first != frame) continue;
        const auto action = _actions[i].second;  // a copy, since the action may add other actions
        action();
    }
}
