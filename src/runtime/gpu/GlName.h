#pragma once
#include <cstdint>
#include <utility>

#include "runtime/base/Ref.h"

// Identifies a GL context (see Window::context()). The value becomes false when the context is lost.
using GlContext = Ref<const bool>;

// Owns a GL object. GL identifies its objects by numbers, which it calls names. After a lost context the same
// number may belong to a new object, so a GlName of the lost context converts to 0 and deletes nothing.
class GlName {
public:
    using End = void (*)(uint32_t name);

    GlName() = default;
    GlName(GlContext context, uint32_t name, End end)
        : _context(std::move(context)), _name(name), _end(end) {}
    GlName(GlName&& other) noexcept { swap(other); }
    GlName& operator=(GlName&& other) noexcept {
        swap(other);
        return *this;
    }
    ~GlName() {
        if (*this) _end(_name);
    }
    operator uint32_t() const { return _context && *_context ? _name : 0; }

private:
    void swap(GlName& other) {
        std::swap(_context, other._context);
        std::swap(_name, other._name);
        std::swap(_end, other._end);
    }
    GlContext _context;
    uint32_t _name = 0;
    End _end = nullptr;
};

// Creates a GL object with a pair of functions such as glGenTextures and glDeleteTextures.
template <auto Make, auto Delete>
GlName makeGlName(GlContext context) {
    uint32_t name = 0;
    Make(1, &name);
    return {std::move(context), name, [](uint32_t name) { Delete(1, &name); }};
}
