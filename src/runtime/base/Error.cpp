/*
 * Turns exceptions, types and stack addresses into readable text and writes it to the log.
 * demangle() serves both the stack text and the typeid-based type name, and describe() joins an
 * Error's message with its stack. Text of several lines belongs in logLines(), since logLine()
 * escapes newlines and would put a whole trace on one line.
 */
#include "runtime/base/Error.h"

#include <cxxabi.h>
#include <execinfo.h>

#include <array>
#include <cstdio>
#include <cstdlib>

namespace {

std::string demangle(const char* mangled) {
    int status = 0;
    char* plain = abi::__cxa_demangle(mangled, nullptr, nullptr, &status);
    // A name that isn't mangled, such as `main`, gives a nonzero status and a null pointer. It is
    // then returned unchanged, and freeing null does nothing.
    std::string name = status == 0 ? plain : mangled;
    std::free(plain);
    return name;
}

}  // namespace

CallStack CallStack::here() {
    std::array<void*, 48> frames;
    const int count = backtrace(frames.data(), frames.size());
    CallStack stack;
    // Frame 0 is here() itself, so it is dropped; at most 47 of the 48 addresses remain.
    if (count > 1) stack._frames.assign(frames.begin() + 1, frames.begin() + count);
    return stack;
}

std::string CallStack::text() const {
    std::string text;
    if (_frames.empty()) return text;
    char** names = backtrace_symbols(_frames.data(), static_cast<int>(_frames.size()));
    if (!names) return text;
    for (size_t i = 0; i < _frames.size(); ++i) {
        // "program(mangled+0x12) [0x...]": the function's name is between the parentheses.
        std::string line = names[i];
        const auto open = line.find('('), plus = line.find('+', open);
        // Without a name, as in `app(+0x12) [0x...]`, `plus` equals `open + 1` and the whole line
        // is kept, address included.
        if (open != std::string::npos && plus != std::string::npos && plus > open + 1) {
            line = demangle(line.substr(open + 1, plus - open - 1).c_str());
        }
        text += "\tat " + line + "\n";
    }
    std::free(names);
    return text;
}

std::string describe(std::exception_ptr error) {
    if (!error) return "None";
    try {
        std::rethrow_exception(error);
    } catch (const Error& e) {
        return std::string("Error: ") + e.what() + "\n" + e.stack.text();
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "None";
    }
}

std::string_view shortTypeName(std::string_view function) {
    // GCC: "... typeName() [with T = app::UIWindow; std::string_view = ...]"
    // Clang: "... [T = app::UIWindow]"
    const auto begin = function.find("T = ") + 4;
    std::string_view name = function.substr(begin, function.find_first_of(";]", begin) - begin);
    // The search ends at the first `<`, so `app::List<app::Item>` gives `List<app::Item>` and not
    // `Item>`.
    const auto scope = name.substr(0, name.find('<')).rfind("::");
    return scope == std::string_view::npos ? name : name.substr(scope + 2);
}

std::string typeName(const std::type_info& type) {
    const std::string name = demangle(type.name());
    const auto scope = name.substr(0, name.find('<')).rfind("::");
    return scope == name.npos ? name : name.substr(scope + 2);
}

void logLine(std::string_view text) {
    std::string line;
    for (const char c : text) {
        if (c == '\n') {
            line += "\\n";
        } else if ((static_cast<unsigned char>(c) < 0x20 && c != '\t') || c == 0x7F) {
            char escaped[8];
            std::snprintf(escaped, sizeof escaped, "\\x%02x", static_cast<unsigned char>(c));
            line += escaped;
        } else {
            line += c;
        }
    }
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);
}

void logLines(std::string_view text) {
    while (!text.empty()) {
        const auto line = text.substr(0, text.find('\n'));
        logLine(line);
        // The last line may have no newline after it, so the step is capped at what is left.
        text.remove_prefix(std::min(line.size() + 1, text.size()));
    }
}
