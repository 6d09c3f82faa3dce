#pragma once
#include <functional>

#include "ModelFile.h"
#include "Texture.h"

// A picture of models as the game shows them, for which no graphics card is needed.
class Snapshot {
public:
    // `degrees` is how much one sees from top to bottom.
    Snapshot(int width, int height, vec3 from, vec3 to, float degrees);

    struct Spot {
        vec3 at, normal;
        vec2 uv, st;
        vec3 eye;  // the way to it
    };
    void add(const ModelFile::Mesh& mesh, const std::function<vec4(const Spot&)>& color);
    Texture picture() const;  // its alpha is transparency

private:
    using Corner = ModelFile::Vertex;
    void fill(const Corner& a, const Corner& b, const Corner& c,
              const std::function<vec4(const Spot&)>& color);

    static constexpr int Fine = 3;  // samples a pixel, each way
    Texture _samples;
    std::vector<float> _near;
    vec3 _from;
    mat4 _view;
    float _zoom;
};

vec4 sample(const Texture& texture, vec2 uv);  // goes on at its edges

// The light on a tank in the lobby, where `gloss` is how much it shines.
vec4 lobbyLight(vec4 color, float gloss, const Snapshot::Spot& spot);
