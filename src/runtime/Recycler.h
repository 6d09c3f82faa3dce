#pragma once
#include <cstddef>
#include <utility>

// For std::allocate_shared: the memory of small objects that come and go by the hundreds waits for the next
// ones. Not under the address sanitizer, which would see nothing of it.
template <class T>
struct Recycler {
    using value_type = T;

    Recycler() = default;
    template <class U>
    Recycler(const Recycler<U>&) {}
    friend bool operator==(const Recycler&, const Recycler&) { return true; }

    T* allocate(size_t) {
        Room* room = free ? std::exchange(free, free->next) : new Room;
        return reinterpret_cast<T*>(room);
    }
    void deallocate(T* object, size_t) {
        Room* room = reinterpret_cast<Room*>(object);
#ifdef __SANITIZE_ADDRESS__
        delete room;
#else
        room->next = std::exchange(free, room);
#endif
    }

private:
    union Room {
        Room* next;
        alignas(T) char bytes[sizeof(T)];
    };
    static inline thread_local Room* free = nullptr;
};
