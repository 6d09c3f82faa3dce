#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "runtime/gpu/GlName.h"

// Caches pictures in textures, called pages: small pictures share a page, large ones have their own. Pages
// that haven't been drawn for some seconds are freed, and so are shared pages that are mostly unused. The
// owners of their pictures must then call put() again, as after a lost GL context.
class PictureCache {
public:
    struct Page {
        GlName texture;
        int width = 0, height = 0;
        bool shared = false;  // holds many pictures, and a white pixel at its top left for plain colours
        uint32_t epoch = 0;   // changes when the page is emptied
        uint32_t begun = 0;   // the period (60 frames) in which the epoch began

        struct Shelf {
            int y, height, x;
        };
        std::vector<Shelf> shelves;
        int64_t seen = 0, seenBefore = 0;  // pixels drawn in this and in the last period
        int64_t placed = 0;                // number of pixels assigned to pictures in this epoch
    };
    struct Spot {
        Ref<Page> page;
        uint32_t epoch = 0, period = 0;
        int x = 0, y = 0, width = 0, height = 0;  // the reserved area; the picture may be smaller
        bool isValid() const { return page && page->texture && page->epoch == epoch; }
    };

    // `flush` is called before a page is emptied. It must draw everything that is still batched and uses the
    // page.
    explicit PictureCache(std::function<void()> flush) : _flush(std::move(flush)) {}

    void begin(const GlContext& context);  // called at the start of each frame
    // If true, the next frame should draw everything visible: pictures that it doesn't draw may be evicted.
    bool evictsNextFrame() const;
    // Uploads a picture; reuses the spot's area if it fits.
    void put(Spot& spot, int width, int height, const uint8_t* bgra);
    void markDrawn(Spot& spot);
    Page& sharedPage();  // a page with a white pixel, for plain colours
    int longestSide();   // the longest side that a texture can have, in pixels

private:
    void place(Spot& spot, int width, int height);
    Ref<Page> makePage(int width, int height, bool shared);
    void empty(Page& page);
    void endPeriod();

    std::function<void()> _flush;
    GlContext _context;
    std::vector<Ref<Page>> _pages;
    int _longestSide = 0;
    uint32_t _frames = 0, _period = 1;
};
