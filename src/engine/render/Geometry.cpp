/*
 * Holds the vertex lists and the index stream of a mesh, and derives bounding volumes, normals and
 * tangents from them. Signals from the streams come back here: changed bounds recompute the
 * volumes, and other changes are passed on to the geometry's own listeners. Normals and tangents
 * take the same path, which first adds missing components as zeros and then averages one direction
 * per triangle at each vertex. Merging appends vertices and shifts the appended indices by the
 * number of vertices that were there before.
 */
#include "engine/render/Geometry.h"

#include <glm/gtc/type_ptr.hpp>
#include <limits>

namespace {

// Reads one component, such as the normal, of every vertex.
struct Column {
    // Null if the vertices lack the component; test it before using operator[].
    const float* first;
    int stride;

    Column(const VertexStreamList& list, const VertexComponent& component) {
        const VertexStream* stream = list.getStreamByComponent(component);
        stride = stream ? stream->format().numFloats() : 0;
        first = stream ? stream->data().data() + stream->format().getOffset(component) : nullptr;
    }
    // The stride counts floats: with 8 floats per vertex and the component at offset 3, vertex 2
    // starts at float 19.
    const float* operator[](uint32_t vertex) const { return first + vertex * stride; }
};

}  // namespace

// One vertex of a triangle, as a Direction function gets it. The uv stays zero if the vertices
// have none.
struct Geometry::Corner {
    vec3 position;
    vec2 uv{0};
};

const VertexFormat Geometry::BATCHING_FORMAT{&VertexComponent::BATCHING_ID};

Geometry::Geometry(const std::vector<Ref<VertexStreamList>>& vertexStreams, Ref<IndexStream> indexStream,
                   uint32_t firstIndex, int numTriangles, const std::optional<BoundingBox>& box)
    : _firstIndex(firstIndex), _numTriangles(numTriangles) {
    for (const auto& stream : vertexStreams) {
        // format() reports only the first list's format, so the others must not differ.
        if (stream->format() != vertexStreams[0]->format())
            throw Error("All vertex streams must have the same vertex format.");
        setVertexStream(stream, numVertexStreams());
    }
    if (!indexStream && !_vertexStreams.empty())
        indexStream = make<IndexStream>(StreamUsage::READ_WRITE, _vertexStreams[0]->numVertices());
    setIndexStream(std::move(indexStream));
    if (box) {
        setBox(*box);
    } else {
        updateBoundingVolumes();
    }
}

const VertexFormat& Geometry::format() const {
    // Static, because the caller gets a reference that has to outlive this call.
    static const VertexFormat none;
    return _vertexStreams.empty() ? none : _vertexStreams[0]->format();
}

void Geometry::setVertexStream(const Ref<VertexStreamList>& stream, uint32_t index) {
    // An index equal to the number of lists appends one; with a larger index, at() throws.
    if (index == _vertexStreams.size()) _vertexStreams.emplace_back();
    auto& place = _vertexStreams.at(index);
    // Disconnects the old list, which may live on elsewhere and would otherwise keep calling this
    // geometry.
    if (place) {
        place->changed.remove(this, &Geometry::onVerticesChanged);
        place->boundsChanged.remove(this, &Geometry::onBoundsChanged);
    }
    place = stream;
    stream->changed.add(this, &Geometry::onVerticesChanged);
    stream->boundsChanged.add(this, &Geometry::onBoundsChanged);
    // The bounding volumes aren't recomputed here, so callers that replace positions do that
    // afterwards, as merge() does.
    changed.execute(*this);
}

// Null is allowed and leaves the geometry without indices; DrawCall::apply() then draws nothing.
void Geometry::setIndexStream(Ref<IndexStream> stream) {
    if (_indexStream) _indexStream->changed.remove(this, &Geometry::onIndicesChanged);
    _indexStream = std::move(stream);
    if (_indexStream) _indexStream->changed.add(this, &Geometry::onIndicesChanged);
    changed.execute(*this);
}

void Geometry::updateBoundingVolumes() {
    if (_bulkUpdate) return;
    // Starts inside out, so that the first list's limits replace these values. Without any list
    // the box stays this way.
    BoundingBox box{vec3(std::numeric_limits<float>::max()), vec3(std::numeric_limits<float>::lowest())};
    // The box spans the lists of all animation frames, so it stays valid when the mesh changes its
    // frame.
    for (const auto& list : _vertexStreams) {
        const VertexStream* stream = list->getStreamByComponent(VertexComponent::XYZ);
        // Without positions the previous volumes stay as they are.
        if (!stream) return;
        const int x = stream->format().getOffset(VertexComponent::XYZ);
        for (int i = 0; i < 3; ++i) {
            box.minimum[i] = std::min<double>(box.minimum[i], stream->getMinimum(x + i));
            box.maximum[i] = std::max<double>(box.maximum[i], stream->getMaximum(x + i));
        }
    }
    setBox(box);
}

void Geometry::setBox(const BoundingBox& box) {
    _boundingBox = box;
    // Halves before adding, so that the sum of two large coordinates can't overflow. The sphere
    // reaches the box's corners: from -2 to 4 on each axis, the centre is 1 and the radius is the
    // distance to (4, 4, 4).
    const vec3 center = box.minimum / 2.f + box.maximum / 2.f;
    _boundingSphere = {center, glm::distance(center, box.maximum)};
}

void Geometry::requireComponent(const VertexComponent& component, const char* message) const {
    if (!format().hasComponent(component)) throw Error(message);
}

// Adds the components of a format that the vertices lack, filled with zeros.
void Geometry::addMissingComponents(const VertexFormat& wanted, int streamUsage) {
    for (const auto& list : _vertexStreams) {
        VertexFormat missing;
        for (const VertexComponent* component : wanted.components()) {
            if (!list->format().hasComponent(*component)) missing.addComponent(*component);
        }
        if (missing.components().empty()) continue;
        // A negative usage means that of the position stream, so callers check for XYZ first.
        const uint32_t usage =
            streamUsage < 0 ? list->getStreamByComponent(VertexComponent::XYZ)->usage() : streamUsage;
        const std::vector<float> zeros(size_t(list->numVertices()) * missing.numFloats());
        // WRITE is added because averageDirections() fills in the zeros afterwards.
        list->pushVertexStream(VertexStream::fromVector(usage | StreamUsage::WRITE, missing, zeros));
    }
}

// Calls `direction` for each triangle. Sets the component of each vertex to the normalized sum of the results
// for the triangles that contain the vertex.
void Geometry::averageDirections(const VertexComponent& component, std::span<const uint32_t> triangles,
                                 Direction direction) {
    const auto& indices = _indexStream->read();
    // The list holds triangle numbers, not indices: triangle 4 uses the indices 12 to 14.
    const uint32_t count = triangles.empty() ? indices.size() / 3 : triangles.size();
    for (const auto& list : _vertexStreams) {
        // Checks the whole index stream once per list, even if only some triangles are wanted,
        // because the arrays below are accessed without bounds checks.
        if (!indices.empty() && *std::max_element(indices.begin(), indices.end()) >= list->numVertices())
            throw Error("Index out of bounds.");
        const Column positions(*list, VertexComponent::XYZ), uvs(*list, VertexComponent::UV);
        const auto corner = [&](uint32_t vertex) {
            return Corner{glm::make_vec3(positions[vertex]),
                          uvs.first ? glm::make_vec2(uvs[vertex]) : vec2(0)};
        };
        std::vector<vec3> sums(list->numVertices(), vec3(0));
        // Vertices outside the chosen triangles keep the direction they had.
        std::vector<bool> visited(list->numVertices());
        for (uint32_t i = 0; i < count; ++i) {
            const uint32_t first = 3 * (triangles.empty() ? i : triangles[i]);
            const uint16_t a = indices.at(first), b = indices.at(first + 1), c = indices.at(first + 2);
            const vec3 way = direction(corner(a), corner(b), corner(c));
            for (const uint16_t vertex : {a, b, c}) {
                sums[vertex] += way;
                visited[vertex] = true;
            }
        }
        VertexStream& target = *list->getStreamByComponent(component);
        const int offset = target.format().getOffset(component), stride = target.format().numFloats();
        auto& data = target.lock();
        for (uint32_t i = 0; i < sums.size(); ++i) {
            if (!visited[i]) continue;
            // Opposite directions can cancel out, and normalizing a zero vector would give NaN, so
            // zero is stored instead.
            const vec3 way = sums[i] == vec3(0) ? sums[i] : glm::normalize(sums[i]);
            std::copy_n(&way.x, 3, &data[i * stride + offset]);
        }
        target.unlock();
    }
}

Geometry& Geometry::computeNormals(int streamUsage, std::span<const uint32_t> triangles) {
    requireComponent(VertexComponent::XYZ, "Unable to compute normals without VertexComponent.XYZ");
    addMissingComponents({&VertexComponent::NORMAL}, streamUsage);
    averageDirections(VertexComponent::NORMAL, triangles,
                      [](const Corner& a, const Corner& b, const Corner& c) {
                          // The length is twice the triangle's area, so large triangles count for
                          // more. The corners (0, 0, 0), (1, 0, 0) and (0, 1, 0) give (0, 0, -1):
                          // the normal points to the side from which the triangle appears
                          // clockwise.
                          return glm::cross(a.position - c.position, a.position - b.position);
                      });
    return *this;
}

Geometry& Geometry::computeTangentSpace(bool withNormals, int streamUsage,
                                        std::span<const uint32_t> triangles) {
    requireComponent(VertexComponent::XYZ, "Unable to compute normals without VertexComponent.XYZ");
    requireComponent(VertexComponent::UV, "Unable to compute tangents without VertexComponent.UV");
    if (withNormals) {
        // Added in one call, so that a list lacking both gets a single new stream.
        addMissingComponents({&VertexComponent::NORMAL, &VertexComponent::TANGENT}, streamUsage);
    } else {
        addMissingComponents({&VertexComponent::TANGENT}, streamUsage);
    }
    averageDirections(VertexComponent::TANGENT, triangles,
                      [](const Corner& a, const Corner& b, const Corner& c) {
                          // Solves for the direction in which u grows. With c at the origin and uv
                          // (0, 0), a at (1, 0, 0) with uv (1, 0) and b at (0, 1, 0) with uv (0,
                          // 1), the area is 1 and the result is (1, 0, 0). An area of zero is
                          // replaced by 1 to avoid dividing by it.
                          const vec2 ac = a.uv - c.uv, bc = b.uv - c.uv;
                          const float area = ac.x * bc.y - bc.x * ac.y;
                          return (bc.y * (a.position - c.position) - ac.y * (b.position - c.position)) /
                                 (area == 0 ? 1 : area);
                      });
    return withNormals ? computeNormals(streamUsage, triangles) : *this;
}

Geometry& Geometry::applyTransform(const mat4& transform, bool updatePositions, bool updateNormals,
                                   bool updateTangents) {
    // Directions must not be shifted, so this copy loses the translation.
    mat4 turn = transform;
    turn[3] = vec4(0, 0, 0, 1);
    const auto apply = [](VertexStreamList& list, const VertexComponent& component, const mat4& matrix) {
        if (VertexStream* stream = list.getStreamByComponent(component))
            stream->applyTransform(component, matrix, &component != &VertexComponent::XYZ);
    };
    // Keeps onBoundsChanged() from recomputing the volumes while the lists are being changed. The
    // flag has to be cleared before the call below, which would otherwise return at once.
    _bulkUpdate = true;
    for (const auto& list : _vertexStreams) {
        if (updatePositions) apply(*list, VertexComponent::XYZ, transform);
        if (updateNormals) apply(*list, VertexComponent::NORMAL, turn);
        if (updateTangents) apply(*list, VertexComponent::TANGENT, turn);
    }
    _bulkUpdate = false;
    if (updatePositions) updateBoundingVolumes();
    return *this;
}

// Scaling by -1 reverses normals and tangents; the false leaves the positions alone.
Geometry& Geometry::flipNormals() { return applyTransform(glm::scale(mat4(1), vec3(-1)), false); }

Geometry& Geometry::invertWinding() {
    auto& indices = _indexStream->lock();
    // Exchanges the outer corners of each triangle: 0, 1, 2 becomes 2, 1, 0.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) std::swap(indices[i], indices[i + 2]);
    _indexStream->unlock();
    return *this;
}

Geometry& Geometry::merge(const Geometry& other, uint32_t vertexStreamUsage, uint32_t indexStreamUsage) {
    if (numVertexStreams() && other.numVertexStreams() && numVertexStreams() != other.numVertexStreams())
        throw Error("Both geometry must have the same number of vertex streams.");
    const uint32_t before = _vertexStreams.at(0)->numVertices();
    // Works on a copy, so that other users of the index stream aren't affected, and so that an
    // index above 16 bits throws before this geometry has changed.
    const auto indices = _indexStream->clone(indexStreamUsage);
    indices->concat(*other._indexStream, 0, 0, before);
    const auto vertices =
        VertexStream::concat({_vertexStreams[0], other._vertexStreams.at(0)}, vertexStreamUsage);
    _vertexStreams.resize(1);
    setVertexStream(make<VertexStreamList>(std::vector{vertices}));
    setIndexStream(indices);
    updateBoundingVolumes();
    return *this;
}

void Geometry::mergeForBatching(const Geometry& other, int batchingId) {
    const VertexStreamList& source = *other._vertexStreams.at(0);
    // Lets a batch grow from an empty geometry; the index stream is likewise created below when
    // first needed.
    if (_vertexStreams.empty()) setVertexStream(make<VertexStreamList>());
    VertexStreamList& list = *_vertexStreams[0];
    const uint32_t before = list.numVertices();
    // 65536 vertices still fit, since the last one has the number 0xFFFF.
    if (before + source.numVertices() > 0x10000) throw Error("Indices have 16 bits only");
    // If the indices aren't readable, this throws before anything has changed.
    if (other._indexStream) other._indexStream->read();
    list.merge(source);
    if (batchingId >= 0) {
        // One id for each appended vertex: a mesh with 4 vertices and id 7 adds 7 four times.
        const std::vector<float> ids(source.numVertices(), batchingId);
        if (VertexStream* stream = list.getStreamByComponent(VertexComponent::BATCHING_ID)) {
            stream->pushFloats(ids);
        } else {
            list.pushVertexStream(VertexStream::fromVector(StreamUsage::READ_WRITE, BATCHING_FORMAT, ids));
        }
    }
    if (!_indexStream) setIndexStream(make<IndexStream>(StreamUsage::READ_WRITE));
    // With 24 vertices before, the other mesh's index 0 becomes 24. A source without indices adds
    // only its vertices.
    if (other._indexStream) _indexStream->concat(*other._indexStream, 0, 0, before);
}

Geometry& Geometry::disposeLocalData(bool waitForUpload) {
    for (const auto& list : _vertexStreams) list->disposeLocalData(waitForUpload);
    // The index stream must exist here, as in lostContextHandler().
    _indexStream->disposeLocalData(waitForUpload);
    return *this;
}

void Geometry::lostContextHandler() {
    for (const auto& list : _vertexStreams) list->lostContextHandler();
    _indexStream->lostContextHandler();
}
