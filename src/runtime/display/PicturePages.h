#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "runtime/gpu/GlName.h"

// Where pictures lie on the GPU: small ones together on pages, large ones on their own. What nobody has
// looked at for some seconds goes, and must be put there again, as after a lost context. So does
// a shared page that is mostly of no use any more, unless it is the only one.
class PicturePages {
public:
    struct Page {
        GlName texture;
        int width = 0, height = 0;
        bool shared = false;  // holds many, and a white dot at its top left for plain colours
        uint32_t epoch = 0;   // another one: everything on it is gone
        uint32_t begun = 0;   // the spell in which the epoch began

        struct Shelf {
            int y, height, x;
        };
        std::vector<Shelf> shelves;
        int64_t seen = 0, seenBefore = 0;  // pixels looked at in this and in the last spell
        int64_t placed = 0;                // pixels given out in this epoch
    };
    struct Spot {
        Ref<Page> page;
        uint32_t epoch = 0, spell = 0;
        int x = 0, y = 0, width = 0, height = 0;  // of the place, of which a smaller picture may use a part
        bool stands() const { return page && page->texture && page->epoch == epoch; }
    };

    // `flush` draws what is waiting to be drawn from the pages.
    explicit PicturePages(std::function<void()> flush) : _flush(std::move(flush)) {}

    void begin(const GlContext& context);  // of each frame
    bool spellEnds() const;                // with the next one, which should then look at all that is shown
    // Reuses the spot's place when the picture fits.
    void put(Spot& spot, int width, int height, const uint8_t* bgra);
    void seen(Spot& spot);
    Page& sharedPage();  // one with a white dot
    int longestSide();   // of a texture

private:
    void place(Spot& spot, int width, int height);
    Ref<Page> makePage(int width, int height, bool shared);
    void empty(Page& page);
    void endSpell();

    std::function<void()> _flush;
    GlContext _context;
    std::vector<Ref<Page>> _pages;
    int _longestSide = 0;
    uint32_t _frames = 0, _spell = 1;
};
