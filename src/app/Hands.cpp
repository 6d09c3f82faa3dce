/*
 * Carries out scripted commands from the standard input, at most one per frame. Each frame reads
 * what has arrived, takes the first complete line and tries it; a line whose sign isn't on the
 * screen yet stays in the buffer and is tried again in the next frame. Later lines therefore wait
 * for the earlier ones.
 */
#include "app/Hands.h"

#include <poll.h>
#include <unistd.h>

#include <fstream>
#include <iostream>

#include "runtime/display/Stage.h"
#include "runtime/system/Runtime.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/text/UIText.h"

namespace {

using Place = std::optional<glm::dvec2>;  // on the stage

// Depth-first search that returns the first match. A hidden or fully transparent node rules out
// its whole subtree, while a match with an empty box is passed over and its children are still
// searched.
Place findNode(const Node& node, const std::string& name) {
    if (!node.visible || node.alpha == 0) return {};
    if (const Box box = node.contentBox(); node.name == name && !box.empty())
        return node.toStage({box.x + box.width / 2, box.y + box.height / 2});
    if (const auto* group = dynamic_cast<const NodeGroup*>(&node)) {
        for (const auto& child : group->children()) {
            if (const Place found = findNode(*child, name)) return found;
        }
    }
    return {};
}

Place findView(const UIView& view, const std::string& sign) {
    if (!view.visible()) return {};
    const auto* text = dynamic_cast<const UIText*>(&view);
    if (view.name() == sign || (text && text->text() == sign)) return view.absCenterPos();
    for (const auto& child : view.children()) {
        if (const Place found = findView(*child, sign)) return found;
    }
    return {};
}

Place find(const std::string& sign) {
    const auto* window = Single<UIWindow>::instance();  // not there yet during the agreement
    return window ? findView(*window, sign) : findNode(*rt().stage->root, sign);
}

}  // namespace

Hands::Hands(SystemRuntime& system) : _system(system), _frames(rt().loop.onFrame([this] { frame(); })) {}

void Hands::frame() {
    read();
    const size_t end = _input.find('\n');
    if (end == std::string::npos) return;
    const std::string line = _input.substr(0, end);
    // `press OK` splits at 5 into `press` and `OK`. The limit of size - 1 keeps `blank + 1` from
    // passing the end of a line without a blank.
    const size_t blank = std::min(line.find(' '), line.size() - 1);
    if (!obey(line.substr(0, blank), line.substr(blank + 1))) return;
    _input.erase(0, end + 1);
    std::cout << line << std::endl;
}

void Hands::read() {
    // A timeout of 0 only asks whether input is there, so waiting for a command doesn't hold up
    // the frames.
    pollfd input{STDIN_FILENO, POLLIN, 0};
    if (poll(&input, 1, 0) <= 0) return;
    char text[4096];
    const ssize_t size = ::read(STDIN_FILENO, text, sizeof text);
    if (size > 0) _input.append(text, static_cast<size_t>(size));
    if (size <= 0) rt().app.exit(0);
}

bool Hands::obey(const std::string& word, const std::string& rest) {
    if (word == "picture") {
        const Bytes png = _system.picture().png();
        std::ofstream(rest, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), png.size());
        return true;
    }
    // Every word but `picture` waits for its sign, and only `press` then touches it.
    const Place place = find(rest);
    if (word == "press" && place) {
        for (const auto phase : {PointerEvent::Phase::Down, PointerEvent::Phase::Up})
            rt().stage->pointer({PointerEvent::Kind::Mouse, phase, 0, place->x, place->y});
    }
    return place.has_value();
}
