#include <dlfcn.h>
#include <pthread.h>

#include <ctime>

#ifdef __GLIBC__
// For llvmpipe, Mesa's software renderer, which draws where there is no graphics card. It frees the fence of
// a drawn pass while one of its threads may still be about to unlock that fence's mutex, and in one battle of
// fifty the thread wrote into memory that was somebody else's by then. The renderer finds this function
// before the system's: it waits until nobody is inside.
extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
    using Destroy = int (*)(pthread_mutex_t*);
    static const auto destroy = reinterpret_cast<Destroy>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
    timespec patience{};  // for a mutex that is never unlocked
    clock_gettime(CLOCK_REALTIME, &patience);
    ++patience.tv_sec;
    if (pthread_mutex_timedlock(mutex, &patience) == 0) pthread_mutex_unlock(mutex);
    return destroy(mutex);
}
#endif
