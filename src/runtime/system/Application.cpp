#include "runtime/system/Application.h"

#include <cstdlib>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "runtime/base/Error.h"
#include "runtime/base/EventLoop.h"

Application::Application(EventLoop& loop) : _loop(loop), _random(std::random_device()()) {
    loop.onQuit([this] { exiting.tell(); });
}

void Application::openUrl(const std::string& url) {
    if (url.starts_with("https://") || url.starts_with("http://")) {
        browse(url);
    } else {
        logLine("[Application] did not open this, since it is not a web address: " + url);
    }
}

double Application::random() { return static_cast<double>(_random() >> 11) * 0x1p-53; }

void Application::exit(int code) { _loop.quit(code); }

void trimMemory() {
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

void returnLargeBlocksAtOnce() {
#ifdef __GLIBC__
    // Blocks above this size go back to the system when they are freed. By default glibc raises the threshold
    // whenever a large picture is freed, and would then keep the memory of later pictures.
    mallopt(M_MMAP_THRESHOLD, 512 << 10);
    // The call above also fixes M_TRIM_THRESHOLD at 128 KiB, which is too low: each frame would return its
    // temporary memory to the system and request it again.
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
#endif
}
