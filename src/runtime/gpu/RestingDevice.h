#pragma once
#include <memory>
#include <vector>

#include "runtime/base/Print.h"
#include "runtime/gpu/GpuDevice.h"

// Spares a card the frames that would paint the same picture again. It prints each call by all that the
// picture can depend on. After two equal frames it holds the calls back until one differs, and then sends
// what it holds; if none does, the picture that was presented last stays. So nobody has to say that he has
// moved.
class RestingDevice : public GpuDevice {
public:
    explicit RestingDevice(std::unique_ptr<GpuDevice> card) : _card(std::move(card)) {}

    std::string info() const override { return _card->info(); }
    int maxTextureSize() const override { return _card->maxTextureSize(); }
    void make(GpuTexture& texture) override { _card->make(texture); }
    void make(GpuBuffer& buffer) override { _card->make(buffer); }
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
    GpuPicture picture() const override { return _card->picture(); }
    std::string error() override { return _card->error(); }

private:
    struct Call {
        enum Kind { Scene, Clear, Draw } kind = Draw;
        GpuState state;
        GpuClear clear;
        int first = 0, count = 0;
        Bytes scene;
    };
    bool holds(const Print& print);  // the call that comes next; its part of _held is then there
    void release();                  // sends what this frame has held back, and holds nothing more
    void endFrame(bool same);

    std::unique_ptr<GpuDevice> _card;
    std::vector<uint64_t> _prints;  // of this frame's calls, then what is left of the last one's
    std::vector<Call> _held;        // of the frame that stands still, as far as it was seen
    size_t _next = 0;               // in both
    bool _holding = false, _same = true;
    Bytes _scene;
};
