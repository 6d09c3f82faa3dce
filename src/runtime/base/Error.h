#pragma once
#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// The functions that led here, kept as addresses and named only when somebody reads them.
class CallStack {
public:
    CallStack() = default;
    static CallStack here();
    std::string text() const;  // one line a frame, the innermost first

private:
    std::vector<void*> _frames;
};

// A broken contract. What a player can meet is no exception but an error key in a failure callback.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message) : std::runtime_error(message), stack(CallStack::here()) {}
    CallStack stack;
};

// The stack that an Error recorded, else what() of the exception, else "None".
std::string describe(std::exception_ptr error);

// "UIWindow" for UIWindow, without its namespace.
std::string_view shortTypeName(std::string_view prettyFunction);
template <class T>
std::string_view typeName() {
    return shortTypeName(__PRETTY_FUNCTION__);
}
std::string typeName(const std::type_info& type);  // of typeid(object): the class that it really is

// One escaped line in the program's own log (the standard error stream).
void logLine(std::string_view text);
void logLines(std::string_view text);  // line by line, for a stack
