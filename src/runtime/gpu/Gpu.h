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

// Draws triangles. Every state may be set in full before each draw: only what differs is sent.
//
// Depth runs from 0 to 1 and the first row of every picture is its top, render targets included; front faces
// run counter-clockwise on the screen.
//
// Programs are GLSL ES 3.00 without the version line. They find their inputs at `layout(location = slot)`,
// the textures in `uniform sampler2D t0` to `t7`, the constants in `uniform vec4 vc[n]` and `fc[n]` (either
// may stand in both texts), and what is the same for a whole frame in their one std140 block.
class GpuContext {
public:
    enum Stage { Vertex, Fragment };

    explicit GpuContext(std::unique_ptr<GpuDevice> device);
    void dispose();  // whatever is asked of it from now on has no effect

    const uint32_t number;  // no two contexts have the same: what was made in another one is lost

    std::string driverInfo() const { return _device->info(); }
    bool errorChecking = false;  // asks the driver after every draw, which is slow

    // An Error when the card refuses.
    Ref<GpuTexture> createTexture(int width, int height, GpuFormat format = GpuFormat::Plain, int levels = 1);
    Ref<GpuTexture> createRenderTexture(int width, int height);
    Ref<GpuBuffer> createVertexBuffer(int floatsPerVertex);
    Ref<GpuBuffer> createIndexBuffer();  // of 16 bits each
    Ref<GpuProgram> createProgram(const std::string& vertex, const std::string& fragment);
    static int allLevels(int width, int height);  // down to a single pixel

    void upload(GpuTexture& texture, const Image& image);  // smaller levels are made from it
    void upload(GpuTexture& texture, const CompressedImage& image);
    template <std::ranges::contiguous_range Items>
    void upload(GpuBuffer& buffer, const Items& items) {  // replaces all; never waits for a draw under way
        uploadBytes(buffer, bytes(items));
    }
    template <std::ranges::contiguous_range Items>
    void setSceneConstants(const Items& items) {
        _device->uploadScene(bytes(items));
    }
    void setConstants(Stage stage, int firstRegister, std::span<const float> floats);  // four to a register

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

    // A target must be cleared each time it is entered; a texture can be read once it is left.
    void setRenderToTexture(const Ref<GpuTexture>& texture, bool depth = true, int samples = 0);
    void setRenderToBackBuffer();
    void configureBackBuffer(int width, int height, int samples, bool depth = true);

    void clear(const GpuClear& clear = {});  // the whole target, whatever masks and scissor say
    void drawTriangles(const Ref<GpuBuffer>& indices, int firstIndex = 0, int triangles = -1);
    void present();    // makes the back buffer the finished picture
    Image readBack();  // the back buffer, unfinished as it may be

    GpuPicture picture() const { return _device->picture(); }  // the finished one, its top row first
    // After somebody else has drawn in the same GL context.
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
    std::array<uint64_t, 2> _constants{1, 1};  // grow with each change
};

// The 3D picture behind the display list, and the GPU context that draws it. `onCreated` tells on a later
// turn of every context that has come to stand, the first as well as those that follow a lost one. A frame:
// the scene draws and presents, the painter draws picture() and the list over it, then invalidate().
class Stage3D : public Tracked {
public:
    using Open = std::function<std::unique_ptr<GpuDevice>(const std::string& profile)>;

    explicit Stage3D(Window& window);
    explicit Stage3D(Open open);

    Listeners<> onCreated;
    Listeners<const std::string&> onError;
    double x = 0, y = 0;
    bool visible = true;
    bool dark = false;  // under a shade: a few pictures a second are enough

    void request(const std::string& profile = "baseline");       // an Error when there can be none
    const Ref<GpuContext>& context() const { return _context; }  // null before the first
    void loseContext();          // as a phone does when it runs short of memory
    GpuPicture picture() const;  // stays until the next is presented
    void invalidate();

private:
    void renew();

    Open _open;
    Window* _window = nullptr;
    std::string _profile;
    Ref<GpuContext> _context, _coming;
};
