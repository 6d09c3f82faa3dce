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
    void dispose();  // later calls have no effect

    const uint32_t number;  // unique; what was made in another context is lost

    std::string driverInfo() const { return _device->info(); }
    bool errorChecking = false;  // asks the driver for errors after every call, which is slow

    // These throw Error if the GPU refuses.
    Ref<GpuTexture> createTexture(int width, int height, GpuFormat format = GpuFormat::Plain, int levels = 1);
    Ref<GpuTexture> createRenderTexture(int width, int height);
    Ref<GpuBuffer> createVertexBuffer(int floatsPerVertex);
    Ref<GpuBuffer> createIndexBuffer();  // of 16-bit indices
    Ref<GpuProgram> createProgram(const std::string& vertex, const std::string& fragment);
    static int allLevels(int width, int height);  // number of mipmap levels down to a single pixel

    void upload(GpuTexture& texture, const Image& image);  // also generates the smaller levels
    void upload(GpuTexture& texture, const CompressedImage& image);
    template <std::ranges::contiguous_range Items>
    void upload(GpuBuffer& buffer, const Items& items) {  // replaces all; never waits for a draw in progress
        uploadBytes(buffer, bytes(items));
    }
    template <std::ranges::contiguous_range Items>
    void setSceneConstants(const Items& items) {
        _device->uploadScene(bytes(items));
    }
    void setConstants(Stage stage, int firstRegister, std::span<const float> floats);  // 4 per register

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

    // A target must be cleared each time it is set; a texture can be read once another target is set.
    void setRenderToTexture(const Ref<GpuTexture>& texture, bool depth = true, int samples = 0);
    void setRenderToBackBuffer();
    void configureBackBuffer(int width, int height, int samples, bool depth = true);

    void clear(const GpuClear& clear = {});  // the whole target; ignores masks and scissor
    void drawTriangles(const Ref<GpuBuffer>& indices, int firstIndex = 0, int triangles = -1);
    void present();    // makes the back buffer the finished picture
    Image readBack();  // the back buffer, finished or not

    GpuPicture picture() const { return _device->picture(); }  // the finished one, its top row first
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

// The 3D picture behind the display list, and the GPU context that draws it. `onCreated` is raised on a later
// turn for every new context, the first one as well as those that replace a lost one. A frame: the scene
// draws and presents, the painter draws picture() and the list over it, then invalidate() is called.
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

    void request(const std::string& profile = "baseline");       // throws Error if there can be none
    const Ref<GpuContext>& context() const { return _context; }  // null before the first
    void loseContext();                                          // as when a phone runs low on memory
    GpuPicture picture() const;                                  // valid until the next one is presented
    void invalidate();

private:
    void renew();

    Open _open;
    Window* _window = nullptr;
    std::string _profile;
    Ref<GpuContext> _context, _coming;
};
