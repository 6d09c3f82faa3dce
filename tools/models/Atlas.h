#pragma once
#include <functional>

#include "ModelFile.h"
#include "Solid.h"
#include "Texture.h"

// Light from far away, with its direction.
struct Ray {
    vec3 from;
    vec3 color;
};
// Light from all directions, evenly distributed.
std::vector<Ray> skyLight(int rays, const std::function<vec3(vec3 from)>& color);
// The light of a sun whose shadows have a soft edge.
std::vector<Ray> sunLight(vec3 from, vec3 color, int rays, float radius = .035f);

// Coordinates on a face, as seen by a viewer who stands in front of it: to the right and up from its centre.
class FaceAxes {
public:
    FaceAxes(const Face& face, vec3 normal);
    vec2 on(vec3 at) const { return vec2(glm::dot(at, _right), glm::dot(at, _up)) - _middle; }

    vec2 half;  // half the face's width and height

private:
    vec3 _right, _up;
    vec2 _middle;
};

// A texture for all faces of some solids, painted and lit face by face. Faces that can't be seen from any
// side are omitted from the model.
class Atlas {
public:
    // A place on a face that is about to be painted.
    struct Spot {
        vec3 at, normal;
        const Paint& paint;
        Face::Rim rim;
        bool edge;      // whether the place is on a narrow face, such as a bevelled edge
        vec3 light;     // light that reaches the place
        vec3 whole;     // light that would reach it if nothing were in the way
        vec3 along{0};  // direction of the texture's rows
        vec3 aside{0};  // on an edge: offset from its middle line, with a length of 1 at its sides
        vec2 on{0};     // offset to the right and up from the face's centre, in metres
        vec2 half{0};   // half the width and height of the face
    };

    // Each of the `solids` becomes a mesh. Faces hidden inside their own solid are left out; faces hidden by
    // another solid are not, since the solids may move apart. The `others` only cast shadows. If `like` is
    // given, each chart gets the same place as in that atlas, which must have the same size and at least the
    // same charts.
    Atlas(const std::vector<const Solid*>& solids, int size, const std::vector<Ray>& light,
          const std::vector<const Solid*>& others = {}, const Atlas* like = nullptr);

    // Returns the same atlas in another light. The result refers to the faces of this atlas, so this atlas
    // must live longer.
    Atlas inLight(const std::vector<Ray>& light) const;
    Texture paint(const std::function<vec4(const Spot&)>& color) const;
    ModelFile::Mesh mesh(int solid, const std::string& name,
                         const std::function<vec2(const Face&, int corner)>& st = {}) const;

private:
    struct Piece {
        vec2 place;  // position of the chart's corner, in pixels
        bool turned;
    };
    struct Dot {
        int x, y;
        vec3 at, normal;
        vec3 light{0};
    };
    struct Side {  // a face that has pixels (dots) on the texture
        const Face* face;
        vec3 normal;
        size_t from, to;  // range of the face's dots in `_dots`
        vec3 whole{0};
    };
    void pack();
    bool pack(float scale);
    const Piece* piece(const Face& face) const;  // null if the face has no place in the texture
    vec2 pixel(const Face& face, int corner) const;
    std::vector<const Face*> faces() const;
    void shine(const std::vector<Ray>& light, const std::vector<const Face*>& faces);

    std::vector<std::vector<Face>> _solids;
    int _size;
    float _scale = 0;  // pixels per metre
    std::vector<std::pair<const Chart*, Piece>> _pieces;
    std::vector<Dot> _dots;
    std::vector<Side> _sides;
};
