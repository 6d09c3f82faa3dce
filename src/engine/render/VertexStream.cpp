/*
 * Stores vertices as flat arrays of floats and joins several such streams, with equal vertex
 * counts, into a list with one common format. A list finds the stream that holds a component and
 * passes reads and writes on to it. An edit outside a lock signals `changed` at once, and the list
 * listens to its streams for this. Between lock and unlock that signal is held back, and unlock
 * sends it once if the caller reports a change. Where an edit also renews the bounds, this happens
 * after `changed`, so listeners of that signal still see the old ones.
 */
#include "engine/render/VertexStream.h"

#include <cstring>
#include <glm/geometric.hpp>
#include <limits>
#include <ranges>

VertexStream::VertexStream(uint32_t usage, VertexFormat format, Span data)
    : DataStream(usage), _format(std::move(format)) {
    // The parameter has been moved from, so the member is checked. The test for zero floats comes
    // first because the remainder would otherwise divide by zero.
    if (_format.numFloats() == 0 || data.size() % _format.numBytesPerVertex())
        throw Error("Incompatible format/length.");
    append(data);
    updateMinMax();
}

Ref<VertexStream> VertexStream::fromVector(uint32_t usage, const VertexFormat& format,
                                           std::span<const float> values) {
    return make<VertexStream>(usage, format,
                              Span(reinterpret_cast<const uint8_t*>(values.data()), values.size_bytes()));
}

// Copies one component at a time from whichever stream holds it into a single interleaved stream.
// For the format XYZ, UV, the second pass writes two floats at 3, 8, 13 and so on.
Ref<VertexStream> VertexStream::extractSubStream(const VertexStreamList& source, uint32_t usage,
                                                 const VertexFormat& format) {
    auto result = make<VertexStream>(usage, format);
    result->needRead();
    result->_data.resize(size_t(source.numVertices()) * format.numFloats());
    int to = 0;
    for (const VertexComponent* component : format.components()) {
        const VertexStream* stream = source.getStreamByComponent(*component);
        if (!stream) throw Error("Missing vertex component: " + component->toString());
        // The component can lie elsewhere in the source than in the result, and the strides can
        // differ too.
        const int from = stream->_format.getOffset(*component);
        for (uint32_t i = 0; i < source.numVertices(); ++i) {
            std::copy_n(&stream->_data[i * stream->_format.numFloats() + from], component->numProperties(),
                        &result->_data[i * format.numFloats() + to]);
        }
        to += component->numProperties();
    }
    result->updateMinMax();
    return result;
}

// Only the joint formats must agree, including the order of components; the lists may spread them
// over their streams differently, since each is first interleaved into one stream. An empty vector
// makes at() throw.
Ref<VertexStream> VertexStream::concat(const std::vector<Ref<VertexStreamList>>& streams, uint32_t usage) {
    const VertexFormat& format = streams.at(0)->format();
    for (const auto& stream : streams) {
        if (stream->format() != format) throw Error("All vertex streams must have the same format.");
    }
    auto result = extractSubStream(*streams[0], usage, format);
    for (const auto& stream : streams | std::views::drop(1)) {
        const auto next = extractSubStream(*stream, usage, format);
        result->_data.insert(result->_data.end(), next->_data.begin(), next->_data.end());
    }
    result->updateMinMax();
    return result;
}

// Hands out the array itself, which the caller may also resize. Locks don't nest, and each needs
// its unlock before `changed` is signalled again.
std::vector<float>& VertexStream::lock() {
    if (_locked) throw Error("The stream is already locked.");
    if (_localDispose) throw Error("Cannot lock stream data which is already disposed.");
    _locked = true;
    return _data;
}

void VertexStream::unlock(bool hasChanged, bool bupdateMinMax) {
    if (!_locked) throw Error("Cannot unlock a stream that is not locked.");
    // The lock is released before the length check, so a caller who left an incomplete vertex gets
    // an Error but not a stream that stays locked.
    _locked = false;
    if (_data.size() % _format.numFloats()) throw Error("Incompatible format/length.");
    if (!hasChanged) return;
    needWrite();
    changed.execute(*this);
    if (bupdateMinMax) updateMinMax();
}

float VertexStream::get(uint32_t index) const {
    needRead();
    return _data.at(index);
}

// Outside a lock, every call signals the change and scans the whole stream for new bounds. For
// many writes, lock first and let unlock do both once.
void VertexStream::set(uint32_t index, float value) {
    needWrite();
    _data.at(index) = value;
    if (_locked) return;
    changed.execute(*this);
    updateMinMax();
}

// Turns a vertex and component into an index of _data. With XYZ, UV, vertex 2 and offset 1 in UV
// give 2 * 5 + 3 + 1 = 14. Without a component, the offset counts from the start of the vertex,
// and start is 0, so the error below never uses a null pointer.
uint32_t VertexStream::place(uint32_t vertex, const VertexComponent* component, int offset) const {
    const int start = component ? _format.getOffset(*component) : 0;
    if (start < 0) throw Error("Missing vertex component: " + component->toString());
    return vertex * _format.numFloats() + start + offset;
}

float VertexStream::getVertexProperty(uint32_t vertex, const VertexComponent* component, int offset) const {
    return get(place(vertex, component, offset));
}

void VertexStream::setVertexProperty(uint32_t vertex, float value, const VertexComponent* component,
                                     int offset) {
    set(place(vertex, component, offset), value);
}

// Adds raw bytes as floats without any signal or check; callers make sure that the size fits.
// Copying bytes puts no demand on the alignment of the source.
void VertexStream::append(Span bytes) {
    const size_t before = _data.size();
    _data.resize(before + bytes.size() / 4);
    if (!bytes.empty()) std::memcpy(&_data[before], bytes.data(), bytes.size());
}

void VertexStream::tellChange() {
    if (!_locked) changed.execute(*this);
}

// Takes the bytes as they are, so both streams must have the same layout; VertexStreamList::merge
// compares the formats before it calls this.
void VertexStream::merge(const VertexStream& other) {
    pushBytes({reinterpret_cast<const uint8_t*>(other._data.data()), other._data.size() * 4});
}

void VertexStream::pushBytes(Span bytes, uint32_t offset, uint32_t length) {
    needWrite();
    const size_t vertex = _format.numBytesPerVertex();
    if (length == 0) length = bytes.size();
    // Once the offset is known to be within the span, the subtraction can't wrap, whereas the
    // 32-bit sum of offset and length could.
    if (bytes.size() % vertex || length % vertex || offset > bytes.size() || length > bytes.size() - offset)
        throw Error("Invalid data length.");
    append(bytes.subspan(offset, length));
    tellChange();
}

void VertexStream::pushFloats(std::span<const float> values) {
    _data.insert(_data.end(), values.begin(), values.end());
    if (_locked) return;
    changed.execute(*this);
    boundsChanged.execute(*this);
}

void VertexStream::deleteVertex(uint32_t index) {
    needWrite();
    needRead();
    if (index >= numVertices()) throw Error("Index out of bounds.");
    // Later vertices move down by one, so delete several from the highest index to the lowest.
    const auto first = _data.begin() + index * _format.numFloats();
    _data.erase(first, first + _format.numFloats());
    if (_locked) return;
    changed.execute(*this);
    updateMinMax();
}

void VertexStream::duplicateVertex(uint32_t index) {
    if (index >= numVertices()) throw Error("Index out of bounds.");
    const size_t floats = _format.numFloats(), before = _data.size();
    // The array grows before any address is taken, as growing may move it. The copy becomes the
    // last vertex, so other indices stay valid, and the bounds can't change.
    _data.resize(before + floats);
    std::copy_n(&_data[index * floats], floats, &_data[before]);
    tellChange();
}

// Treats the component as a point (w = 1), so a translation in the matrix applies to whatever is
// passed, directions included.
void VertexStream::applyTransform(const VertexComponent& component, const glm::mat4& matrix, bool normalize) {
    if (component.numProperties() != 3)
        throw Error("Vertex component '" + component.toString() + "' does not have a size of 3.");
    needRead();
    needWrite();
    // The first index is the component's place in vertex 0, and each step skips a whole vertex: 3,
    // 9, 15 for NORMAL in XYZ, NORMAL.
    const uint32_t first = place(0, &component, 0);
    for (size_t i = first; i < _data.size(); i += _format.numFloats()) {
        glm::vec3 v = matrix * glm::vec4(_data[i], _data[i + 1], _data[i + 2], 1);
        // A zero vector has no direction, and normalizing it would give NaN.
        if (normalize && v != glm::vec3(0)) v = glm::normalize(v);
        std::copy_n(&v.x, 3, &_data[i]);
    }
    tellChange();
    updateMinMax();
}

// Starts from reversed extremes so that the first vertex replaces them. An empty stream keeps
// them, with minimum above maximum, and sends no signal.
void VertexStream::updateMinMax() {
    const size_t floats = _format.numFloats();
    _minimum.assign(floats, std::numeric_limits<double>::max());
    _maximum.assign(floats, std::numeric_limits<double>::lowest());
    for (size_t i = 0; i < _data.size(); i += floats) {
        for (size_t slot = 0; slot < floats; ++slot) {
            _minimum[slot] = std::min<double>(_minimum[slot], _data[i + slot]);
            _maximum[slot] = std::max<double>(_maximum[slot], _data[i + slot]);
        }
    }
    if (!_data.empty()) boundsChanged.execute(*this);
}

VertexStreamList::VertexStreamList(const std::vector<Ref<VertexStream>>& streams) {
    for (const auto& stream : streams) pushVertexStream(stream);
}

void VertexStreamList::pushVertexStream(const Ref<VertexStream>& stream, bool force) {
    // The first stream with vertices sets the count for all later ones.
    if (numVertices() && stream->numVertices() != numVertices())
        throw Error("All streams must have the same total number of vertices.");
    // Without `force`, a component that the list already has throws here, before the stream is
    // stored or listened to.
    _format.unionWith(stream->format(), force);
    _usage |= stream->usage();
    _streams.push_back(stream);
    stream->changed.add(this, &VertexStreamList::tellChange);
    stream->boundsChanged.add(this, &VertexStreamList::onBoundsChanged);
}

VertexStream* VertexStreamList::getVertexStream(uint32_t index) const {
    return index < _streams.size() ? _streams[index].get() : nullptr;
}

// Searches from the last stream back, so a component that was added again with `force` is taken
// from the newest stream.
VertexStream* VertexStreamList::getStreamByComponent(const VertexComponent& component) const {
    for (const auto& stream : _streams | std::views::reverse) {
        if (stream->format().hasComponent(component)) return stream.get();
    }
    return nullptr;
}

VertexStream& VertexStreamList::holder(const VertexComponent& component) const {
    if (VertexStream* stream = getStreamByComponent(component)) return *stream;
    throw Error("This stream does not provide the '" + component.toString() + "' vertex component.");
}

float VertexStreamList::getVertexProperty(uint32_t vertex, const VertexComponent& component,
                                          int offset) const {
    return holder(component).getVertexProperty(vertex, &component, offset);
}

void VertexStreamList::setVertexProperty(uint32_t vertex, float value, const VertexComponent& component,
                                         int offset) {
    holder(component).setVertexProperty(vertex, value, &component, offset);
}

void VertexStreamList::merge(const VertexStreamList& other) {
    // Taken before the loops, because pushVertexStream below raises the number of streams.
    const uint32_t present = numStreams();
    // All formats are compared before anything is appended, so a mismatch leaves this list as it
    // was.
    for (uint32_t i = 0; i < other.numStreams(); ++i) {
        if (present && (i >= present || _streams[i]->format() != other._streams[i]->format()))
            throw Error("All vertex streams must have the same format.");
    }
    for (uint32_t i = 0; i < other.numStreams(); ++i) {
        const VertexStream& source = *other._streams[i];
        if (present) {
            _streams[i]->merge(source);
        } else {
            // An empty list gets its own copies, so later edits don't reach the other list. Each
            // copy is filled before it is pushed, since pushing compares vertex counts.
            const auto copy = make<VertexStream>(StreamUsage::READ_WRITE, source.format());
            copy->merge(source);
            pushVertexStream(copy);
        }
    }
}

// The vertex must go from every stream, or their counts would no longer agree.
void VertexStreamList::deleteVertex(uint32_t index) {
    for (const auto& stream : _streams) stream->deleteVertex(index);
}

void VertexStreamList::duplicateVertex(uint32_t index) {
    for (const auto& stream : _streams) stream->duplicateVertex(index);
}

void VertexStreamList::disposeLocalData(bool waitForUpload) {
    for (const auto& stream : _streams | std::views::reverse) stream->disposeLocalData(waitForUpload);
}

void VertexStreamList::lostContextHandler() {
    for (const auto& stream : _streams | std::views::reverse) stream->lostContextHandler();
}
