#include "runtime/gpu/FrameSkippingDevice.h"

#include <charconv>

namespace {

// Calls `each` with the number in every NAME[number] of a text, or with -1 if something else is in the
// brackets.
void forEachIndex(std::string_view text, std::string_view name, const std::function<void(int)>& each) {
    for (size_t at = text.find(name); at != text.npos; at = text.find(name, at + 1)) {
        int place = -1;
        std::from_chars(text.data() + at + name.size(), text.data() + text.size(), place);
        each(place);
    }
}

void add(Hasher& hash, const Ref<GpuTexture>& texture) { hash.add(texture ? texture->revision.number() : 0); }

void addTarget(Hasher& hash, const GpuState::Target& target) {
    add(hash, target.texture);
    hash.add(target.depth).add(target.samples);
}

}  // namespace

// --- Resources ---

void FrameSkippingDevice::make(GpuProgram& program, const std::string& vertex, const std::string& fragment) {
    constexpr int SceneRegisters = 64;
    program.reads = {};
    program.readsOfScene = 0;
    for (const std::string& text : {vertex, fragment}) {
        // The largest number in the brackets is the array's size, from its declaration.
        forEachIndex(text, "vc[", [&](int place) { program.reads[0] = std::max(program.reads[0], place); });
        forEachIndex(text, "fc[", [&](int place) { program.reads[1] = std::max(program.reads[1], place); });
        const bool byPlace = text.find(" vec4 scene[") != text.npos;
        if (!byPlace && text.find("std140") != text.npos) program.readsOfScene = ~uint64_t{0};
        forEachIndex(text, "scene[", [&](int place) {
            if (place < 0) program.readsOfScene = ~uint64_t{0};
            if (place >= 0 && place < SceneRegisters) program.readsOfScene |= uint64_t{1} << place;
        });
    }
    _device->make(program, vertex, fragment);
}

void FrameSkippingDevice::upload(GpuTexture& texture, const Image& image) {
    release();
    texture.revision.change();
    _device->upload(texture, image);
}
void FrameSkippingDevice::upload(GpuTexture& texture, std::span<const Span> levels) {
    release();
    texture.revision.change();
    _device->upload(texture, levels);
}
// Skips an upload of unchanged contents: many buffers are uploaded in each frame, and few of them change.
void FrameSkippingDevice::upload(GpuBuffer& buffer, Span bytes) {
    const uint64_t hash = Hasher().add(bytes).number();
    if (std::exchange(buffer.hash, hash) == hash) return;
    release();
    _device->upload(buffer, bytes);
}
void FrameSkippingDevice::configureBackBuffer(int width, int height, int samples, bool depth) {
    release();
    endFrame(false);
    _device->configureBackBuffer(width, height, samples, depth);
}

// --- The calls of a frame ---

// The scene's constants aren't hashed here: they contain the time, so they differ in each frame. draw()
// hashes those that its program reads.
void FrameSkippingDevice::uploadScene(Span bytes) {
    _scene.assign(bytes.begin(), bytes.end());
    if (!holds(Hasher().add(+Call::Scene))) return _device->uploadScene(bytes);
    _held[_next - 1].kind = Call::Scene;
    _held[_next - 1].scene = _scene;
}

void FrameSkippingDevice::clear(const GpuState& state, uint32_t changes, const GpuClear& clear) {
    Hasher hash;
    hash.add(+Call::Clear).addAll(clear);
    addTarget(hash, state.target);
    if (!holds(hash)) return _device->clear(state, changes, clear);
    Call& call = _held[_next - 1];
    if (call.kind == Call::Clear) return;
    call.kind = Call::Clear;
    call.state = state;
    call.clear = clear;
}

void FrameSkippingDevice::draw(const GpuState& state, uint32_t changes, int first, int count) {
    const GpuProgram& program = *state.program;
    Hasher hash;
    hash.add(+Call::Draw).add(first).add(count).add(program.revision.number());
    addTarget(hash, state.target);
    hash.add(uint64_t(state.blending)).add(state.colors).add(uint64_t(state.culling));
    hash.addAll(state.depth).addAll(state.stencil);
    hash.add(state.scissor.has_value());
    if (state.scissor) hash.addAll(*state.scissor);
    for (const auto& texture : state.textures) add(hash, texture);
    hash.addAll(state.samplers);
    for (const auto& [buffer, offset, floats] : state.inputs) {
        if (buffer) hash.add(buffer->hash).add(buffer->floats).add(offset).add(floats);
    }
    hash.add(state.indices->hash);
    for (size_t stage = 0; stage < 2; ++stage) {
        const auto* registers = reinterpret_cast<const uint8_t*>(state.constants[stage].data());
        const auto read = std::min<size_t>(program.reads[stage], GpuState::Registers);
        hash.add(Span{registers, read * sizeof(glm::vec4)});
    }
    // Most programs read adjacent registers, so these are hashed together.
    for (uint64_t rest = program.readsOfScene; rest;) {
        const size_t from = std::countr_zero(rest), length = std::countr_one(rest >> from);
        const size_t begin = std::min(from * sizeof(glm::vec4), _scene.size());
        hash.add(Span(_scene).subspan(begin, std::min(length * sizeof(glm::vec4), _scene.size() - begin)));
        rest = from + length < 64 ? rest >> (from + length) << (from + length) : 0;
    }
    if (!holds(hash)) return _device->draw(state, changes, first, count);
    Call& call = _held[_next - 1];
    if (call.count) return;
    call.state = state;
    call.first = first;
    call.count = count;
}

bool FrameSkippingDevice::holds(const Hasher& hash) {
    const bool same = _next < _hashes.size() && _hashes[_next] == hash.number();
    if (!same) {
        release();
        _same = false;
        _hashes.resize(std::max(_hashes.size(), _next + 1));
        _hashes[_next] = hash.number();
    }
    ++_next;
    if (_holding && _held.size() < _next) _held.emplace_back();
    return _holding;
}

void FrameSkippingDevice::release() {
    if (!std::exchange(_holding, false)) return;
    for (size_t i = 0; i < _next; ++i) {
        const Call& call = _held[i];
        if (call.kind == Call::Scene) _device->uploadScene(call.scene);
        if (call.kind == Call::Clear) _device->clear(call.state, GpuChange::All, call.clear);
        if (call.kind == Call::Draw) _device->draw(call.state, GpuChange::All, call.first, call.count);
    }
    _held.clear();
}

void FrameSkippingDevice::endFrame(bool same) {
    _hashes.resize(_next);
    _next = 0;
    _same = true;
    _holding = same;
}

void FrameSkippingDevice::present() {
    if (_next != _hashes.size()) {
        release();
        _same = false;
    }
    const bool isUnchanged = _holding;
    endFrame(_same);
    if (!isUnchanged) _device->present();
}

// The caller needs the real picture, so all held calls are sent, and the next frame isn't held back.
Image FrameSkippingDevice::readBack() {
    release();
    endFrame(false);
    return _device->readBack();
}
