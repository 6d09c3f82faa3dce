/*
 * Once per frame, takes the available input, starts the next complete line if no command is
 * running, and advances the queue by one step. The echo of a line is queued behind the steps of
 * that line, so it appears only when they are done.
 */
#include "peers/hands/RemoteHands.h"

#include <poll.h>
#include <unistd.h>

#include <fstream>
#include <iostream>

#include "runtime/system/Runtime.h"

RemoteHands::RemoteHands(SystemRuntime& system)
    : _system(system), _frames(rt().loop.onFrame([this] { frame(); })) {}

void RemoteHands::frame() {
    read();
    if (const size_t end = _input.find('\n'); !_hands.busy() && end != _input.npos) {
        const std::string line = _input.substr(0, end);
        _input.erase(0, end + 1);
        execute(line);
        _hands.then([line] { std::cout << line << std::endl; });
    }
    _hands.step();
}

void RemoteHands::read() {
    // The timeout of 0 keeps a frame from blocking; an incomplete line stays in _input.
    pollfd input{STDIN_FILENO, POLLIN, 0};
    if (poll(&input, 1, 0) <= 0) return;
    char text[4096];
    const ssize_t size = ::read(STDIN_FILENO, text, sizeof text);
    if (size > 0) _input.append(text, static_cast<size_t>(size));
    if (size <= 0) rt().app.exit(0);
}

void RemoteHands::execute(const std::string& line) {
    constexpr std::string_view Picture = "picture ";
    if (!line.starts_with(Picture)) return _hands.execute(line);
    const Bytes png = _system.picture().png();
    std::ofstream(line.substr(Picture.size()), std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), png.size());
}
