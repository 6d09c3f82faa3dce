#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "runtime/gpu/GlName.h"

// Caches pictures in textures: small ones share pages, large ones have their own. Pictures that haven't been
// drawn for some seconds are evicted and must be put there again, as after a lost context. So are shared
// pages that are mostly unused, except for the last one.
class PictureCache {
public:
    struct Page {
        GlName texture;
        int width = 0, height = 0;
        bool shared = false;  // holds many pictures, and a white dot at its top left for plain colours
        uint32_t epoch = 0;   // changes when the page is emptied
        uint32_t begun = 0;   // the period (60 frames) in which the epoch began

        struct Shelf {
            int y, height, x;
        };
        std::vector<Shelf> shelves;
        int64_t seen = 0, seenBefore = 0;  // pixels drawn from in this and in the last period
        int64_t placed = 0;                // pixels assigned in this epoch
    };
    struct Spot {
        Ref<Page> page;
        uint32_t epoch = 0, period = 0;
        int x = 0, y = 0, width = 0, height = 0;  // of the reserved area; the picture may be smaller
        bool stands() const { return page && page->texture && page->epoch == epoch; }
    };

    // `flush` must draw everything that is batched and uses the pages.
    explicit PictureCache(std::function<void()> flush) : _flush(std::move(flush)) {}

    void begin(const GlContext& context);  // called at the start of each frame
    bool evictsNextFrame() const;          // that frame should then draw everything visible
    // Uploads a picture; reuses the spot's area if it fits.
    void put(Spot& spot, int width, int height, const uint8_t* bgra);
    void seen(Spot& spot);
    Page& sharedPage();  // one with a white dot
    int longestSide();   // of a texture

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
