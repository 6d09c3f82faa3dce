#pragma once
#include <memory>
#include <vector>

#include "runtime/base/Hasher.h"
#include "runtime/gpu/GpuDevice.h"

// Skips frames that would draw the same picture again. It hashes each call with everything that the picture
// can depend on. After two equal frames it holds the calls back until one differs, and then sends the held
// ones; if none differs, the last presented picture stays. So no code has to report that something has moved.
class FrameSkippingDevice : public GpuDevice {
public:
    explicit FrameSkippingDevice(std::unique_ptr<GpuDevice> device) : _device(std::move(device)) {}

    std::string info() const override { return _device->info(); }
    int maxTextureSize() const override { return _device->maxTextureSize(); }
    void make(GpuTexture& texture) override { _device->make(texture); }
    void make(GpuBuffer& buffer) override { _device->make(buffer); }
    void make(GpuProgram& program, const std::string& vertex, const std::string& fragment) override;
    void upload(GpuTexture& texture, const Image& image) override;
    void upload(GpuTexture& texture, std::span<const Span> levels) override;
    void upload(GpuBuffer& buffer, Span bytes) override;
    void uploadScene(Span bytes) override;
    void configureBackBuffer(int width, int height, int samples, bool depth) override;
    void clear(const GpuState& state, uint32_t changes, const GpuClear& clear) override;
    void draw(const GpuState& state, uint32_t changes, int first, int count) override;
    void present() override;
    Image readBack() override;
    GpuPicture picture() const override { return _device->picture(); }
    std::string error() override { return _device->error(); }

private:
    struct Call {
        enum Kind { Scene, Clear, Draw } kind = Draw;
        GpuState state;
        GpuClear clear;
        int first = 0, count = 0;
        Bytes scene;
    };
    bool holds(const Hasher& hash);  // whether the next call is held back; _held then has an entry for it
    void release();                  // sends the calls held back in this frame, and stops holding
    void endFrame(bool same);

    std::unique_ptr<GpuDevice> _device;
    // Hashes of this frame's calls, followed by the previous frame's hashes that aren't replaced yet.
    std::vector<uint64_t> _hashes;
    std::vector<Call> _held;  // the calls held back so far in this frame
    size_t _next = 0;         // index of the next call in both lists
    bool _holding = false, _same = true;
    Bytes _scene;
};
