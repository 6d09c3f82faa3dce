/*
 * Stores triangle indices and checks them as they are built or edited. Edits end in tellChange(),
 * which requires a multiple of three indices and signals the change. Between lock() and unlock()
 * the signal is held back, so that many edits are announced once.
 */
#include "engine/render/IndexStream.h"

#include <cstring>
#include <numeric>

IndexStream::IndexStream(uint32_t usage, Span data) : DataStream(usage) {
    // Three indices of two bytes each make a triangle, so 12 bytes give 6 indices.
    if (data.size() % 6) throw Error("Invalid size");
    _data.resize(data.size() / 2);
    // An empty span may hold a null pointer, which memcpy must not get.
    if (!data.empty()) std::memcpy(_data.data(), data.data(), data.size());
}

IndexStream::IndexStream(uint32_t usage, uint32_t length) : DataStream(usage) {
    if (length % 3) throw Error("Invalid size");
    _data = dummyData(length);
}

Ref<IndexStream> IndexStream::fromVector(uint32_t usage, std::vector<uint16_t> indices) {
    auto stream = make<IndexStream>(usage);
    stream->_data = std::move(indices);
    return stream;
}

std::vector<uint16_t> IndexStream::dummyData(uint32_t size, uint32_t offset) {
    // The last value is size + offset - 1, so a sum of 0x10000 is still allowed.
    if (size + offset > 0x10000) throw Error("Indices have 16 bits only");
    std::vector<uint16_t> data(size);
    std::iota(data.begin(), data.end(), offset);
    return data;
}

void IndexStream::tellChange() {
    if (_data.size() % 3) throw Error("Invalid size");
    if (!_locked) changed.execute(*this);
}

uint16_t IndexStream::get(uint32_t index) const {
    needRead();
    return _data.at(index);
}

void IndexStream::set(uint32_t index, uint16_t value) {
    needWrite();
    _data.at(index) = value;
    tellChange();
}

std::vector<uint16_t>& IndexStream::lock() {
    needRead();
    _locked = true;
    return _data;
}

void IndexStream::unlock(bool hasChanged) {
    _locked = false;
    if (hasChanged) tellChange();
}

Ref<IndexStream> IndexStream::clone(uint32_t usage) const {
    return fromVector(usage ? usage : _usage, _data);
}

void IndexStream::concat(const IndexStream& other, uint32_t firstIndex, uint32_t count,
                         uint32_t indexOffset) {
    pushVector(other.read(), firstIndex, count, indexOffset);
}

void IndexStream::pushVector(std::span<const uint16_t> indices, uint32_t firstIndex, uint32_t count,
                             uint32_t offset) {
    needWrite();
    // Subtracts rather than adds, because firstIndex + count could wrap around. Of 12 indices from
    // 6 on, a count of 0 takes the last 6, and a count of 9 throws.
    if (firstIndex > indices.size() || count > indices.size() - firstIndex)
        throw Error("Index out of bounds.");
    const auto part = indices.subspan(firstIndex, count ? count : indices.size() - firstIndex);
    // Checked before anything is appended, so a failure leaves the stream unchanged.
    if (!part.empty() && *std::max_element(part.begin(), part.end()) + offset > 0xFFFF)
        throw Error("Indices have 16 bits only");
    for (const uint16_t index : part) _data.push_back(index + offset);
    tellChange();
}
