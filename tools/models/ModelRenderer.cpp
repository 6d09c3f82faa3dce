/*
 * Draws triangles in software into a picture with several samples per pixel, which `picture`
 * averages at the end. `add` moves a mesh into the world, drops or cuts triangles that the camera
 * can't see, and hands the rest to `fill`, which asks the caller's function for the colour of each
 * sample that passes the depth test. Samples and depths persist between calls, and colours are
 * blended in the order of the calls, so translucent meshes must be added after what is behind
 * them.
 */
#include "ModelRenderer.h"

#include <algorithm>
#include <cmath>

// `_near` takes its size from `_samples`, which must therefore be declared first. With 600 rows of
// samples and 90 degrees, `_zoom` is 300 / tan(45°) = 300, so a point as high as it is distant
// lands on the upper edge. The camera can't look straight up or down, since y is its upward
// direction.
ModelRenderer::ModelRenderer(int width, int height, vec3 from, vec3 to, float degrees)
    : _samples(width * Subpixels, height * Subpixels, vec4(0)),
      _near(_samples.pixels.size(), INFINITY),
      _from(from),
      _view(glm::lookAtLH(from, to, vec3(0, 1, 0))),
      _zoom(_samples.height / 2 / std::tan(glm::radians(degrees) / 2)) {}

void ModelRenderer::add(const ModelFile::Mesh& mesh, const std::function<vec4(const Spot&)>& color) {
    constexpr float closest = .1f;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        Corner corners[3];
        for (int k = 0; k < 3; ++k) {
            corners[k] = mesh.vertices[mesh.indices[i + k]];
            corners[k].position = transformPoint(mesh.transform, corners[k].position);
            corners[k].normal = transformDirection(mesh.transform, corners[k].normal);
            // Multiplying from the left applies the transposed matrix, which undoes the rotation
            // of the view: the offset goes from camera axes to world axes.
            if (mesh.turnsToEye) corners[k].position += vec3(vec4(corners[k].normal, 0) * _view);
        }
        // Goes by the normals, not the winding. One corner that faces the camera is enough to keep
        // the triangle, so rounded outlines stay whole.
        const bool turnedAway = std::ranges::all_of(corners, [this](const Corner& corner) {
            return glm::dot(corner.normal, _from - corner.position) <= 0;
        });
        if (turnedAway && !mesh.turnsToEye && mesh.culling == QXChunk::TRIANGLE_CULLING_BACK) continue;
        // Cuts off what is behind the camera.
        std::vector<Corner> shape;
        for (int k = 0; k < 3; ++k) {
            const Corner &a = corners[k], &b = corners[(k + 1) % 3];
            const float za = transformPoint(_view, a.position).z - closest,
                        zb = transformPoint(_view, b.position).z - closest;
            if (za > 0) shape.push_back(a);
            if ((za > 0) == (zb > 0)) continue;
            // Depths of 2 before and 1 behind the cutting plane give t = 2 / 3. Cutting off one
            // corner leaves four points, hence the fan of triangles below.
            const float t = za / (za - zb);
            shape.push_back({glm::mix(a.position, b.position, t), glm::mix(a.normal, b.normal, t),
                             glm::mix(a.uv, b.uv, t), glm::mix(a.st, b.st, t)});
        }
        for (size_t k = 2; k < shape.size(); ++k) fill(shape[0], shape[k - 1], shape[k], color);
    }
}

void ModelRenderer::fill(const Corner& a, const Corner& b, const Corner& c,
                         const std::function<vec4(const Spot&)>& color) {
    const vec2 middle(_samples.width / 2.f, _samples.height / 2.f);
    vec3 flat[3];  // position in the picture, and depth
    int i = 0;
    for (const Corner* corner : {&a, &b, &c}) {
        const vec3 p = transformPoint(_view, corner->position);
        flat[i++] = vec3(middle + vec2(p.x, -p.y) * _zoom / p.z, p.z);
    }
    const vec2 u = vec2(flat[1] - flat[0]), v = vec2(flat[2] - flat[0]);
    // Twice the area, negative for one winding. Dividing by it makes `s` and `t` positive inside
    // for either winding.
    const float area = u.x * v.y - u.y * v.x;
    if (std::abs(area) < 1e-6f) return;
    const vec3 low = glm::min(flat[0], glm::min(flat[1], flat[2])),
               high = glm::max(flat[0], glm::max(flat[1], flat[2]));
    const int left = std::max(0.f, low.x), right = std::min(_samples.width - 1.f, high.x),
              top = std::max(0.f, low.y), bottom = std::min(_samples.height - 1.f, high.y);
    for (int y = top; y <= bottom; ++y) {
        for (int x = left; x <= right; ++x) {
            const vec2 p = vec2(x + .5f, y + .5f) - vec2(flat[0]);
            const float s = (p.x * v.y - p.y * v.x) / area, t = (u.x * p.y - u.y * p.x) / area;
            if (s < 0 || t < 0 || s + t > 1) continue;
            // Corrects the perspective: distant corners count for less than in the flat picture.
            vec3 share = vec3(1 - s - t, s, t) / vec3(flat[0].z, flat[1].z, flat[2].z);
            // Halfway in the picture between depths 1 and 3, the depth is 1 / (.5 + .1667) = 1.5,
            // not 2, and the shares become .75 and .25.
            const float depth = 1 / (share.x + share.y + share.z);
            float& near = _near[size_t(y) * _samples.width + x];
            if (depth >= near) continue;
            share *= depth;
            const auto mixed = [&](auto Corner::* value) {
                return a.*value * share.x + b.*value * share.y + c.*value * share.z;
            };
            const vec3 at = mixed(&Corner::position);
            const vec4 seen = color({at, mixed(&Corner::normal), mixed(&Corner::uv), mixed(&Corner::st),
                                     glm::normalize(_from - at)});
            vec4& pixel = _samples.at(x, y);
            pixel = glm::mix(pixel, vec4(vec3(seen), 1), seen.a);
            // Samples that are at most half opaque leave no depth, so things added later still
            // show behind them.
            if (seen.a > .5f) near = depth;
        }
    }
}

Texture ModelRenderer::picture() const {
    Texture picture(_samples.width / Subpixels, _samples.height / Subpixels);
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            vec4 sum(0);
            for (int i = 0; i < Subpixels * Subpixels; ++i) {
                const vec4& sample = _samples.pixels[size_t(y * Subpixels + i / Subpixels) * _samples.width +
                                                     x * Subpixels + i % Subpixels];
                // Weighted by opacity, so that empty samples don't darken outlines: 3 opaque red
                // samples of 9 give pure red with an alpha of 1/3. Limiting each sample first
                // keeps a bright one from outweighing its neighbours.
                sum += vec4(glm::min(vec3(sample), vec3(1)) * sample.a, sample.a);
            }
            picture.at(x, y) = sum.a > 0 ? vec4(vec3(sum) / sum.a, sum.a / (Subpixels * Subpixels)) : vec4(0);
        }
    }
    return picture;
}

vec4 sample(const Texture& texture, vec2 uv) {
    // Texel centres are at halves. With a width of 4, u = 0 becomes -.5, which mixes columns 3 and
    // 0 equally.
    uv = (uv - glm::floor(uv)) * vec2(texture.width, texture.height) - .5f;
    const vec2 corner = glm::floor(uv), t = uv - corner;
    const auto at = [&](int x, int y) {
        return texture.pixels[size_t(int(corner.y) + y + texture.height) % texture.height * texture.width +
                              size_t(int(corner.x) + x + texture.width) % texture.width];
    };
    return glm::mix(glm::mix(at(0, 0), at(1, 0), t.x), glm::mix(at(0, 1), at(1, 1), t.x), t.y);
}

vec4 lobbyLight(vec4 color, float gloss, const ModelRenderer::Spot& spot) {
    const vec3 below = vec3(7, 28, 62) / 255.f, above = vec3(233, 225, 207) / 255.f;
    const vec3 half = glm::normalize(spot.eye + vec3(0, 1, 0));
    const vec3 light =
        std::max(0.f, glm::dot(spot.normal, spot.eye)) + glm::mix(below, above, .5f * spot.normal.y + .5f);
    // The alpha of `color` is ignored. The light can exceed 1, which `picture` limits later.
    return vec4(vec3(color) * light + std::pow(std::max(0.f, glm::dot(spot.normal, half)), 10.f) * gloss, 1);
}
