/*
 * Draws each quad as two triangles, with an index buffer that draw() extends when it is too short.
 */
#include "engine/particle/ParticleGeometry.h"

const VertexFormat ParticleGeometry::PARTICLE_FORMAT{&VertexComponent::XYZ, &VertexComponent::RGBA,
                                                     &VertexComponent::UV};

ParticleGeometry::ParticleGeometry()
    : Geometry(
          {make<VertexStreamList>(std::vector{make<VertexStream>(StreamUsage::READ_WRITE, PARTICLE_FORMAT)})},
          make<IndexStream>(StreamUsage::READ_WRITE), 0, 0, BoundingBox{}) {}

void ParticleGeometry::draw(size_t quads) {
    setNumTriangles(int(2 * quads));
    if (6 * quads <= indexStream()->length()) return;
    std::vector<uint16_t>& indices = indexStream()->lock();
    // Growing to a power of two (5 quads get indices for 8) makes uploads rarer. The 16-bit
    // indices reach at most 16384 quads.
    for (size_t q = indices.size() / 6; q < std::bit_ceil(quads); ++q) {
        for (const int corner : {0, 2, 1, 1, 2, 3}) indices.push_back(uint16_t(4 * q + corner));
    }
    indexStream()->unlock();
}
