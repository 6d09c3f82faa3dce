#pragma once
#include <functional>
#include <memory>
#include <ranges>
#include <span>
#include <string>

#include "runtime/base/Callback.h"
#include "runtime/display/Image.h"
#include "runtime/gpu/CompressedImage.h"
#include "runtime/gpu/GpuDevice.h"

class Window;

// Draws triangles. Callers may set the full state before each draw: only what differs is sent.
//
// Depth runs from 0 to 1 and the first row of every picture is its top, render targets included; front faces
// run counter-clockwise on the screen.
//
// Programs are GLSL ES 3.00 without the version line. They find their inputs at `layout(location = slot)`,
// the textures in `uniform sampler2D t0` to `t7`, the constants in `uniform vec4 vc[n]` and `fc[n]` (both
// shaders may use either), and the constants of the whole frame in their only std140 block.
class GpuContext {
public:
    enum Stage { Vertex, Fragment };

    explicit GpuContext(std::unique_ptr<GpuDevice> device);
    void dispose();  // later calls of any function have no effect

    const uint32_t number;  // unique; owners of GPU objects compare it to notice a new context

    std::string driverInfo() const { return _device->info(); }
    bool errorChecking = false;  // asks the driver for errors after every call, which is slow

    // The create functions throw Error if the GPU can't create the object.
    Ref<GpuTexture> createTexture(int width, int height, GpuFormat format = GpuFormat::Plain, int levels = 1);
    Ref<GpuTexture> createRenderTexture(int width, int height);
    Ref<GpuBuffer> createVertexBuffer(int floatsPerVertex);
    Ref<GpuBuffer> createIndexBuffer();  // for 16-bit indices
    Ref<GpuProgram> createProgram(const std::string& vertex, const std::string& fragment);
    static int allLevels(int width, int height);  // number of mipmap levels down to a single pixel

    void upload(GpuTexture& texture, const Image& image);  // also generates the smaller levels
    void upload(GpuTexture& texture, const CompressedImage& image);
    template <std::ranges::contiguous_range Items>
    // Replaces all contents; never waits for a draw in progress.
    void upload(GpuBuffer& buffer, const Items& items) {
        uploadBytes(buffer, bytes(items));
    }
    template <std::ranges::contiguous_range Items>
    void setSceneConstants(const Items& items) {
        _device->uploadScene(bytes(items));
    }
    // Four floats per register.
    void setConstants(Stage stage, int firstRegister, std::span<const float> floats);

    void setBlending(GpuBlending blending) { set(_state.blending, blending, GpuChange::Blending); }
    void setColorMask(uint8_t mask) { set(_state.colors, mask, GpuChange::Colors); }
    void setCulling(GpuFaces faces) { set(_state.culling, faces, GpuChange::Culling); }
    void setDepthTest(bool write, GpuCompare compare) {
        set(_state.depth, {write, compare}, GpuChange::Depth);
    }
    void setScissor(std::optional<GpuState::Scissor> area) { set(_state.scissor, area, GpuChange::Scissor); }
    void setStencil(const GpuState::Stencil& stencil) { set(_state.stencil, stencil, GpuChange::Stencil); }
    void setProgram(const Ref<GpuProgram>& program) { set(_state.program, program, GpuChange::Program); }
    void setTextureAt(int slot, const Ref<GpuTexture>& texture) {
        set(_state.textures.at(slot), texture, GpuChange::Texture << slot);
    }
    void setSamplerAt(int slot, GpuSampler sampler) {
        set(_state.samplers.at(slot), sampler, GpuChange::Sampler << slot);
    }
    void setVertexBufferAt(int slot, const Ref<GpuBuffer>& buffer, int offset = 0, int floats = 0);

    // After setting a target, clear it before drawing. Programs can read `texture` only after another target
    // has been set.
    void setRenderToTexture(const Ref<GpuTexture>& texture, bool depth = true, int samples = 0);
    void setRenderToBackBuffer();
    void configureBackBuffer(int width, int height, int samples, bool depth = true);

    void clear(const GpuClear& clear = {});  // clears the whole target; ignores masks and scissor
    void drawTriangles(const Ref<GpuBuffer>& indices, int firstIndex = 0, int triangles = -1);
    void present();    // from now on, picture() returns what is in the back buffer
    Image readBack();  // returns what has been drawn into the back buffer since present()

    // The last presented picture; its top row comes first.
    GpuPicture picture() const { return _device->picture(); }
    // Must be called after other code has drawn in the same GL context.
    void invalidate() { _changes = GpuChange::All; }

private:
    template <class T>
    void set(T& present, const std::type_identity_t<T>& wanted, uint32_t change) {
        if (present == wanted) return;
        present = wanted;
        _changes |= change;
    }
    static Span bytes(const auto& items) {
        return {reinterpret_cast<const uint8_t*>(std::ranges::data(items)),
                std::ranges::size(items) * sizeof(*std::ranges::data(items))};
    }
    Ref<GpuTexture> make(GpuTexture texture);
    void uploadBytes(GpuBuffer& buffer, Span bytes);
    void check(const char* what);

    std::unique_ptr<GpuDevice> _device;
    GpuState _state;
    uint32_t _changes = GpuChange::All;
    std::array<uint64_t, 2> _constants{1, 1};  // revisions of the constants, by stage
};

// The 3D picture behind the display list, and the GPU context that draws it. `onCreated` is raised for every
// new context, the first one as well as those that replace a lost one, on a later turn of the event loop. In
// each frame, the 3D scene is drawn and presented, then ScreenPainter draws picture() and the display list
// over it, and then invalidate() must be called.
class Stage3D : public Tracked {
public:
    using Open = std::function<std::unique_ptr<GpuDevice>(const std::string& profile)>;

    explicit Stage3D(Window& window);
    explicit Stage3D(Open open);

    Listeners<> onCreated;
    Listeners<const std::string&> onError;
    double x = 0, y = 0;
    bool visible = true;
    bool dark = false;  // darkened by a dialog: a few pictures a second are enough

    void request(const std::string& profile = "baseline");       // throws Error if no context can be created
    const Ref<GpuContext>& context() const { return _context; }  // null until the first one is created
    // For tests: behaves as if the phone had run low on memory and lost the GL context.
    void loseContext();
    GpuPicture picture() const;  // valid until the next one is presented
    void invalidate();

private:
    void renew();

    Open _open;
    Window* _window = nullptr;
    std::string _profile;
    Ref<GpuContext> _context, _coming;
};
