/*
 * Declares the index data that Geometry edits and DrawCall draws from. set(), concat() and
 * pushVector() signal their change themselves, while direct access to the vector needs a lock()
 * and unlock() pair.
 */
#pragma once
#include <span>

#include "engine/render/DataStream.h"
#include "runtime/base/Bytes.h"

class IndexBuffer3DResource;

// The triangles of a mesh, three 16-bit vertex numbers each.
class IndexStream : public DataStream<uint16_t, IndexBuffer3DResource> {
public:
    explicit IndexStream(uint32_t usage = StreamUsage::STATIC) : DataStream(usage) {}
    IndexStream(uint32_t usage, Span data);
    // The length has to be a multiple of three and at most 65536.
    IndexStream(uint32_t usage, uint32_t length);  // contains 0, 1, 2, ...
    static Ref<IndexStream> fromVector(uint32_t usage, std::vector<uint16_t> indices);
    static std::vector<uint16_t> dummyData(uint32_t size, uint32_t offset = 0);  // offset, offset + 1, ...

    Signal<IndexStream&> changed{"IndexStream.changed"};

    // Counts indices, so there are a third as many triangles.
    uint32_t length() const { return _data.size(); }
    uint16_t get(uint32_t index) const;
    void set(uint32_t index, uint16_t value);

    // The reference gives direct access to the stored indices. Call unlock() afterwards, since
    // `changed` stays silent until then; pass false if nothing was modified.
    std::vector<uint16_t>& lock();
    void unlock(bool hasChanged = true);

    Ref<IndexStream> clone(uint32_t usage = 0) const;  // 0 keeps this stream's usage
    // Appends `count` indices (0 for all), adding `indexOffset` to each.
    void concat(const IndexStream& other, uint32_t firstIndex = 0, uint32_t count = 0,
                uint32_t indexOffset = 0);
    void pushVector(std::span<const uint16_t> indices, uint32_t firstIndex = 0, uint32_t count = 0,
                    uint32_t offset = 0);
    void lostContextHandler() { renewResource("IndexStream is null"); }

private:
    void tellChange();
};
