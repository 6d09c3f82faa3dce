#include "Shot.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "runtime/Error.h"
#include "runtime/GlDevice.h"

namespace {

std::vector<const Shot::Entry*>& entries() {
    static std::vector<const Shot::Entry*> list;
    return list;
}

}  // namespace

Shot::Entry::Entry(std::string name, Draw draw) : name(std::move(name)), draw(draw) {
    std::ranges::replace(this->name, '_', '-');
    entries().push_back(this);
}

Shot::Shot(std::string name, int width, int height)
    : width(width),
      height(height),
      window("Brakmoor", width, height),
      gpu(std::make_unique<GlDevice>(window.context())),
      _name(std::move(name)),
      _painter(window) {
    gpu.configureBackBuffer(width, height, 4);
}

void Shot::save(const std::string& name) {
    _painter.draw(*root, gpu.picture().texture, gpu.picture().place);
    gpu.invalidate();
    const Image picture = _painter.read();
    window.swap();
    const auto file = std::filesystem::path("build/shots") / (name + ".png");
    std::filesystem::create_directories(file.parent_path());
    const Bytes png = picture.png();
    std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), png.size());
    std::printf("%s\n", file.c_str());
}

int main(int argc, char** argv) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    auto& list = entries();
    std::sort(list.begin(), list.end(), [](auto* a, auto* b) { return a->name < b->name; });
    if (argc < 2) {
        for (const auto* entry : list) std::printf("%s\n", entry->name.c_str());
        return 0;
    }
    int width = 1280, height = 720;
    std::vector<std::string> words;
    for (int i = 2; i < argc; ++i) {
        if (std::sscanf(argv[i], "%dx%d", &width, &height) != 2) words.push_back(argv[i]);
    }
    const auto found = std::find_if(list.begin(), list.end(), [&](auto* e) { return e->name == argv[1]; });
    if (found == list.end()) {
        std::fprintf(stderr, "No picture is called \"%s\"; ./dev shot lists them\n", argv[1]);
        return 1;
    }
    try {
        Shot shot(argv[1], width, height);
        shot.words = std::move(words);
        (*found)->draw(shot);
        if (shot.root->size() > 0) shot.save();
    } catch (...) {
        std::fprintf(stderr, "%s\n", describe(std::current_exception()).c_str());
        return 1;
    }
}
