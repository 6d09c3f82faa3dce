#pragma once
#include <functional>
#include <string>

// A case of `./dev bench`, measured beside its floor: the least that any solution would have to do. The ratio
// of the two holds on every machine.
//
//     const Bench timers("1,000 timers a turn", [](const Compare& compare) {
//         EventLoop loop(...);                                   // set up, not measured
//         compare([&] { the bare thing }, [&] { ours });
//     });
using Compare = std::function<void(const std::function<void()>& floor, const std::function<void()>& ours)>;

struct Bench {
    Bench(std::string name, std::function<void(const Compare&)> run);
};

// For what happens only once, and so cannot be compared: a line of the case's own, as printf takes it.
[[gnu::format(printf, 2, 3)]] void tell(const std::string& name, const char* format, ...);
double busyMs();  // how long this thread has worked so far; what others do meanwhile does not count
double residentMB(int pid);  // each case has a process of its own

// Makes the compiler believe that somebody needs the value.
template <class T>
void keep(const T& value) {
    asm volatile("" : : "g"(&value) : "memory");
}
