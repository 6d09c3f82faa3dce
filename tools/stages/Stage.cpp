#include "Stage.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/gtc/noise.hpp>

#include "Scenery.h"
#include "tools/backdrops/Parade.h"
#include "tools/models/AllCores.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/Hangar.h"
#include "tools/models/TankShape.h"

// The camera circles the tank at a distance of up to 20 m and mostly looks down on it, so it sees only the
// lowest metres of the walls behind the tank. If it is outside the hangar, it looks through the nearest wall.
// Each wall shows one photo of a Scenery.

namespace {

const Paint concrete{rgb(0x14191C), .1f};

constexpr float Half = Scenery::Half, High = Scenery::High;
constexpr float Seen = 5.5f;            // metres of a wall that its photo shows; it is dark above
constexpr int Wide = 1536, Tall = 384;  // size of a photo in pixels
constexpr int FloorSize = 1024;         // size in pixels of the floor's two pictures, near and far

// The camera of the photos: distance and height.
constexpr float Away = 18, Eye = 3.9f;

// The left headlight, which is in the same place on all tanks.
constexpr vec3 Headlight{1.22f, 1.38f, 2.93f};

void blur(Texture& picture, float reach) {
    const int far = std::ceil(2.5f * reach);
    for (const bool rows : {true, false}) {
        const Texture from = picture;
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x) {
                vec4 sum(0);
                float weights = 0;
                for (int i = -far; i <= far; ++i) {
                    const int k =
                        std::clamp((rows ? x : y) + i, 0, (rows ? picture.width : picture.height) - 1);
                    const float weight = std::exp(-.5f * i * i / (reach * reach));
                    sum +=
                        weight * from.pixels[rows ? size_t(y) * from.width + k : size_t(k) * from.width + x];
                    weights += weight;
                }
                picture.at(x, y) = sum / weights;
            }
        }
    }
}

// Blurs what is behind the tank, so that each lamp becomes a disc.
Texture defocused(const Texture& sharp, int reach) {
    Texture soft(sharp.width, sharp.height);
    onAllCores(sharp.height, [&](int y) {
        for (int x = 0; x < sharp.width; ++x) {
            vec4 sum(0);
            int count = 0;
            for (int dy = -reach; dy <= reach; ++dy) {
                const int half = int(std::sqrt(float(reach * reach - dy * dy)) + .5f),
                          row = std::clamp(y + dy, 0, sharp.height - 1);
                for (int dx = -half; dx <= half; ++dx, ++count)
                    sum += sharp.pixels[size_t(row) * sharp.width + std::clamp(x + dx, 0, sharp.width - 1)];
            }
            soft.at(x, y) = sum / float(count);
        }
    });
    return soft;
}

// Returns how wet the floor is.
float wet(vec2 at) {
    return glm::smoothstep(-.1f, .5f, glm::simplex(.28f * at + 4.f) + .25f * glm::simplex(1.3f * at));
}

// Adds one side of the hangar and the floor in front of it. The camera of the scene must be set already.
void furnish(RayTracedScene& scene, const Scenery& view) {
    scene.sky = [](vec3 way) { return vec3(.010f, .022f, .032f) * (1.2f + way.z); };
    scene.haze = view.haze;
    scene.clear = 50;
    const auto light = [&](vec3 at, float radius, vec3 power, float cone) {
        scene.lamps.push_back({at, radius, power / glm::dot(at - scene.look, at - scene.look), cone});
    };
    Solid solid = view.solid;
    for (const Scenery::Lamp& lamp : view.lamps) {
        addShade(solid, lamp);
        light({lamp.x, lamp.y, lamp.z - .1f}, .2f, vec3(22, 13, 6) * lamp.power, 110);
        scene.lamps.back().beam = .009f;
    }
    for (const Scenery::Sun& sun : view.suns) {
        light(sun.at, 1, sun.color, 360);
        scene.lamps.back().beam = sun.beam;
    }
    light({-18, 9, 7}, 3, vec3(11, 19, 26), 360);  // evening light from the other side of the hall
    scene.add(solid, mat4(1), sceneryLook);
    for (const vec3& at : view.banners) addBanner(scene, glm::scale(glm::translate(mat4(1), at), vec3(.55f)));
    Solid floor;
    floor.sheet({40, 32}, 4, concrete);
    scene.add(floor, mat4(1), [](const Atlas::Spot& spot) {
        const vec2 at = vec2(spot.at) + vec2(Half, 0);
        const float water = wet(at);
        // Little light reaches the floor below the tank.
        const float open = glm::smoothstep(1.2f, 3.8f, glm::length(at));
        return RayTracedScene::Surface{
            .color = (.2f - .11f * water) * (.15f + .85f * open) * linear(hangarFloor(at, .03f)),
            .mirror = (.7f + .28f * water) * (.4f + .6f * open)};
    });
}

// Renders the photo of a wall, in linear light. `waiting` is the tank that is parked there.
Texture photograph(const Scenery& view, const TankShape& waiting) {
    RayTracedScene scene;
    scene.eye = {-Away, 0, Eye};
    scene.look = {0, 0, Eye};
    scene.degrees = 2 * glm::degrees(std::atan(Seen / 2 / Away));
    scene.shift = {0, (Seen / 2 - Eye) / Seen};
    furnish(scene, view);
    scene.lamps.push_back({{-40, 20, 20}, 8, vec3(.23f, .3f, .37f)});  // light from behind the camera
    const RayTracedScene::Look paint = lookOf(waiting, .3f);
    for (const mat4& place : view.hulls) scene.add(waiting.body, place, paint);
    for (const mat4& place : view.turrets) scene.add(waiting.upper, place, paint);
    Texture picture = scene.render(Wide, Tall, 4);
    for (vec4& pixel : picture.pixels) pixel *= .5f;  // so that the tank on show is the brightest
    return defocused(picture, 7);
}

// Renders the background of a tank's card: the part of a wall that is `aside` metres left of its middle.
Texture cardPhoto(const Scenery& view, float aside) {
    RayTracedScene scene;
    scene.eye = {-Half - 14, aside, 3.2f};
    scene.look = {-Half, aside, 2.35f};
    scene.degrees = 13;
    furnish(scene, view);
    scene.lamps.push_back({{-Half, aside, 7}, .5f, vec3(1.6f, 1.2f, .8f), 80});
    Texture picture = scene.render(288, 170, 8);
    blur(picture, 2);
    vec4 sum(0);
    for (const vec4& pixel : picture.pixels) sum += pixel;
    // Gives all cards the same brightness.
    for (vec4& pixel : picture.pixels) pixel *= .37f * sum.a / (sum.r + sum.g + sum.b);
    develop(picture);
    return picture;
}

// --- The floor ---

// Returns the direction from the middle to a wall. Walls are numbered clockwise, as seen from above.
vec3 outwards(int wall) {
    const float turn = wall * glm::half_pi<float>();
    return {std::sin(turn), 0, std::cos(turn)};
}
vec3 rightOf(vec3 out) { return {out.z, 0, -out.x}; }

// Returns the light on the floor, in linear colours. `at` is in the game's axes: x is to the right and y
// forward, seen from above.
vec3 floorLight(vec2 at, const std::array<Scenery, 4>& views, vec3 lamp) {
    const float away = glm::length(at * vec2(1, .85f));
    const float inside = glm::smoothstep(Half + 2, Half - 1, std::max(std::abs(at.x), std::abs(at.y)));
    vec3 sum = vec3(.022f, .05f, .07f) * (.3f + .7f * inside);
    sum += vec3(1.25f, 1.05f, .84f) *
           (glm::smoothstep(6.2f, 2.5f, away) + .06f * glm::smoothstep(11.f, 4.f, away));
    const float ahead = at.y - Headlight.z, beside = (std::abs(at.x) - Headlight.x) / (.35f + .2f * ahead);
    sum += lamp * .5f * std::exp(-beside * beside - .3f * ahead) * glm::smoothstep(.6f, 2.2f, ahead);
    for (int i = 0; i < 4; ++i) {
        const vec3 out = outwards(i), right = rightOf(out);
        const float near = Half - at.x * out.x - at.y * out.z, side = -at.x * right.x - at.y * right.z;
        if (near < 0) continue;
        for (const Scenery::Lamp& light : views[i].lamps) {
            const vec2 off(near + light.x, side - light.y);
            sum += lamp * light.power * .55f * std::exp(-.3f * glm::dot(off, off));
        }
        if (i == 2) {  // low evening light through the gate, which reaches the tank
            const float soft = .1f + .06f * near, off = std::abs(side - 2 + .18f * near);
            sum += glm::smoothstep(3 + soft, 3 - soft, off) * glm::smoothstep(0.f, 1.f, near) *
                   glm::smoothstep(15.f, 8.f, near) * vec3(3.4f, 1.35f, .35f);
        }
    }
    return sum;
}

// Paints the floor as seen from above. Each row of pixels is further forward than the one before.
Texture floorPicture(float half, int size, const std::array<Scenery, 4>& views, vec3 lamp) {
    Texture picture(size, size);
    const float pixel = 2 * half / size;
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const vec2 at = (vec2(x, y) + .5f) * pixel - half, plan(at.y, -at.x);
            // The floor is out of focus far from the tank.
            const float soft = 1.5f * pixel + .05f * std::max(0.f, glm::length(at) - 6);
            const vec3 color = hangarFloor(plan, soft) * tankShadow(plan);
            const vec3 light = glm::mix(vec3(2.1f, 2, 1.9f), vec3(1.2f, 1.35f, 1.5f), wet(plan)) *
                               floorLight(at, views, lamp);
            picture.at(x, y) = vec4(film(linear(color) * light), 1);
        }
    }
    return picture;
}

// --- The model ---

void addQuad(ModelFile::Mesh& mesh, const std::array<vec3, 4>& corners, vec3 normal, vec2 low, vec2 high) {
    const uint16_t first = mesh.vertices.size();
    const vec2 uv[]{low, {high.x, low.y}, high, {low.x, high.y}};
    for (int i = 0; i < 4; ++i) mesh.vertices.push_back({corners[i], normal, uv[i], vec2(0)});
    for (const int corner : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + corner);
}

ModelFile::Mesh ground(const char* name, float half, float high) {
    constexpr float inset = .5f / FloorSize;  // keeps the opposite edge of the texture from showing
    ModelFile::Mesh mesh{name};
    addQuad(mesh, {vec3(-half, high, -half), {half, high, -half}, {half, high, half}, {-half, high, half}},
            {0, 1, 0}, vec2(inset), vec2(1 - inset));
    return mesh;
}

// The haze and dust that make the light of the lamp above the tank visible, 14 m wide and 9 m high.
Texture cone() {
    constexpr int Size = 512;
    Texture picture(Size, Size);
    std::vector<vec3> dust(260);  // position and size
    Dice dice{5};
    for (vec3& mote : dust) mote = {dice(-6.f, 6.f), dice(.6f, 8.5f), dice(.012f, .04f)};
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            const vec2 at(14 * (x + .5f) / Size - 7, 9 * (y + .5f) / Size);
            const float half = .3f + .66f * (9 - at.y), high = at.y / 9;
            float shining = .28f + .4f * high;
            for (const vec3& mote : dust)
                shining += .25f * glm::smoothstep(1.f, 0.f, glm::distance(at, vec2(mote)) / mote.z);
            picture.at(x, y) = vec4(1, .78f, .52f, .1f) * glm::smoothstep(1.f, .35f, std::abs(at.x / half)) *
                               shining * glm::smoothstep(.2f, 2.8f, at.y);
        }
    }
    return picture;
}

Texture flare() {
    constexpr int Size = 64;
    Texture picture(Size, Size);
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            const vec2 at = (vec2(x, y) + .5f) * 2.f / float(Size) - 1.f;
            const float away = glm::length(at), edge = glm::smoothstep(1.f, .3f, away);
            const float streak = std::exp(-500 * at.y * at.y) * .22f;
            picture.at(x, y) = vec4(vec3(1, .93f, .78f) * (1.5f * std::exp(-160 * away * away)) +
                                        vec3(1, .82f, .55f) * (edge * (.13f / (away + .12f) - .06f + streak)),
                                    0);
        }
    }
    return picture;
}

}  // namespace

void addStage(RayTracedScene& scene, bool workshop) { furnish(scene, workshop ? projection() : gate(6.7f)); }

void makeStage(const std::string& name, const Json& plan, const FileSink& ship) {
    constexpr float Mirrored = 4.4f;  // metres of a wall that the floor reflects
    constexpr float Farthest = 26;
    const std::array views{workshop(), bays(), gate(5.1f), depot()};
    const TankShape waiting(plan["waiting"]);
    const vec3 lamp = linear(rgb(std::stoul(plan["lamp"].text(), nullptr, 16)));

    Texture walls(Wide, 4 * Tall), gleams(Wide / 4, Tall);
    ModelFile::Mesh room{"walls"}, gleam{"gleam"}, light{"cone"}, lamps{"flare"};
    for (int i = 0; i < 4; ++i) {
        Texture picture = photograph(views[i], waiting), soft = picture.reduced();
        develop(picture);
        std::ranges::copy(picture.pixels, &walls.at(0, i * Tall));
        // The reflection of the wall in the floor is blurred, and fades towards the top.
        blur(soft, 5);
        develop(soft);
        soft = soft.reduced();
        for (int y = 0; y < soft.height; ++y) {
            const float high = Seen * (1 - (y + .5f) / soft.height);
            const float share = .7f * glm::smoothstep(Mirrored, .8f, high) * glm::smoothstep(0.f, .8f, high);
            for (int x = 0; x < soft.width; ++x)
                gleams.at(x, i * soft.height + y) = vec4(vec3(soft.at(x, y)), .5f) * share;
        }

        const vec3 out = outwards(i), left = out * Half - rightOf(out) * Half,
                   right = out * Half + rightOf(out) * Half, up(0, 1, 0);
        // Moves the edges inwards by half a pixel, so that the neighbouring picture doesn't show.
        const vec2 inset = .5f / vec2(Wide, Tall);
        const vec2 low(inset.x, (i + 1 - inset.y) / 4), high(1 - inset.x, (i + inset.y) / 4);
        addQuad(room, {left, right, right + up * Seen, left + up * Seen}, -out, low, high);
        addQuad(room, {left + up * Seen, right + up * Seen, right + up * High, left + up * High}, -out,
                {low.x, high.y}, high);
        const float part = glm::mix(low.y, high.y, Mirrored / Seen);
        addQuad(gleam, {left - up * Mirrored, right - up * Mirrored, right, left}, -out, {low.x, part},
                {high.x, low.y});
    }
    addQuad(light, {vec3(-7, 0, 3.6f), {7, 0, 3.6f}, {7, 9, 3.6f}, {-7, 9, 3.6f}}, {0, 0, -1}, vec2(0),
            vec2(1));
    for (const float side : {-1.f, 1.f}) {
        const vec3 at = Headlight * vec3(side, 1, 1);
        addQuad(lamps, {at, at, at, at}, {0, 0, 1}, vec2(0), vec2(1));
    }
    light.culling = lamps.culling = QXChunk::TRIANGLE_CULLING_NONE;

    const std::string models = "assets/model/scene/" + name + "/",
                      textures = "assets/texture/scene/" + name + "/";
    ModelFile model;
    const auto add = [&](ModelFile::Mesh mesh, const Texture& texture, bool alpha = false) {
        mesh.material = model.materials.size();
        model.materials.push_back({mesh.name, {{QXChunk::HIERARCHY_DIFFUSE, mesh.name + ".png"}}});
        ship(textures + mesh.name + ".atf", texture.png(alpha));
        model.meshes.push_back(std::move(mesh));
    };
    add(room, walls);
    add(ground("floor", Farthest, -.02f), floorPicture(Farthest, FloorSize, views, lamp));
    add(ground("bay", 8, 0), floorPicture(8, FloorSize, views, lamp));
    add(gleam, gleams, true);
    add(light, cone(), true);
    add(lamps, flare(), true);
    // Makes the backgrounds of the tanks' cards: each tier of tanks has its own place in the hangar.
    int tier = 0;
    for (const auto& [view, aside] : {std::pair(3, 0.f), {0, 7.4f}, {1, 7.4f}, {2, 0.f}})
        ship("assets/ui2d/kit/Bay_" + std::to_string(++tier) + ".png", cardPhoto(views[view], aside).png());
    ship(models + name + ".QXM", model.write());
    ship(models + name + ".xml",
         span("<map><fog colorR=\"11\" colorG=\"14\" colorB=\"16\" start=\"30\" distance=\"160\"/></map>\n"));
}
