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
        logLine("[Application] not opened, for it is no web address: " + url);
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
    // By default glibc raises this threshold with each picture that is freed, and then keeps them all.
    mallopt(M_MMAP_THRESHOLD, 512 << 10);
    // The call above also fixes this threshold, so low that each frame would fetch its scratch memory anew.
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
#endif
}
