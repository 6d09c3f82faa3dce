/*
 * Gives GpuContext a device that works on a real GL context. Each clear and draw receives the
 * whole state plus a mask of the parts that may differ from what the device was last given, so the
 * device must see these calls in order.
 */
#pragma once
#include "runtime/gpu/GlName.h"
#include "runtime/gpu/GpuDevice.h"

// The GPU through OpenGL ES 3.0, in the current GL context.
class GlDevice : public GpuDevice {
public:
    explicit GlDevice(GlContext context);
    // Inside is incomplete here, so the destructor has to be defined where that type is complete.
    ~GlDevice() override;

    std::string info() const override;
    int maxTextureSize() const override;
    void make(GpuTexture& texture) override;
    void make(GpuBuffer& buffer) override;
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
    GpuPicture picture() const override;
    std::string error() override;

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};
