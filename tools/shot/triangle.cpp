#include "app/Hangar.h"
#include "tools/shot/Shot.h"

// What the GPU context does by itself, turned a little further in each picture.
SHOT(triangle) {
    const Hangar hangar(shot.gpu);
    for (int step = 2; step >= 0; --step) {
        hangar.draw(shot.gpu, shot.width, shot.height, 0.5f + 0.9f * static_cast<float>(step));
        if (step > 0) shot.save("triangle-" + std::to_string(step));
    }
}
