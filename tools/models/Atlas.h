#pragma once
#include <functional>

#include "ModelFile.h"
#include "Solid.h"
#include "Texture.h"

// Light from far away: from where, and how much.
struct Ray {
    vec3 from;
    vec3 color;
};
std::vector<Ray> skyLight(int rays, const std::function<vec3(vec3 from)>& color);  // evenly from all round
// With a soft edge.
std::vector<Ray> sunLight(vec3 from, vec3 color, int rays, float radius = .035f);

// A face as one who stands before it sees it.
class Upright {
public:
    Upright(const Face& face, vec3 normal);
    vec2 on(vec3 at) const { return vec2(glm::dot(at, _right), glm::dot(at, _up)) - _middle; }

    vec2 half;  // of its size

private:
    vec3 _right, _up;
    vec2 _middle;
};

// One texture for all the faces of some solids, painted and lit face by face. What no light reaches from any
// side, because other faces lie over it, is left out of the model.
class Atlas {
public:
    // A place on a face that is about to be painted.
    struct Spot {
        vec3 at, normal;
        const Paint& paint;
        Face::Rim rim;
        bool edge;      // on a narrow face, as between two others that meet there
        vec3 light;     // what reaches it
        vec3 whole;     // what would reach it if nothing stood in the way
        vec3 along{0};  // the way in which the texture's rows run
        vec3 aside{0};  // on an edge: from its middle, where its rim is 1 away
        vec2 on{0};     // how far to the side and up from the face's middle, in metres
        vec2 half{0};   // of its size
    };

    // Each solid becomes a mesh. What of one lies hidden is judged by itself, since they may move apart. The
    // others only throw their shadow on them. `like` is an atlas of the same size that shows the same charts,
    // and more: each then lies where it does there.
    Atlas(const std::vector<const Solid*>& solids, int size, const std::vector<Ray>& light,
          const std::vector<const Solid*>& others = {}, const Atlas* like = nullptr);

    // The same solids, which this one keeps, in another light.
    Atlas inLight(const std::vector<Ray>& light) const;
    Texture paint(const std::function<vec4(const Spot&)>& color) const;
    ModelFile::Mesh mesh(int solid, const std::string& name,
                         const std::function<vec2(const Face&, int corner)>& st = {}) const;

private:
    struct Piece {
        vec2 place;  // in pixels, of the chart's corner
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
        size_t from, to;  // of them
        vec3 whole{0};
    };
    void pack();
    bool pack(float scale);
    const Piece* piece(const Face& face) const;  // none if it has no place
    vec2 pixel(const Face& face, int corner) const;
    std::vector<const Face*> faces() const;
    void shine(const std::vector<Ray>& light, const std::vector<const Face*>& faces);

    std::vector<std::vector<Face>> _solids;
    int _size;
    float _scale = 0;  // pixels a metre
    std::vector<std::pair<const Chart*, Piece>> _pieces;
    std::vector<Dot> _dots;
    std::vector<Side> _sides;
};
