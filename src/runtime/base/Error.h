#pragma once
#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// A stack trace: records addresses, and looks up their names only in text().
class CallStack {
public:
    CallStack() = default;
    static CallStack here();
    std::string text() const;  // one line per frame, the innermost first

private:
    std::vector<void*> _frames;
};

// Thrown for programming errors. Failures that a player can cause are not thrown, but passed to a failure
// callback as an error key.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message) : std::runtime_error(message), stack(CallStack::here()) {}
    CallStack stack;
};

// Returns the exception's message, or "None" if it has none. An Error's stack is added.
std::string describe(std::exception_ptr error);

// Returns T's name without its namespace, from the __PRETTY_FUNCTION__ of a template function.
std::string_view shortTypeName(std::string_view prettyFunction);
template <class T>
std::string_view typeName() {
    return shortTypeName(__PRETTY_FUNCTION__);
}
std::string typeName(const std::type_info& type);  // pass typeid(object) for an object's dynamic type

// Writes one line, escaped, to the program's log (the standard error stream).
void logLine(std::string_view text);
void logLines(std::string_view text);  // writes each line of `text` separately; for stack traces
