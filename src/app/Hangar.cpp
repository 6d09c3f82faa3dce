/*
 * Builds a low-poly tank once and draws it from a fixed camera, turned by a given angle. `tank`
 * stacks blocks, `block` splits each into flat polygons, and `face` turns these into triangles
 * with a normal and a color per vertex. The constructor uploads the result, so `draw` only sets
 * matrices and state and issues one draw call. The layout of nine floats per vertex is shared by
 * `face`, the constructor, `draw` and the shader's inputs, and must change in all of them
 * together.
 */
#include "app/Hangar.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/type_ptr.hpp>

namespace {

// `vc[0]` to `vc[3]` are the columns of the world matrix and `vc[4]` to `vc[7]` those of the
// screen matrix, as `draw` sets them. The normal goes through the world matrix unchanged in length
// only while that matrix is a pure rotation.
constexpr const char* Vertex = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec3 paint;
uniform vec4 vc[8];  // to the world, to the screen
flat out vec3 facing;
out vec3 place, color;
void main() {
    mat4 world = mat4(vc[0], vc[1], vc[2], vc[3]);
    vec4 at = world * vec4(position, 1.);
    gl_Position = mat4(vc[4], vc[5], vc[6], vc[7]) * at;
    facing = mat3(world) * normal;
    place = at.xyz;
    color = paint;
})";

// A warm lamp above a pool of light, a cool rim from behind.
constexpr const char* Pixel = R"(
flat in vec3 facing;
in vec3 place, color;
out vec4 shown;
void main() {
    vec3 lamp = vec3(-2.5, 6., -3.) - place;
    float warm = max(dot(facing, normalize(lamp)), 0.) * 42. / dot(lamp, lamp);
    float cool = max(dot(facing, normalize(vec3(.5, .35, .8))), 0.);
    float pool = exp(-dot(place.xz, place.xz) * .045);
    vec3 light = vec3(1.05, .95, .8) * warm + vec3(.35, .5, .65) * cool + vec3(.16, .18, .2);
    shown = vec4(mix(vec3(.043, .055, .063), color * light, pool), 1.);
})";

// Flat faces, their edges cut.
struct LowPoly {
    std::vector<float> vertices;
    std::vector<uint16_t> indices;

    // Takes the corners of a convex polygon in order round its edge. They may run either way
    // round, since `middle`, a point inside the block, shows which side of the face is outside.
    void face(const std::vector<glm::vec3>& corners, glm::vec3 middle, glm::vec3 color) {
        glm::vec3 normal = normalize(cross(corners[1] - corners[0], corners[2] - corners[0]));
        const bool inwards = dot(normal, corners[0] - middle) < 0;
        if (inwards) normal = -normal;
        const auto first = static_cast<uint16_t>(vertices.size() / 9);
        for (const auto& corner : corners) {
            for (const auto& part : {corner, normal, color})
                vertices.insert(vertices.end(), &part.x, &part.x + 3);
        }
        // A fan from the first corner. Four corners starting at index 0 give (0, 2, 1) and (0, 3,
        // 2), or (0, 1, 2) and (0, 2, 3) if the computed normal pointed inwards.
        for (uint16_t i = 2; i < corners.size(); ++i) {
            const int order = inwards ? 1 : 0;  // x right, y up, z into the screen: fronts turn to the left
            indices.insert(indices.end(),
                           {first, uint16_t(first + i - order), uint16_t(first + i - 1 + order)});
        }
    }

    // `top` is how much smaller its upper side is.
    void block(glm::vec3 middle, glm::vec3 half, uint32_t rgb, float top = 1, float cut = 0.05f) {
        const glm::vec3 color(float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255);
        // The corner with these signs, moved in from the two sides that are not `axis`.
        const auto corner = [&](glm::vec3 sign, int axis) {
            glm::vec3 at = sign * (half - cut);
            // With half = (0.08, 0.08, 1.1) and cut = 0.035, the corner (1, 1, 1) lies at (0.08,
            // 0.045, 1.065) for axis 0: full size along the axis, cut on the other two. `cut` must
            // stay below each half size, or the corners cross over.
            at[axis] = sign[axis] * half[axis];
            if (sign.y > 0) at.x *= top, at.z *= top;
            return middle + at;
        };
        // Each axis adds two sides and four of the twelve cut edges, those between it and `u`.
        for (int axis = 0; axis < 3; ++axis) {
            const int u = (axis + 1) % 3, v = (axis + 2) % 3;
            const auto sign = [&](float a, float b, float c) {
                glm::vec3 s;
                s[axis] = a, s[u] = b, s[v] = c;
                return s;
            };
            for (const float a : {-1.f, 1.f}) {
                face({corner(sign(a, -1, -1), axis), corner(sign(a, 1, -1), axis),
                      corner(sign(a, 1, 1), axis), corner(sign(a, -1, 1), axis)},
                     middle, color);
                for (const float b : {-1.f, 1.f}) {
                    face({corner(sign(a, b, -1), axis), corner(sign(a, b, 1), axis), corner(sign(a, b, 1), u),
                          corner(sign(a, b, -1), u)},
                         middle, color * 1.25f);
                    // `tip` and `other` differ in the sign along `v`, so axis 0 alone reaches all
                    // eight corners; the other axes would add them again.
                    const glm::vec3 tip = sign(a, b, a * b);
                    if (axis == 0) face({corner(tip, 0), corner(tip, 1), corner(tip, 2)}, middle, color);
                    const glm::vec3 other = sign(a, b, -a * b);
                    if (axis == 0)
                        face({corner(other, 0), corner(other, 1), corner(other, 2)}, middle, color);
                }
            }
        }
    }
};

LowPoly tank() {
    LowPoly model;
    model.block({0, -0.1f, 0}, {9, 0.1f, 9}, 0x383A3C);
    for (const float side : {-1.f, 1.f}) {
        model.block({side * 0.85f, 0.38f, 0}, {0.24f, 0.36f, 1.7f}, 0x2B2D2A, 1, 0.14f);
        model.block({side * 0.86f, 0.8f, 0.05f}, {0.3f, 0.05f, 1.75f}, 0x5E6140, 1, 0.03f);
    }
    model.block({0, 0.62f, 0}, {0.75f, 0.34f, 1.6f}, 0x5E6140, 0.86f, 0.08f);
    model.block({0, 1.2f, 0.15f}, {0.66f, 0.27f, 0.8f}, 0x6B6E4A, 0.74f, 0.07f);
    model.block({0, 1.2f, -1.55f}, {0.08f, 0.08f, 1.1f}, 0x4A4D35, 1, 0.035f);
    model.block({0, 1.2f, -2.6f}, {0.13f, 0.11f, 0.17f}, 0xF07D1A, 1, 0.04f);
    model.block({0.25f, 1.5f, 0.3f}, {0.2f, 0.07f, 0.2f}, 0x5E6140, 0.9f, 0.03f);
    return model;
}

}  // namespace

Hangar::Hangar(GpuContext& gpu)
    : _vertices(gpu.createVertexBuffer(9)),
      _indices(gpu.createIndexBuffer()),
      _program(gpu.createProgram(Vertex, Pixel)) {
    const LowPoly model = tank();
    gpu.upload(*_vertices, model.vertices);
    gpu.upload(*_indices, model.indices);
}

void Hangar::draw(GpuContext& gpu, int width, int height, float turn) const {
    // A height of 0 would otherwise divide by zero.
    const float aspect = static_cast<float>(width) / static_cast<float>(std::max(height, 1));
    const glm::mat4 world = glm::rotate(glm::mat4(1), turn, glm::vec3(0, 1, 0));
    const glm::mat4 screen =
        glm::perspectiveLH_ZO(0.6f, aspect, 0.1f, 100.f) *
        glm::lookAtLH(glm::vec3(0, 2.9f, -7.6f), glm::vec3(0, 0.65f, 0), glm::vec3(0, 1, 0));
    // The same color that the pixel shader fades to away from the center (0x0B / 255 = 0.043), so
    // the floor's edge doesn't stand out.
    gpu.clear({.color = gpuColor(0x0B0E10FF)});
    gpu.setProgram(_program);
    for (int slot = 0; slot < 3; ++slot) gpu.setVertexBufferAt(slot, _vertices, 3 * slot, 3);
    gpu.setCulling(GpuFaces::Back);
    gpu.setDepthTest(true, GpuCompare::Less);
    gpu.setConstants(GpuContext::Vertex, 0, std::span(glm::value_ptr(world), 16));
    gpu.setConstants(GpuContext::Vertex, 4, std::span(glm::value_ptr(screen), 16));
    gpu.drawTriangles(_indices);
    gpu.present();
}
