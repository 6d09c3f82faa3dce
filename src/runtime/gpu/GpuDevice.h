#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>

#include <glm/vec4.hpp>

#include "runtime/base/Bytes.h"
#include "runtime/base/Ref.h"
#include "runtime/base/Revision.h"
#include "runtime/display/Image.h"

// Don't renumber these enums: material and texture files contain the values.
enum class GpuFormat : uint8_t { Plain, Compressed, CompressedAlpha };
enum class GpuFaces : uint8_t { None, Back, Front, Both };
enum class GpuCompare : uint8_t {
    Never = 1,
    Equal = 2,
    Greater = 4,
    Less = 8,
    NotEqual = 16,
    GreaterOrEqual = 6,
    LessOrEqual = 10,
    Always = 30
};
enum class GpuFactor : uint8_t {
    DestinationAlpha,
    DestinationColor,
    One,
    OneMinusDestinationAlpha,
    OneMinusDestinationColor,
    OneMinusSourceAlpha,
    OneMinusSourceColor,
    SourceAlpha,
    SourceColor,
    Zero
};
enum class GpuAction : uint8_t { Less, LessWrapped, More, MoreWrapped, Invert, Keep, Set, Zero };

// A value combines two GpuFactors: the source's in the low 16 bits, the destination's in the high 16.
// `Coverage` has no factors: it is opaque like `Normal`, but covers only as many of a pixel's samples as its
// alpha says.
enum class GpuBlending : uint32_t { Normal = 589826, Alpha = 327687, Premultiplied = 327682, Coverage = 0 };
inline bool covers(GpuBlending blending) {
    return blending == GpuBlending::Normal || blending == GpuBlending::Coverage;
}

// Unpacks 0xRRGGBBAA.
inline glm::vec4 gpuColor(uint32_t rgba) {
    return glm::vec4(rgba >> 24, rgba >> 16 & 255, rgba >> 8 & 255, rgba & 255) / 255.f;
}

// How a program reads a texture. `mip` has no effect on a texture with only one level.
struct GpuSampler {
    uint8_t filter = 1;  // 0 nearest, 1 linear
    uint8_t mip = 2;     // 0 none, 1 nearest, 2 linear
    uint8_t wrap = 1;    // 0 clamp, 1 repeat
    bool operator==(const GpuSampler&) const = default;
};

// Objects on the GPU. They free themselves. They may outlive their GL context, and then do nothing.
struct GpuTexture {
    int width = 0, height = 0;
    GpuFormat format = GpuFormat::Plain;
    int levels = 1;
    bool target = false;  // drawn into, never uploaded to
    Revision revision;    // changes with each upload
    Ref<void> kept;       // the device's own data
};
struct GpuBuffer {
    int floats = 0;     // per vertex; 0 for an index buffer
    int count = 0;      // number of vertices or indices in the last upload
    uint64_t hash = 0;  // hash of the contents
    Ref<void> kept;
};
struct GpuProgram {
    std::array<uint64_t, 2> seen{};  // revision of the constants that the program received last, by stage
    std::array<int, 2> reads{};      // number of constant registers it uses, by stage
    uint64_t readsOfScene = 0;       // registers of the scene's constants it uses, one bit each
    Revision revision;
    Ref<void> kept;
};

struct GpuState {
    static constexpr int Slots = 8, Registers = 256;

    struct Target {
        Ref<GpuTexture> texture;  // null: the back buffer
        bool depth = true;
        int samples = 0;
        bool operator==(const Target&) const = default;
    };
    struct Depth {
        bool write = false;
        GpuCompare compare = GpuCompare::Always;
        bool operator==(const Depth&) const = default;
    };
    struct Scissor {
        int x = 0, y = 0, width = 0, height = 0;
        bool operator==(const Scissor&) const = default;
    };
    struct Stencil {
        GpuFaces faces = GpuFaces::Both;
        GpuCompare compare = GpuCompare::Always;
        GpuAction pass = GpuAction::Keep, depthFail = GpuAction::Keep, fail = GpuAction::Keep;
        uint8_t reference = 0, readMask = 255, writeMask = 255;
        bool operator==(const Stencil&) const = default;
    };
    struct Input {
        Ref<GpuBuffer> buffer;
        int offset = 0, floats = 0;
        bool operator==(const Input&) const = default;
    };

    Target target;
    GpuBlending blending = GpuBlending::Normal;
    uint8_t colors = 15;  // 1 red, 2 green, 4 blue, 8 alpha
    GpuFaces culling = GpuFaces::None;
    Depth depth;
    std::optional<Scissor> scissor;
    Stencil stencil;
    Ref<GpuProgram> program;
    std::array<Ref<GpuTexture>, Slots> textures;
    std::array<GpuSampler, Slots> samplers;
    std::array<Input, Slots> inputs;
    Ref<GpuBuffer> indices;
    std::array<std::array<glm::vec4, Registers>, 2> constants{};
};

// Flags for the state that must be sent before the next draw. Constants is the first of two bits, one for
// each stage. Texture and Sampler are the first of eight bits, one for each slot.
namespace GpuChange {
constexpr uint32_t Target = 1, Blending = 2, Colors = 4, Culling = 8, Depth = 16, Scissor = 32, Stencil = 64,
                   Program = 128, Vertices = 256, Constants = 512, Texture = 1 << 12, Sampler = 1 << 20,
                   All = ~0u;
}

struct GpuClear {
    glm::vec4 color{0, 0, 0, 1};
    float depth = 1;
    int stencil = 0;
    int planes = 7;  // 1 colour, 2 depth, 4 stencil
};

struct GpuPicture {
    uint32_t texture = 0;   // GL name; 0 if there is nothing to show
    Box place;              // the picture's area in the window
    uint64_t revision = 0;  // changes with each picture
};

// The interface through which GpuContext uses the GPU. GlDevice implements it for OpenGL, and tests have
// their own implementations. This base class does nothing, and replaces the device of a lost context.
struct GpuDevice {
    virtual ~GpuDevice() = default;
    virtual std::string info() const { return {}; }
    virtual int maxTextureSize() const { return 0; }

    virtual void make(GpuTexture&) {}
    virtual void make(GpuBuffer&) {}
    virtual void make(GpuProgram&, const std::string& /*vertex*/, const std::string& /*fragment*/) {}
    virtual void upload(GpuTexture&, const Image&) {}
    virtual void upload(GpuTexture&, std::span<const Span> /*levels*/) {}
    virtual void upload(GpuBuffer&, Span) {}
    virtual void uploadScene(Span) {}

    virtual void configureBackBuffer(int /*width*/, int /*height*/, int /*samples*/, bool /*depth*/) {}
    virtual void clear(const GpuState&, uint32_t /*changes*/, const GpuClear&) {}
    virtual void draw(const GpuState&, uint32_t /*changes*/, int /*first*/, int /*count*/) {}
    virtual void present() {}
    virtual Image readBack() { return {}; }
    virtual GpuPicture picture() const { return {}; }
    virtual std::string error() { return {}; }  // errors since the last call
};
