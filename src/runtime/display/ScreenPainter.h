#pragma once
#include <vector>

#include "runtime/display/Batch.h"
#include "runtime/display/Painter.h"
#include "runtime/display/PictureCache.h"
#include "runtime/gpu/GpuDevice.h"

class Window;

// Draws the 3D picture and the display list over it into the window's framebuffer. It changes GL state
// freely: other code that draws in this context must set its own again afterwards.
class ScreenPainter : public Painter {
public:
    explicit ScreenPainter(Window& window);

    // `picture` is the GL texture of the 3D picture, with the top row first; 0 for none. `place` is its area
    // on the stage. The caller swaps the buffers.
    void draw(NodeGroup& root, uint32_t picture = 0, const Box& place = {});
    // Draws a part of the stage, in whole pixels, into a framebuffer that already contains the rest. The
    // framebuffer's first row is the top one.
    void draw(NodeGroup& root, const GpuPicture& picture, const Box& part, uint32_t framebuffer);
    // Returns the pixels of the stage. Must be called before the window's buffers are swapped. Reuses the
    // memory of `image` if it has the right size.
    Image read(Image image = {});

    // Returns and resets the area of texts whose scale has just changed. They are shown stretched until the
    // scale is steady, and then need to be drawn again.
    Box takeStretchedArea() { return std::exchange(_stretchedArea, {}); }
    // True if pictures that the next frame doesn't draw may be evicted from the GPU.
    bool evictsNextFrame() const { return _pictures.evictsNextFrame(); }
    bool canBlitToWindow() const;  // whether pixels can be copied to the window: not if it is multisampled
    glm::ivec4 stageInWindow() const;  // left, bottom, width, height in GL's coordinates

    void image(const Image& image, const Box& source, const Box& target, uint32_t tint, bool smooth) override;
    void shape(const Shape& shape) override;
    void cachedDrawing(CachedDrawing& picture, const Box& area,
                       const std::function<void(cairo_t*)>& paint) override;

protected:
    void pushMask(const Shape& mask, const glm::dmat3& matrix) override;
    void popMask() override;

private:
    struct Mask {
        Box before;  // the value of _clip before this mask
        Batch::Fading fading;
        bool stencil;
    };

    // One of the large pictures with which the display list begins. All of them together are called the
    // ground.
    struct Layer {
        const Image* image;  // belongs to its node; valid only during the frame
        uint64_t revision;
        Box source, target;
        uint32_t tint;
        bool smooth;
        double alpha;
        glm::dmat3 matrix;
        bool operator==(const Layer&) const = default;
    };

    void paint(NodeGroup& root, const GpuPicture& picture);
    void endGround();
    void drawGround();
    void copyGround(bool back);
    void picture(const Image& image, const Box& source, const Box& target, uint32_t tint, bool smooth);
    void begin();
    void scissor(const Box& area);
    void use(const PictureCache::Page& page, bool smooth, bool solid = false);
    void usePlain(const Box& drawn);  // prepares the batch for drawing plain colours
    bool shows(const Box& drawn) const;
    bool isLarge(const Box& drawn) const;
    bool hides(const Box& drawn, uint32_t colour) const;
    bool rows(const Image& image, const Box& source, const Corners& place, uint32_t tint);
    void useClip(const Box& drawn);
    void tiles(const Image& image, const Box& source, const Corners& place, uint32_t colour, bool smooth);

    // Drawing between these two calls only marks pixels in the stencil.
    void beginMarks(bool windings);
    void endMarks();
    void fillMarked(const Box& area, uint32_t colour);
    void limitToMasks();

    Window& _window;
    Batch _batch;
    PictureCache _pictures;
    bool _hasWhitePixel = false;          // the current texture has a white pixel for plain colours
    Box _screen, _area, _clip, _scissor;  // whole pixels of the stage; _area is the part to paint
    uint32_t _canvas = 0;                 // the target framebuffer; 0 is the window
    glm::ivec2 _corner{0, 0};             // the stage's lower left corner in _canvas, in GL's coordinates
    Box _covered;                         // earlier images aren't drawn here, since a later one covers them
    size_t _beforeCover = 0;              // number of images before the one that covers _covered
    int _depth = 0;                       // number of masks in the stencil
    std::vector<Mask> _masks;
    Box _stretchedArea;

    struct Ground {
        bool open = false;                  // this frame has drawn only ground pictures so far
        std::vector<Layer> layers, before;  // the ground pictures of this frame, and of the previous one
        uint32_t canvas = 0;                // values of _canvas, _area and _covered in the previous frame
        Box area, covered;
        bool hides = false;  // the ground is opaque and covers the whole stage
        GlName copy;         // a copy of the ground, made when it is the same in two frames
    } _ground;
};
