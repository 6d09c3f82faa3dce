#pragma once
#include <list>

#include "runtime/base/Ref.h"

// Base class of objects that own a GPU resource. Keeps a list of all live ones.
class GpuResource : public Tracked {
public:
    enum Kind { Texture, VertexBuffer, IndexBuffer, ShaderBuffer };

    GpuResource(const GpuResource&) = delete;
    static const std::list<GpuResource*>& all() { return list(); }
    const Kind kind;

protected:
    explicit GpuResource(Kind kind) : kind(kind), _place(list().insert(list().end(), this)) {}
    ~GpuResource() { list().erase(_place); }

private:
    // Never freed, since some of the resources live until the process ends.
    static std::list<GpuResource*>& list() {
        static auto& list = *new std::list<GpuResource*>;
        return list;
    }
    const std::list<GpuResource*>::iterator _place;
};
