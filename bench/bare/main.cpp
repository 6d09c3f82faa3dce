// The least that a program with a window needs, to measure the client against: it shows one frame, says so
// and stays until its input ends.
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
