/*
 * Collects the pictures that SHOT defines and renders one of them into a PNG file. Entries
 * register themselves before main() starts; a Shot then offers the window and the root, and save()
 * paints, reads back and writes.
 */
#include "Shot.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "runtime/gpu/GlDevice.h"

std::vector<const Shot::Entry*>& Shot::entries() {
    // The list is created on first use, since entries in other source files may register before
    // this file's globals exist.
    static std::vector<const Shot::Entry*> list;
    return list;
}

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
    // Must come before swap(), after which the content of the back buffer is undefined.
    const Image picture = _painter.read();
    window.swap();
    const auto file = std::filesystem::path("build/shots") / (name + ".png");
    std::filesystem::create_directories(file.parent_path());
    const Bytes png = picture.png();
    std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), png.size());
    std::printf("%s\n", file.c_str());
}
