#pragma once
#include <glm/mat4x4.hpp>
#include <span>

#include "engine/render/DataStream.h"
#include "engine/render/VertexFormat.h"
#include "runtime/base/Bytes.h"

class VertexBuffer3DResource;
class VertexStreamList;

// The vertices of a mesh as interleaved 32-bit floats. It keeps the minimum and maximum of every float of a
// vertex for the bounding volumes; appending vertices doesn't update them.
class VertexStream : public DataStream<float, VertexBuffer3DResource> {
public:
    explicit VertexStream(uint32_t usage = StreamUsage::STATIC,
                          VertexFormat format = {&VertexComponent::XYZ, &VertexComponent::UV},
                          Span data = {});
    static Ref<VertexStream> fromVector(uint32_t usage, const VertexFormat& format,
                                        std::span<const float> values);
    // Merges the streams of a list into one with the given format; `usage` must include READ.
    static Ref<VertexStream> extractSubStream(const VertexStreamList& source, uint32_t usage,
                                              const VertexFormat& format);
    static Ref<VertexStream> concat(const std::vector<Ref<VertexStreamList>>& streams, uint32_t usage = 0);

    Signal<VertexStream&> changed{"VertexStream.changed"}, boundsChanged{"VertexStream.boundsChanged"};

    const VertexFormat& format() const { return _format; }
    uint32_t numVertices() const { return _data.size() / _format.numFloats(); }
    uint32_t length() const { return _data.size(); }  // in floats
    double getMinimum(int slot) const { return _minimum.at(slot); }
    double getMaximum(int slot) const { return _maximum.at(slot); }

    // For many edits at once: unlock() notifies listeners only once.
    std::vector<float>& lock();
    void unlock(bool hasChanged = true, bool bupdateMinMax = true);

    float get(uint32_t index) const;
    void set(uint32_t index, float value);
    float getVertexProperty(uint32_t vertex, const VertexComponent* component = nullptr,
                            int offset = 0) const;
    void setVertexProperty(uint32_t vertex, float value, const VertexComponent* component = nullptr,
                           int offset = 0);

    void merge(const VertexStream& other);
    void pushBytes(Span bytes, uint32_t offset = 0, uint32_t length = 0);
    void pushFloats(std::span<const float> values);
    void deleteVertex(uint32_t index);
    void duplicateVertex(uint32_t index);
    void applyTransform(const VertexComponent& component, const glm::mat4& matrix, bool normalize = false);
    void lostContextHandler() { renewResource("VertexStream is null"); }

private:
    uint32_t place(uint32_t vertex, const VertexComponent* component, int offset) const;
    void append(Span bytes);
    void tellChange();
    void updateMinMax();

    const VertexFormat _format;
    std::vector<double> _minimum, _maximum;
};

// Several streams with the same number of vertices, used like a single one. For example, one contains the
// model's own data, another the computed normals.
class VertexStreamList : public Tracked {
public:
    explicit VertexStreamList(const std::vector<Ref<VertexStream>>& streams = {});

    Signal<VertexStreamList&> changed{"VertexStreamList.changed"};
    Signal<VertexStreamList&> boundsChanged{"VertexStreamList.boundsChanged"};

    // A component that the list already has throws an Error, or is taken from the newer stream with `force`.
    void pushVertexStream(const Ref<VertexStream>& stream, bool force = false);
    uint32_t numStreams() const { return _streams.size(); }
    uint32_t usage() const { return _usage; }
    const VertexFormat& format() const { return _format; }
    uint32_t numVertices() const { return _streams.empty() ? 0 : _streams[0]->numVertices(); }
    const Ref<VertexStream>& getSubStreamById(uint32_t index) const { return _streams.at(index); }
    VertexStream* getVertexStream(uint32_t index = 0) const;                     // null beyond the last
    VertexStream* getStreamByComponent(const VertexComponent& component) const;  // null if no stream has it

    float getVertexProperty(uint32_t vertex, const VertexComponent& component, int offset = 0) const;
    void setVertexProperty(uint32_t vertex, float value, const VertexComponent& component, int offset = 0);
    // Appends the vertices of another list. If this list is empty, creates its streams.
    void merge(const VertexStreamList& other);
    void deleteVertex(uint32_t index);
    void duplicateVertex(uint32_t index);
    void disposeLocalData(bool waitForUpload = true);
    void lostContextHandler();

private:
    VertexStream& holder(const VertexComponent& component) const;
    void tellChange(VertexStream&) { changed.execute(*this); }
    void onBoundsChanged(VertexStream&) { boundsChanged.execute(*this); }

    std::vector<Ref<VertexStream>> _streams;
    uint32_t _usage = 0;
    VertexFormat _format;
};
