#include <dlfcn.h>
#include <pthread.h>

#include <ctime>

#ifdef __GLIBC__
// Works around a bug in llvmpipe, Mesa's software renderer, which draws if there is no graphics card. It
// frees the fence of a finished pass while one of its threads may still be unlocking that fence's mutex. In
// one battle out of fifty the thread then wrote into memory that was already in use for something else. The
// renderer calls this function instead of the system's one, which lets us wait until the mutex is unlocked.
extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
    using Destroy = int (*)(pthread_mutex_t*);
    static const auto destroy = reinterpret_cast<Destroy>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
    timespec timeout{};  // for a mutex that is never unlocked
    clock_gettime(CLOCK_REALTIME, &timeout);
    ++timeout.tv_sec;
    if (pthread_mutex_timedlock(mutex, &timeout) == 0) pthread_mutex_unlock(mutex);
    return destroy(mutex);
}
#endif
