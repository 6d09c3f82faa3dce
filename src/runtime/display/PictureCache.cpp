#include "runtime/display/PictureCache.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace {

constexpr int Wide = 2048, High = 1024;  // size of a shared page: 8 MB, enough for all pictures of a battle
constexpr int WidestShared = 1024, HighestShared = 256;
// After each period, the cache frees what is no longer drawn. The period is short, so that a new battle soon
// gets the memory of the lobby's pictures.
constexpr uint32_t FramesPerPeriod = 60;

void upload(const PictureCache::Page& page, int x, int y, int width, int height, const uint8_t* bgra) {
    glBindTexture(GL_TEXTURE_2D, page.texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bgra);
}

// Finds a free area on a shared page; returns false if there is none.
bool findFreeArea(PictureCache::Page& page, int width, int height, int& x, int& y) {
    const int wanted = (height + 7) / 8 * 8;
    for (auto& shelf : page.shelves) {
        if (shelf.height < height || shelf.height > wanted + wanted / 4 || shelf.x + width > page.width)
            continue;
        x = shelf.x, y = shelf.y;
        shelf.x += width;
        return true;
    }
    const int top = page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
    if (top + wanted > page.height) return false;
    page.shelves.push_back({top, wanted, width});
    x = 0, y = top;
    return true;
}

}  // namespace

void PictureCache::put(Spot& spot, int width, int height, const uint8_t* bgra) {
    if (!spot.isValid() || spot.width < width || spot.height < height) place(spot, width, height);
    upload(*spot.page, spot.x, spot.y, width, height, bgra);
}

void PictureCache::markDrawn(Spot& spot) {
    if (spot.period == _period) return;
    spot.period = _period;
    spot.page->seen += int64_t{spot.width} * spot.height;
}

PictureCache::Page& PictureCache::sharedPage() {
    const auto found = std::ranges::find_if(_pages, [](const auto& page) { return page->shared; });
    Page& page = found == _pages.end() ? *makePage(Wide, High, true) : **found;
    ++page.seen;  // counts as a drawn pixel, so that a page is kept even if only its white pixel is used
    return page;
}

void PictureCache::place(Spot& spot, int width, int height) {
    spot = {nullptr, 0, 0, 0, 0, width, height};
    if (width > WidestShared || height > HighestShared) {
        spot.page = makePage(width, height, false);
    } else {
        for (const auto& page : _pages) {
            if (!page->shared || !findFreeArea(*page, width, height, spot.x, spot.y)) continue;
            spot.page = page;
            break;
        }
        if (!spot.page) {
            // Empties a page that is mostly unused; the pictures that are still needed are uploaded again.
            // Pictures of many different heights leave gaps, so a page can be full and still count as mostly
            // unused. Therefore a page with pictures isn't emptied twice in a period.
            const auto stale = std::ranges::find_if(_pages, [&](const auto& page) {
                const bool unheld = page.use_count() == 1;
                const bool unseen = std::max(page->seen, page->seenBefore) < int64_t{Wide} * High / 2;
                return page->shared && (unheld || (unseen && page->begun != _period));
            });
            if (stale != _pages.end()) {
                _flush();
                empty(**stale);
            }
            spot.page = stale != _pages.end() ? *stale : makePage(Wide, High, true);
            findFreeArea(*spot.page, width, height, spot.x, spot.y);
        }
    }
    spot.epoch = spot.page->epoch;
    spot.page->placed += int64_t{width} * height;
    markDrawn(spot);
}

Ref<PictureCache::Page> PictureCache::makePage(int width, int height, bool shared) {
    auto page = make<Page>();
    page->width = width;
    page->height = height;
    page->shared = shared;
    page->texture = makeGlName<glGenTextures, glDeleteTextures>(_context);
    glBindTexture(GL_TEXTURE_2D, page->texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    // Swaps red and blue, since pixels are stored as blue, green, red, alpha.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
    if (shared) empty(*page);
    _pages.push_back(page);
    return page;
}

void PictureCache::empty(Page& page) {
    ++page.epoch;
    page.begun = _period;
    page.shelves.clear();
    page.seen = page.seenBefore = page.placed = 0;
    int x, y;
    findFreeArea(page, 1, 1, x, y);
    constexpr uint8_t White[4]{255, 255, 255, 255};
    upload(page, x, y, 1, 1, White);
}

int PictureCache::longestSide() {
    if (_longestSide == 0) glGetIntegerv(GL_MAX_TEXTURE_SIZE, &_longestSide);
    return _longestSide;
}

bool PictureCache::evictsNextFrame() const { return (_frames + 1) % FramesPerPeriod == 0; }

void PictureCache::begin(const GlContext& context) {
    _context = context;
    if (++_frames % FramesPerPeriod == 0) endPeriod();
    std::erase_if(_pages, [](const Ref<Page>& page) {
        const bool over = !page->shared && page.use_count() == 1;  // its picture was destroyed
        return over || !page->texture;
    });
}

// Frees pages that were not drawn, and shared pages that are mostly unused. Otherwise a single label
// that stays visible would keep a whole page.
void PictureCache::endPeriod() {
    ++_period;
    auto shared = std::ranges::count_if(_pages, [](const auto& page) { return page->shared; });
    for (const auto& page : _pages) {
        const int64_t seen = std::max(page->seen, page->seenBefore);
        if (seen == 0 || (page->shared && shared > 1 && seen < page->placed / 2)) {
            page->texture = {};
            shared -= page->shared;
        }
        page->seenBefore = std::exchange(page->seen, 0);
    }
}
