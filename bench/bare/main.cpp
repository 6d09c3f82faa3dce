// The smallest program with a window, to compare the client with: it shows one frame, prints "here" and runs
// until its input ends.
#include <GLES3/gl3.h>

#include <iostream>

#include "runtime/system/Window.h"

int main() {
    Window window("bare", 1280, 800);
    glClear(GL_COLOR_BUFFER_BIT);
    window.swap();
    std::cout << "here" << std::endl;
    std::cin.get();
}
