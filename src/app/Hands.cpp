#include "app/Hands.h"

#include <fcntl.h>
#include <unistd.h>

#include <fstream>
#include <iostream>

#include "runtime/Runtime.h"
#include "runtime/Stage.h"

namespace {

const Node* findShown(const Node& node, const std::string& name) {
    if (!node.visible || node.alpha == 0) return nullptr;
    if (node.name == name && !node.contentBox().empty()) return &node;
    const auto* group = dynamic_cast<const NodeGroup*>(&node);
    if (!group) return nullptr;
    for (const auto& child : group->children()) {
        if (const Node* found = findShown(*child, name)) return found;
    }
    return nullptr;
}

}  // namespace

Hands::Hands(SystemRuntime& system) : _system(system), _frames(rt().loop.onFrame([this] { frame(); })) {
    fcntl(STDIN_FILENO, F_SETFL, fcntl(STDIN_FILENO, F_GETFL) | O_NONBLOCK);
}

void Hands::frame() {
    read();
    const size_t end = _input.find('\n');
    if (end == std::string::npos) return;
    const std::string line = _input.substr(0, end);
    const size_t blank = std::min(line.find(' '), line.size() - 1);
    if (!obey(line.substr(0, blank), line.substr(blank + 1))) return;
    _input.erase(0, end + 1);
    std::cout << line << std::endl;
}

void Hands::read() {
    char text[4096];
    const ssize_t size = ::read(STDIN_FILENO, text, sizeof text);
    if (size > 0) _input.append(text, static_cast<size_t>(size));
    if (size == 0) rt().app.exit(0);
}

bool Hands::obey(const std::string& word, const std::string& rest) {
    if (word == "picture") {
        const Bytes png = _system.picture().png();
        std::ofstream(rest, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), png.size());
        return true;
    }
    const Node* node = findShown(*rt().stage->root, rest);
    if (word == "press" && node) {
        const Box box = transform(node->matrixToStage(), node->contentBox());
        const PointerEvent::Kind kind = PointerEvent::Kind::Mouse;
        const glm::dvec2 at(box.x + box.width / 2, box.y + box.height / 2);
        rt().stage->pointer({kind, PointerEvent::Phase::Down, 0, at.x, at.y});
        rt().stage->pointer({kind, PointerEvent::Phase::Up, 0, at.x, at.y});
    }
    return node;
}
