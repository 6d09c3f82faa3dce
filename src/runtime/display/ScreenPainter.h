#pragma once
#include <vector>

#include "runtime/display/Batch.h"
#include "runtime/display/Painter.h"
#include "runtime/display/PicturePages.h"
#include "runtime/gpu/GpuDevice.h"

class Window;

// Draws the 3D picture and the display list over it into the window's framebuffer. It changes GL state
// freely: whoever else draws in this context must set its own again afterwards.
class ScreenPainter : public Painter {
public:
    explicit ScreenPainter(Window& window);

    // The picture is a GL texture whose first row is its top; 0 for none. The caller swaps.
    void draw(NodeGroup& root, uint32_t picture = 0, const Box& place = {});
    // A part of the stage, in whole pixels, into a framebuffer that holds the rest, its first row on top.
    void draw(NodeGroup& root, const GpuPicture& picture, const Box& part, uint32_t framebuffer);
    // What has been drawn on the stage, before the swap. An image of that size lends its memory.
    Image read(Image image = {});

    // Holds texts that are still stretched to their size, and will be drawn anew when they have stood in it.
    Box takeUnsettled() { return std::exchange(_unsettled, {}); }
    // What the next frame does not show may leave the card.
    bool forgetsSoon() const { return _pictures.spellEnds(); }
    bool takesCopies() const;          // the window; not with several samples a pixel
    glm::ivec4 stageInWindow() const;  // left, bottom, width, height, as GL counts

    void image(const Image& image, const Box& source, const Box& target, uint32_t tint, bool smooth) override;
    void shape(const Shape& shape) override;
    void kept(KeptPicture& picture, const Box& area, const std::function<void(cairo_t*)>& paint) override;

protected:
    void pushMask(const Shape& mask, const glm::dmat3& matrix) override;
    void popMask() override;

private:
    struct Mask {
        Box before;  // the clip
        Batch::Fading fading;
        bool stencil;
    };

    // The ground is what lies lowest, as long as it is large pictures. This is one of them.
    struct Layer {
        const Image* image;  // its node's, there only while the frame is painted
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
    void use(const PicturePages::Page& page, bool smooth, bool solid = false);
    void usePlain(const Box& drawn);  // for plain colours
    bool shows(const Box& drawn) const;
    bool isLarge(const Box& drawn) const;
    bool hides(const Box& drawn, uint32_t colour) const;
    bool rows(const Image& image, const Box& source, const Corners& place, uint32_t tint);
    void useClip(const Box& drawn);
    void tiles(const Image& image, const Box& source, const Corners& place, uint32_t colour, bool smooth);

    // What is gathered in between marks the stencil only.
    void beginMarks(bool windings);
    void endMarks();
    void fillMarked(const Box& area, uint32_t colour);
    void keepToMasks();

    Window& _window;
    Batch _batch;
    PicturePages _pictures;
    bool _hasDot = false;                 // the texture in use can show plain colours
    Box _screen, _area, _clip, _scissor;  // whole pixels of the stage; the area is what is painted of it
    uint32_t _canvas = 0;                 // the framebuffer that is drawn into; 0 is the window
    glm::ivec2 _corner{0, 0};             // the stage's lower left one there, as GL counts pixels
    Box _covered;                         // nothing shows there of what comes now
    size_t _beforeCover = 0;              // images until then
    int _depth = 0;                       // masks in the stencil
    std::vector<Mask> _masks;
    Box _unsettled;

    struct Ground {
        bool open = false;                  // nothing else has been painted yet
        std::vector<Layer> layers, before;  // of this frame, and of the last one
        uint32_t canvas = 0;                // that one's, and what of it was painted
        Box area, covered;
        bool hides = false;  // all that was there
        GlName copy;         // once it has stood for two frames
    } _ground;
};
