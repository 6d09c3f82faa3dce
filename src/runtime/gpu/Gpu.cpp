/*
 * Sits between drawing code and a GpuDevice and passes on what has changed. Setters store values
 * in _state and mark them in _changes; clear() and drawTriangles() hand both to the device. Shader
 * constants are tracked by revision numbers, compared with those a program last saw. Stage3D owns
 * the contexts: request() opens one and publishes it on a later turn of the event loop, and
 * renew() disposes of a lost one and requests its successor with the same profile.
 */
#include "runtime/gpu/Gpu.h"

#include <bit>

#include "runtime/base/Error.h"
#include "runtime/gpu/FrameSkippingDevice.h"
#include "runtime/gpu/GlDevice.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/Window.h"

static uint32_t contexts = 0;
GpuContext::GpuContext(std::unique_ptr<GpuDevice> device) : number(++contexts), _device(std::move(device)) {}

// A plain GpuDevice takes over, so Refs to this context held elsewhere can still be used;
// resetting _state lets go of the objects it held.
void GpuContext::dispose() {
    _device = std::make_unique<GpuDevice>();
    _state = {};
}

void GpuContext::check(const char* what) {
    if (!errorChecking) return;
    if (const auto error = _device->error(); !error.empty())
        throw Error(std::string("[GpuContext] ") + what + ": " + error);
}

Ref<GpuTexture> GpuContext::make(GpuTexture made) {
    const int most = _device->maxTextureSize();
    if (made.width < 1 || made.height < 1 || (most && std::max(made.width, made.height) > most)) {
        throw Error("[GpuContext] a texture cannot have the size " + std::to_string(made.width) + " x " +
                    std::to_string(made.height));
    }
    const auto texture = ::make<GpuTexture>(std::move(made));
    _device->make(*texture);
    return texture;
}

Ref<GpuTexture> GpuContext::createTexture(int width, int height, GpuFormat format, int levels) {
    // allLevels() returns at least 1 even for a size of 0, so the clamp range stays valid and
    // make() rejects the size.
    return make({width, height, format, std::clamp(levels, 1, allLevels(width, height))});
}
Ref<GpuTexture> GpuContext::createRenderTexture(int width, int height) {
    return make({width, height, GpuFormat::Plain, 1, true});
}
Ref<GpuBuffer> GpuContext::createVertexBuffer(int floatsPerVertex) {
    const auto buffer = ::make<GpuBuffer>();
    buffer->floats = floatsPerVertex;
    _device->make(*buffer);
    return buffer;
}
Ref<GpuBuffer> GpuContext::createIndexBuffer() { return createVertexBuffer(0); }
Ref<GpuProgram> GpuContext::createProgram(const std::string& vertex, const std::string& fragment) {
    const auto program = ::make<GpuProgram>();
    _device->make(*program, vertex, fragment);
    return program;
}
int GpuContext::allLevels(int width, int height) {
    // The bit width of the longer side counts the halvings down to 1: 256 x 64 gives 9 levels, and
    // so does 300 x 200.
    return std::bit_width(static_cast<unsigned>(std::max({width, height, 1})));
}

void GpuContext::upload(GpuTexture& texture, const Image& image) {
    if (texture.target || texture.format != GpuFormat::Plain || texture.width != image.width() ||
        texture.height != image.height()) {
        throw Error("[GpuContext] the image and the texture differ in size or format");
    }
    _device->upload(texture, image);
    check("upload of an image");
}
void GpuContext::upload(GpuTexture& texture, const CompressedImage& image) {
    if (texture.target || texture.format != image.format || texture.width != image.width ||
        texture.height != image.height || texture.levels != static_cast<int>(image.levels.size())) {
        throw Error(
            "[GpuContext] the compressed image and the texture differ in size, format or mipmap levels");
    }
    _device->upload(texture, image.levels);
    check("upload of a compressed image");
}
void GpuContext::uploadBytes(GpuBuffer& buffer, Span bytes) {
    // With 3 floats per vertex, 36 bytes give a count of 3. Zero floats mark an index buffer,
    // where 12 bytes give 6. drawTriangles() limits itself by this count.
    buffer.count = static_cast<int>(bytes.size() / (buffer.floats ? buffer.floats * sizeof(float) : 2));
    _device->upload(buffer, bytes);
    check("upload of a buffer");
}

void GpuContext::setConstants(Stage stage, int firstRegister, std::span<const float> floats) {
    auto& registers = _state.constants[stage];
    if (firstRegister < 0 || firstRegister * sizeof(glm::vec4) + floats.size_bytes() > sizeof registers)
        throw Error("[GpuContext] more constants than registers");
    if (floats.empty()) return;
    auto* place = &registers[0].x + size_t{4} * firstRegister;
    // Equal bits leave the revision alone, so a program that has seen it is not sent the constants
    // again.
    if (std::memcmp(place, floats.data(), floats.size_bytes()) == 0) return;
    std::memcpy(place, floats.data(), floats.size_bytes());
    ++_constants[stage];
}

void GpuContext::setVertexBufferAt(int slot, const Ref<GpuBuffer>& buffer, int offset, int floats) {
    auto& input = _state.inputs.at(slot);
    if (input.buffer == buffer && input.offset == offset && input.floats == floats) return;
    input = {buffer, offset, floats};
    _changes |= GpuChange::Vertices;
}

void GpuContext::setRenderToTexture(const Ref<GpuTexture>& texture, bool depth, int samples) {
    auto& target = _state.target;
    if (target.texture == texture && target.depth == depth && target.samples == samples) return;
    if (texture && !texture->target) throw Error("[GpuContext] this is not a render texture");
    target = {texture, depth, samples};
    _changes |= GpuChange::Target;
}
void GpuContext::setRenderToBackBuffer() { setRenderToTexture(nullptr); }
void GpuContext::configureBackBuffer(int width, int height, int samples, bool depth) {
    _device->configureBackBuffer(width, height, samples, depth);
    // _state.target itself stays the same, so the flag must be raised by hand for the next clear
    // or draw.
    _changes |= GpuChange::Target;
    check("back buffer");
}

void GpuContext::clear(const GpuClear& clear) {
    constexpr uint32_t Opened =
        GpuChange::Colors | GpuChange::Depth | GpuChange::Stencil | GpuChange::Scissor;
    // Clearing ignores masks and scissor, so the parts in Opened must be sent again before the
    // next draw. Target is dropped because this call delivers it, while other pending changes stay
    // marked: Target and Blending become Blending plus Opened.
    _device->clear(_state, std::exchange(_changes, (_changes | Opened) & ~GpuChange::Target), clear);
    check("clear");
}

void GpuContext::drawTriangles(const Ref<GpuBuffer>& indices, int firstIndex, int triangles) {
    if (!indices || !_state.program) return;
    // With a count of 12 and firstIndex 3, rest is 3, so -1 or 5 triangles become 3. A start
    // beyond the end makes rest zero or negative, and nothing is drawn.
    const int rest = (indices->count - firstIndex) / 3;
    if (triangles < 0 || triangles > rest) triangles = rest;
    if (triangles <= 0 || firstIndex < 0) return;

    set(_state.indices, indices, GpuChange::Vertices);
    for (const Stage stage : {Vertex, Fragment}) {
        // Uniform values belong to a program, so each remembers the revision it last got. If A
        // draws at revision 5 and B at 6, returning to A finds 5 and marks the constants for
        // sending.
        if (std::exchange(_state.program->seen[stage], _constants[stage]) != _constants[stage])
            _changes |= GpuChange::Constants << stage;
    }
    _device->draw(_state, std::exchange(_changes, 0), firstIndex, 3 * triangles);
    check("draw");
}

void GpuContext::present() {
    _device->present();
    invalidate();
}
Image GpuContext::readBack() {
    invalidate();
    return _device->readBack();
}

Stage3D::Stage3D(Open open) : _open(std::move(open)) {}
Stage3D::Stage3D(Window& window)
    : _open([&window](const std::string&) {
          return std::make_unique<FrameSkippingDevice>(std::make_unique<GlDevice>(window.context()));
      }),
      _window(&window) {
    window.onNewContext.add(this, &Stage3D::renew);
}

void Stage3D::request(const std::string& profile) {
    _profile = profile;
    // Kept apart from _context until the posted turn, so listeners added right after request()
    // still hear onCreated. A second request before that turn replaces _coming, and the first turn
    // then does nothing.
    _coming = make<GpuContext>(_open(profile));
    rt().loop.post([stage = Weak(this), context = _coming] {
        if (!stage || stage->_coming != context) return;  // this context was lost in the meantime
        stage->_context = std::move(stage->_coming);
        stage->onCreated.tell();
    });
}

void Stage3D::loseContext() {
    if (_window) {
        _window->loseContext();
    } else {
        renew();
    }
}

void Stage3D::renew() {
    if (!_context && !_coming) return;  // no context has been requested yet
    if (_context) _context->dispose();
    try {
        request(_profile);
    } catch (const std::exception& error) {
        // An earlier request may still have a turn waiting; with _coming empty it no longer
        // matches and cannot publish the lost context.
        _coming = nullptr;
        rt().loop.post([stage = Weak(this), text = std::string(error.what())] {
            if (stage) stage->onError.tell(text);
        });
    }
}

GpuPicture Stage3D::picture() const {
    if (!_context || !visible) return {};
    // The place is set on a copy, so moving the stage needs no new present().
    GpuPicture picture = _context->picture();
    picture.place.x = x;
    picture.place.y = y;
    return picture;
}
void Stage3D::invalidate() {
    if (_context) _context->invalidate();
}
