/*
 * Gathers the visible sprites into runs that need one draw call each. prepare() refreshes the
 * entries from their sprites, sorts them by layer if needed, assigns the visible ones to runs and
 * then writes the corners so that the quads of a run lie side by side in the buffer. draw() relies
 * on that buffer and must be given runs of the latest prepare(). Entries hold plain pointers, so a
 * sprite must be removed before it is destroyed.
 */
#include "engine/scene/SpriteBatch.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/render/BasicProperties.h"
#include "engine/resource/Program3DResource.h"
#include "engine/resource/TextureResource.h"
#include "engine/scene/Sprite2D.h"

namespace {

constexpr int MaxQuads = 16384;  // the most that 16-bit indices can address
constexpr float Far = 1e9f;      // beyond any texture coordinate

bool overlap(const Box& a, const Box& b) {
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

bool within(const Box& inner, const Box& outer) {
    return inner.x > outer.x && inner.x + inner.width < outer.x + outer.width && inner.y > outer.y &&
           inner.y + inner.height < outer.y + outer.height;
}

}  // namespace

void SpriteBatch::add(Sprite2D& sprite) {
    // The growing number keeps the order of adding within a layer; a sprite that is removed and
    // added again goes to the end of it.
    _entries.push_back({.sprite = &sprite, .joined = ++_joined});
    _sorted = false;
}

void SpriteBatch::remove(const Sprite2D& sprite) {
    std::erase_if(_entries, [&sprite](const Entry& entry) { return entry.sprite == &sprite; });
}

void SpriteBatch::read(Entry& entry) {
    const uint64_t revision = entry.sprite->bindings().revision();
    if (entry.seen == revision) return;
    entry.seen = revision;

    using P = BasicProperties;
    const BindingSet& properties = entry.sprite->bindings();
    const auto* texture = properties.getProperty(P::DIFFUSE_MAP).get<Ref<TextureResource>>();
    entry.texture = texture ? texture->get() : nullptr;
    entry.wrap = static_cast<uint8_t>(properties.getProperty(P::DIFFUSE_WRAPPING).number());
    const Value& blending = properties.getProperty(P::BLENDING);
    entry.blending =
        static_cast<GpuBlending>(blending.number(static_cast<double>(GpuBlending::Premultiplied)));
    double key = properties.getProperty(P::LAYER).number(10);
    // The half step puts such sprites above the others of their layer but below the next: 10.5
    // lies between 10 and 11.
    if (blending && entry.blending != GpuBlending::Normal) key += 0.5;
    if (std::exchange(entry.key, key) != key) _sorted = false;
}

// A run is a series of quads that are drawn together. Returns the index of the last run with the same
// settings as `entry`, or -1 if something drawn after that run overlaps the entry.
int SpriteBatch::runFor(const Entry& entry) const {
    // Joining an earlier run means being drawn before all runs after it, so those are checked on
    // the way down. A run with another key ends the search, as joining it would break the order of
    // layers.
    for (int i = static_cast<int>(_runs.size()) - 1; i >= 0 && _runs[i].key == entry.key; --i) {
        const Run& run = _runs[i];
        if (run.texture == entry.texture && run.blending == entry.blending && run.wrap == entry.wrap)
            return i;
        if (!overlap(run.area, entry.area)) continue;
        for (int other = run.last; other >= 0; other = _entries[other].before) {
            if (overlap(_entries[other].area, entry.area)) return -1;
        }
    }
    return -1;
}

const std::vector<SpriteBatch::Run>& SpriteBatch::prepare(GpuContext& gpu) {
    // Reading comes before sorting because a changed layer clears _sorted.
    for (Entry& entry : _entries) read(entry);
    if (!std::exchange(_sorted, true)) {
        std::sort(_entries.begin(), _entries.end(), [](const Entry& a, const Entry& b) {
            return std::tie(a.key, a.joined) < std::tie(b.key, b.joined);
        });
    }

    _runs.clear();
    int quads = 0;
    for (size_t i = 0; i < _entries.size(); ++i) {
        Entry& entry = _entries[i];
        entry.run = -1;
        // shows() also sets the area that runFor() compares. Once the limit is reached, the
        // remaining entries, which would lie on top, are left out.
        if (!shows(entry) || quads == MaxQuads) continue;
        ++quads;
        entry.run = runFor(entry);
        if (entry.run < 0) {
            entry.run = static_cast<int>(_runs.size());
            _runs.push_back(
                {.key = entry.key, .texture = entry.texture, .blending = entry.blending, .wrap = entry.wrap});
        }
        Run& run = _runs[entry.run];
        run.area = unite(run.area, entry.area);
        entry.before = std::exchange(run.last, static_cast<int>(i));
        ++run.count;
    }

    int first = 0;
    for (Run& run : _runs) {
        // Gives each run its range of the buffer: counts of 3 and 2 lead to starts of 0 and 3. The
        // counts restart at 0 and serve as write positions below, so they end at 3 and 2 again.
        run.first = first;
        first += std::exchange(run.count, 0);
    }
    _corners.resize(4 * quads);
    for (const Entry& entry : _entries) {
        if (entry.run < 0) continue;
        Run& run = _runs[entry.run];
        write(*entry.sprite, &_corners[4 * (run.first + run.count++)]);
    }
    if (quads) upload(gpu, quads);
    return _runs;
}

bool SpriteBatch::shows(Entry& entry) const {
    const Sprite2D& sprite = *entry.sprite;
    if (!sprite.computedVisibility() || sprite.area().empty()) return false;
    if (!entry.texture || !entry.texture->width()) return false;  // not loaded yet
    if (sprite._mask && !overlap(*sprite._mask, sprite.area())) return false;
    // Must match write(), which ignores the rotation without _useVisibility.
    entry.area = sprite._useVisibility && sprite._rotate != 0 ? sprite.rotatedArea() : sprite.area();
    return true;
}

void SpriteBatch::upload(GpuContext& gpu, int quads) {
    // Buffers belong to one context, so a different number calls for new ones.
    if (_context != gpu.number) {
        _context = gpu.number;
        _vertices = gpu.createVertexBuffer(sizeof(Sprite2DShader::Vertex) / sizeof(float));
        _indices = gpu.createIndexBuffer();
    }
    gpu.upload(*_vertices, _corners);
    // The indices follow a fixed pattern and are uploaded only when there are too few. Room is
    // made for twice the need: 100 quads get indices for 200. At the maximum the last corner is
    // 65535, which still fits into 16 bits.
    if (_indices->count >= 6 * quads) return;
    std::vector<uint16_t> indices;
    for (int corner = 0; corner < 4 * std::min(MaxQuads, 2 * quads); corner += 4) {
        for (const int i : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<uint16_t>(corner + i));
    }
    gpu.upload(*_indices, indices);
}

void SpriteBatch::write(const Sprite2D& sprite, Sprite2DShader::Vertex* corners) {
    const auto& [area, frame, image] = std::tie(sprite._area, sprite._frame, sprite._image);
    Sprite2DShader::Vertex vertex{.most = {Far, -Far},
                                  .alpha = 1,
                                  .gray = float(sprite._gray),
                                  .clipFrom = vec2(-Far),
                                  .clipUntil = vec2(Far)};
    double sine = 0, cosine = 1;
    if (sprite._useVisibility) {
        // At 100% there is no limit, so that repeated textures are shown whole.
        if (sprite._horizontalPercent != 1)
            vertex.most.x = (frame.x + frame.width * sprite._horizontalPercent) / image.x;
        // v grows downwards, so this is a lower limit. With a share of 0.25 and a frame of 100
        // texels at 0 in an image of 200, it is 0.375, and the part from there to 0.5 is shown.
        if (sprite._verticalPercent != 1)
            vertex.most.y = (frame.y + frame.height * (1 - sprite._verticalPercent)) / image.y;
        vertex.alpha = static_cast<float>(sprite._alpha);
        if (sprite._rotate != 0) {
            // The angle is negated because y points down on the screen.
            sine = std::sin(-sprite._rotate);
            cosine = std::cos(-sprite._rotate);
        }
    }
    // Converts the mask to texture coordinates, which also works for rotated or mirrored pictures.
    if (sprite._mask && !within(area, *sprite._mask)) {
        const Box& mask = *sprite._mask;
        const glm::dvec2 texels(frame.width / area.width, frame.height / area.height), from(frame.x, frame.y);
        // A sprite at 100 that shows 100 texels from 0 on 50 pixels has 2 texels per pixel. A mask
        // from 110 to 130 then clips at 20 and 60 texels, which is 0.1 and 0.3 in an image of 200.
        vertex.clipFrom = (from + glm::dvec2(mask.x - area.x, mask.y - area.y) * texels) / image;
        vertex.clipUntil =
            (from + glm::dvec2(mask.x + mask.width - area.x, mask.y + mask.height - area.y) * texels) / image;
    }
    constexpr std::array<glm::dvec2, 4> Corners{{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
    for (const glm::dvec2 corner : Corners) {
        const double x = (corner.x - 0.5) * area.width, y = (corner.y - 0.5) * area.height;
        vertex.place = {area.x + area.width / 2 + x * cosine - y * sine,
                        area.y + area.height / 2 + x * sine + y * cosine};
        vertex.uv = {glm::dot(glm::dvec3(corner, 1), sprite._u), glm::dot(glm::dvec3(corner, 1), sprite._v)};
        *corners++ = vertex;
    }
}

int SpriteBatch::draw(GpuContext& gpu, const Run& run) {
    gpu.setProgram(_program.code->prepareContext(gpu));
    // Premultiplied textures would get dark edges with straight alpha blending.
    const bool twice = run.blending == GpuBlending::Alpha && run.texture->premultiplied;
    gpu.setBlending(twice ? GpuBlending::Premultiplied : run.blending);
    gpu.setCulling(GpuFaces::None);
    gpu.setDepthTest(false, GpuCompare::LessOrEqual);
    gpu.setStencil({});
    gpu.setTextureAt(0, run.texture->getTexture(gpu));
    gpu.setSamplerAt(0, {.filter = 1, .mip = 0, .wrap = run.wrap});
    // Inputs take four floats each from the shared vertex, so slot 2 starts at float 8. Unused
    // slots are cleared, or buffers of an earlier draw could stay bound.
    for (int slot = 0; slot < GpuState::Slots; ++slot) {
        const bool used = slot < std::ssize(_program.inputs);
        gpu.setVertexBufferAt(slot, used ? _vertices : nullptr, used ? 4 * slot : 0, used ? 4 : 0);
    }
    gpu.drawTriangles(_indices, 6 * run.first, 2 * run.count);
    return 2 * run.count;
}
