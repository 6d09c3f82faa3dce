#pragma once
#include <functional>

#include "ModelFile.h"
#include "Texture.h"

// Renders a picture of models as the game shows them, without a GPU.
class ModelRenderer {
public:
    // `degrees` is the vertical field of view.
    ModelRenderer(int width, int height, vec3 from, vec3 to, float degrees);

    struct Spot {
        vec3 at, normal;
        vec2 uv, st;
        vec3 eye;  // direction to the camera
    };
    void add(const ModelFile::Mesh& mesh, const std::function<vec4(const Spot&)>& color);
    Texture picture() const;  // the alpha is the opacity

private:
    using Corner = ModelFile::Vertex;
    void fill(const Corner& a, const Corner& b, const Corner& c,
              const std::function<vec4(const Spot&)>& color);

    static constexpr int Subpixels = 3;  // samples per pixel in each direction
    Texture _samples;
    std::vector<float> _near;
    vec3 _from;
    mat4 _view;
    float _zoom;
};

vec4 sample(const Texture& texture, vec2 uv);  // the texture repeats beyond its edges

// Returns a colour in the light on a tank in the lobby. `gloss` is how much it shines.
vec4 lobbyLight(vec4 color, float gloss, const ModelRenderer::Spot& spot);
