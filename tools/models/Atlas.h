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

    vec2 half;  // half its width and height

private:
    vec3 _right, _up;
    vec2 _middle;
};

// A texture for all faces of some solids, painted and lit face by face. Faces that others hide from all sides
// are omitted from the model.
class Atlas {
public:
    // A place on a face that is about to be painted.
    struct Spot {
        vec3 at, normal;
        const Paint& paint;
        Face::Rim rim;
        bool edge;      // on a narrow face, such as the one between two others that meet
        vec3 light;     // that reaches it
        vec3 whole;     // that would reach it if nothing were in the way
        vec3 along{0};  // direction of the texture's rows
        vec3 aside{0};  // on an edge: offset from its middle, with a length of 1 at the rim
        vec2 on{0};     // offset to the right and up from the face's centre, in metres
        vec2 half{0};   // half the width and height of the face
    };

    // Each of the `solids` becomes a mesh. What is hidden is determined for each alone, since they may move
    // apart. The `others` only cast shadows on them. `like` is an atlas of the same size with the same charts
    // and maybe more: each chart then gets the same place as there.
    Atlas(const std::vector<const Solid*>& solids, int size, const std::vector<Ray>& light,
          const std::vector<const Solid*>& others = {}, const Atlas* like = nullptr);

    // Returns the same atlas in another light. It refers to the faces in this one, which must outlive it.
    Atlas inLight(const std::vector<Ray>& light) const;
    Texture paint(const std::function<vec4(const Spot&)>& color) const;
    ModelFile::Mesh mesh(int solid, const std::string& name,
                         const std::function<vec2(const Face&, int corner)>& st = {}) const;

private:
    struct Piece {
        vec2 place;  // of the chart's corner, in pixels
        bool turned;
    };
    struct Dot {
        int x, y;
        vec3 at, normal;
        vec3 light{0};
    };
    struct Side {  // a face that has dots
        const Face* face;
        vec3 normal;
        size_t from, to;  // their range in `_dots`
        vec3 whole{0};
    };
    void pack();
    bool pack(float scale);
    const Piece* piece(const Face& face) const;  // null if it has no place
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
