/*
 * Draws a tank's shadow on the ground from four boxes, two for the hull and two for the turret.
 * The constructor sizes the boxes from the tank's model; place() projects them along the sunlight,
 * hands the results to the shader as properties and lays a square of cells over the area the
 * shadow can reach. The geometry and the effect are shared by all shadows, while each has its own
 * mesh and material. The mesh stays invisible until place() is called.
 */
#include "battle/display/SunShadow.h"

#include <glm/geometric.hpp>

#include "engine/render/Geometry.h"
#include "engine/render/SunShadowShader.h"
#include "engine/scene/Group.h"
#include "engine/scene/Mesh.h"
#include "world/TankInfoManager.h"

using glm::dvec2;

namespace {

// Turns a direction by 90 degrees and keeps its length: (1, 0) becomes (0, 1).
dvec2 aside(dvec2 way) { return {-way.y, way.x}; }

Ref<Material> material() {
    constexpr uint32_t Darken = 327681;  // multiplies the background by the colour
    static const auto effect = make<Effect>(make<SunShadowShader>());
    return make<Material>(effect, PropertySet{{"blending", Darken},
                                              {"depthWriteEnabled", false},
                                              {"shadeColor", vec4(.44, .51, .79, 1)}});
}

// A square of size 1, divided into cells. The texture coordinates of each vertex are the centre of its cell.
// Adjacent cells calculate their common corners in the same way: a rounding difference would leave a gap.
const Ref<Geometry>& ground() {
    // Cells can't share vertices, since each vertex carries the centre of its own cell. With four
    // per cell, 16-bit indices allow at most 16384 cells.
    static const Ref<Geometry> cells = [] {
        constexpr vec2 Cell(1. / SunShadowShader::Columns, 1. / SunShadowShader::Rows);
        std::vector<float> corners;
        std::vector<uint16_t> indices;
        for (int i = 0; i < SunShadowShader::Columns * SunShadowShader::Rows; ++i) {
            const vec2 cell(i % SunShadowShader::Columns, i / SunShadowShader::Columns),
                middle = (cell + .5f) * Cell - .5f;
            for (const vec2 way : {vec2(0, 0), {1, 0}, {0, 1}, {1, 1}}) {
                const vec2 corner = (cell + way) * Cell - .5f;
                corners.insert(corners.end(), {corner.x, corner.y, 0, middle.x, middle.y});
            }
            // Two triangles with the same winding, which share the diagonal from corner 1 to
            // corner 2.
            for (const int corner : {0, 2, 1, 1, 2, 3}) indices.push_back(uint16_t(4 * i + corner));
        }
        const auto stream = VertexStream::fromVector(StreamUsage::STATIC,
                                                     {&VertexComponent::XYZ, &VertexComponent::UV}, corners);
        return make<Geometry>(std::vector{make<VertexStreamList>(std::vector{stream})},
                              IndexStream::fromVector(StreamUsage::STATIC, std::move(indices)));
    }();
    return cells;
}

}  // namespace

// The order matters: place() moves the first two boxes with the hull and the last two with the
// turret. Lengths run along the part's direction from its position, so a body length of 5 gives a
// lowest box from -2.4 to 2.4. The last box is the thin gun, which ends at the muzzle.
SunShadow::SunShadow(const TankModelInfo& tank)
    : _boxes{{-.48 * tank.bodyLength, .48 * tank.bodyLength, .48 * tank.bodyWidth, 0, 1.1},
             {-.46 * tank.bodyLength, .24 * tank.bodyLength, .46 * tank.bodyWidth, 1.1, 1.6},
             {-2.3, 1.4, 1.2, 1.6, tank.gunMuzzlePoisiton.y + .5},
             {1, tank.gunMuzzlePoisiton.z, .09, tank.gunMuzzlePoisiton.y - .1,
              tank.gunMuzzlePoisiton.y + .1}},
      _mesh(make<Mesh>(ground(), material(), "sunShadow")) {
    _mesh->setVisible(false);
}

SunShadow::~SunShadow() { _mesh->setParent(nullptr); }

void SunShadow::addTo(Group& scene) { scene.addChild(_mesh); }
void SunShadow::hide() { _mesh->setVisible(false); }

// `fall` is how far the shadow shifts on the ground for each unit of height. It must not be zero,
// as it is normalized, and the `ahead` directions must have length 1.
void SunShadow::place(Part hull, Part turret, dvec2 fall) {
    const dvec2 away = glm::normalize(fall), across = aside(away);
    mat4 sides, bands;
    double reach = 0, top = 0;
    for (int i = 0; i < 4; ++i) {
        const Box& box = _boxes[i];
        const Part& part = i < 2 ? hull : turret;
        const double middle = (box.front + box.back) / 2, length = box.front - middle,
                     high = (box.low + box.high) / 2, thick = box.high - high,
                     alongFall = glm::dot(part.ahead, fall), sideFall = glm::dot(aside(part.ahead), fall);
        // A box's shadow is its outline swept from `low` to `high` along the fall; this is the
        // rectangle around it in the part's own axes. For a box from -2.4 to 2.4, heights 0 to 1.1
        // and a fall of 0.8 straight ahead, the centre is 0.44 and the half length 2.84, so it
        // spans -2.4 to 3.28.
        sides[i] = vec4(middle + alongFall * high, length + std::abs(alongFall) * thick, sideFall * high,
                        box.half + std::abs(sideFall) * thick);
        const double soft = .06 + .06 * box.high;
        // The box's extent across the light, measured from the hull. Height doesn't change it, as
        // the fall has no part in this direction. It cuts off the corners that the rectangle has
        // too much when the light comes in diagonally. The soft edge widens with height, to 0.126
        // for a top of 1.1.
        bands[i] = vec4(glm::dot(part.at - hull.at + part.ahead * middle, across),
                        length * std::abs(glm::dot(part.ahead, across)) +
                            box.half * std::abs(glm::dot(aside(part.ahead), across)),
                        1 / soft, soft / 2);
        reach = std::max({reach, std::abs(box.front), std::abs(box.back)});
        top = std::max(top, box.high);
    }
    _mesh->properties.setProperties({{"lowerPart", vec4(hull.at, hull.ahead)},
                                     {"upperPart", vec4(turret.at, turret.ahead)},
                                     {"acrossSun", vec4(hull.at, across)},
                                     {"boxSides", sides},
                                     {"boxBands", bands}});
    // Places the square flat on the ground, in the direction of the light.
    const double length = glm::length(fall) * top, half = reach + .3;
    // The square reaches `half` behind the hull and `half + length` beyond it. With a fall of 0.8,
    // a top of 2.5 and a reach of 3.2, it is 7 wide and 9 long, with its centre 1 away from the
    // hull.
    const dvec2 middle = hull.at + away * (length / 2);
    const vec3 x = vec3(across.x, 0, across.y) * float(2 * half),
               y = vec3(away.x, 0, away.y) * float(2 * half + length);
    SceneNodeUtils::setLocalToWorld(
        _mesh.get(), mat4(vec4(x, 0), vec4(y, 0), vec4(0, 1, 0, 0), vec4(middle.x, .1, middle.y, 1)));
    _mesh->setVisible(true);
}
