#pragma once
#include <optional>

#include "engine/render/IndexStream.h"
#include "engine/render/Space.h"
#include "engine/render/VertexStream.h"

// The shape of a mesh: its vertices (one list of streams per animation frame, usually just one), its
// triangles and its bounding volumes.
class Geometry : public Tracked {
public:
    // Without an index stream, every three vertices form a triangle. Without `box`, the bounding box is
    // computed from the vertices.
    explicit Geometry(const std::vector<Ref<VertexStreamList>>& vertexStreams = {},
                      Ref<IndexStream> indexStream = {}, uint32_t firstIndex = 0, int numTriangles = -1,
                      const std::optional<BoundingBox>& box = {});

    std::string name;
    Signal<Geometry&> changed{"Geometry.changed"};

    uint32_t numVertexStreams() const { return _vertexStreams.size(); }
    const Ref<VertexStreamList>& getVertexStream(uint32_t index = 0) const {
        return _vertexStreams.at(index);
    }
    void setVertexStream(const Ref<VertexStreamList>& stream, uint32_t index = 0);
    const VertexFormat& format() const;  // empty without vertices
    const Ref<IndexStream>& indexStream() const { return _indexStream; }
    void setIndexStream(Ref<IndexStream> stream);
    uint32_t firstIndex() const { return _firstIndex; }
    int numTriangles() const { return _numTriangles; }  // how many are drawn; -1 for all
    void setNumTriangles(int triangles) { _numTriangles = triangles; }
    const BoundingBox& boundingBox() const { return _boundingBox; }
    const BoundingSphere& boundingSphere() const { return _boundingSphere; }

    // computeNormals() and computeTangentSpace() add the components that the vertices lack. The index stream
    // must be readable. `triangles` contains the numbers of the triangles to consider; if empty, all.
    Geometry& computeNormals(int streamUsage = -1, std::span<const uint32_t> triangles = {});
    Geometry& computeTangentSpace(bool withNormals = true, int streamUsage = -1,
                                  std::span<const uint32_t> triangles = {});
    Geometry& applyTransform(const mat4& transform, bool updatePositions = true, bool updateNormals = true,
                             bool updateTangents = true);
    Geometry& flipNormals();
    Geometry& invertWinding();
    Geometry& merge(const Geometry& other, uint32_t vertexStreamUsage = StreamUsage::READ_WRITE,
                    uint32_t indexStreamUsage = StreamUsage::READ_WRITE);

    // Appends another mesh's geometry, so that both are drawn at once. The batching id tells the shader which
    // mesh a vertex came from; -1 for none.
    void mergeForBatching(const Geometry& other, int batchingId = -1);
    static const VertexFormat BATCHING_FORMAT;

    Geometry& disposeLocalData(bool waitForUpload = true);
    void lostContextHandler();

private:
    void onVerticesChanged(VertexStreamList&) { changed.execute(*this); }
    void onIndicesChanged(IndexStream&) { changed.execute(*this); }
    void onBoundsChanged(VertexStreamList&) { updateBoundingVolumes(); }
    void updateBoundingVolumes();
    void setBox(const BoundingBox& box);
    void requireComponent(const VertexComponent& component, const char* message) const;
    void addMissingComponents(const VertexFormat& format, int streamUsage);
    struct Corner;
    using Direction = vec3 (*)(const Corner& a, const Corner& b, const Corner& c);
    void averageDirections(const VertexComponent& component, std::span<const uint32_t> triangles,
                           Direction direction);

    std::vector<Ref<VertexStreamList>> _vertexStreams;
    Ref<IndexStream> _indexStream;
    uint32_t _firstIndex;
    int _numTriangles;
    BoundingSphere _boundingSphere;
    BoundingBox _boundingBox;
    bool _bulkUpdate = false;  // set while applyTransform() delays the update of the bounding volumes
};
