#include "runtime/display/PictureCache.h"

#include <GLES3/gl3.h>

#include <algorithm>

namespace {

constexpr int Wide = 2048, High = 1024;  // 8 MB, which a battle doesn't fill
constexpr int WidestShared = 1024, HighestShared = 256;
constexpr uint32_t FramesPerPeriod = 60;  // short, so that a battle soon gets the memory of the lobby's pages

void upload(const PictureCache::Page& page, int x, int y, int width, int height, const uint8_t* bgra) {
    glBindTexture(GL_TEXTURE_2D, page.texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bgra);
}

// Finds room on a shared page; false when it is full.
bool findRoom(PictureCache::Page& page, int width, int height, int& x, int& y) {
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
    if (!spot.stands() || spot.width < width || spot.height < height) place(spot, width, height);
    upload(*spot.page, spot.x, spot.y, width, height, bgra);
}

void PictureCache::seen(Spot& spot) {
    if (spot.period == _period) return;
    spot.period = _period;
    spot.page->seen += int64_t{spot.width} * spot.height;
}

PictureCache::Page& PictureCache::sharedPage() {
    const auto found = std::ranges::find_if(_pages, [](const auto& page) { return page->shared; });
    Page& page = found == _pages.end() ? *makePage(Wide, High, true) : **found;
    ++page.seen;  // for the dot: a page that is used for nothing else must stay, too
    return page;
}

void PictureCache::place(Spot& spot, int width, int height) {
    spot = {nullptr, 0, 0, 0, 0, width, height};
    if (width > WidestShared || height > HighestShared) {
        spot.page = makePage(width, height, false);
    } else {
        for (const auto& page : _pages) {
            if (!page->shared || !findRoom(*page, width, height, spot.x, spot.y)) continue;
            spot.page = page;
            break;
        }
        if (!spot.page) {
            // Empties a page that is mostly unused; pictures that are still needed are put there again. Not
            // twice in a period, since pictures of many heights fill a page long before its area is used up.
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
            findRoom(*spot.page, width, height, spot.x, spot.y);
        }
    }
    spot.epoch = spot.page->epoch;
    spot.page->placed += int64_t{width} * height;
    seen(spot);
}

Ref<PictureCache::Page> PictureCache::makePage(int width, int height, bool shared) {
    auto page = make<Page>();
    page->width = width;
    page->height = height;
    page->shared = shared;
    page->texture = makeGlName<glGenTextures, glDeleteTextures>(_context);
    glBindTexture(GL_TEXTURE_2D, page->texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    // In memory, pixels are blue, green, red, alpha.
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
    findRoom(page, 1, 1, x, y);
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

// Also drops mostly unused pages: otherwise one label that is always visible would keep each page that a busy
// screen has once needed.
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
