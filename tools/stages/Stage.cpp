#include "Stage.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/gtc/constants.hpp>

#include "tools/backdrops/Photo.h"
#include "tools/models/Dice.h"
#include "tools/models/Film.h"
#include "tools/models/Hangar.h"
#include "tools/models/TankShape.h"

// The camera circles the tank at up to 20 m and mostly looks down on it, so it sees the lowest four metres of
// the walls behind. They stand nearer than that: from outside one looks through them. Each is one photo, in
// which x is away from who looks, y to the left and z up, from the middle of the wall's foot.

namespace {

constexpr float Half = 11, High = 11;  // metres
constexpr int Wide = 512, Tall = 256;  // pixels of a photo

// The tanks' left headlight, which all of them have in the same place.
constexpr vec3 Headlight{1.22f, 1.38f, 2.93f};

const Paint sheeting{rgb(0x37525E), .1f}, seam{rgb(0x22323A), .1f}, pillar{rgb(0x4C5E66), .2f},
    plinth{rgb(0x3A474C), .1f}, dark{rgb(0x14191C), .1f}, yellow{rgb(0xA87A2A), .2f},
    canvas{rgb(0x5C5A44), .05f}, leaf{rgb(0x486370), .2f}, orange{rgb(0x8A5026), .1f}, wood{rgb(0x6E5A3C)},
    steel{rgb(0x6B777C), .4f}, bulb{vec3(22, 14, 6.5f)}, pane{vec3(.13f, .26f, .34f)}, outside{vec3(2)};

struct Light {
    float y, z, power = 1;
};
struct Scenery {
    Solid solid;
    std::vector<Light> lamps;  // that hang before the wall
    std::vector<std::pair<std::string, mat4>> tanks;
};

void post(Solid& s, float y) {
    s.box({-.5f, 0}, {y - .28f, y + .28f}, {0, High}, pillar, .05f);
    s.box({-.56f, 0}, {y - .36f, y + .36f}, {0, 1.1f}, orange, .05f);
}

// What every wall has: steel sheets between columns, a girder, and the dark under the roof.
void wall(Solid& s, float from, float to) {
    for (float y = from; y < to - .01f; y += .55f) {
        s.box({0, .3f}, {y, y + .43f}, {0, High}, sheeting, .05f);
        s.box({.1f, .3f}, {y + .4f, y + .56f}, {0, High}, seam, 0);
    }
    s.box({-.12f, 0}, {from, to}, {0, .8f}, plinth, .04f);
    s.box({-.35f, 0}, {from, to}, {5.6f, 6}, pillar, .05f);
}

void lampShade(Solid& s, const Light& lamp) {
    s.turn({{0, .62}, {.3, .2}, {.42, .08}}, {-1.1f, lamp.y, lamp.z}, 2, dark, 14);
    s.turn({{-.06, .3}, {.02, .5}}, {-1.1f, lamp.y, lamp.z}, 2, bulb, 14);
    s.box({-1.13f, -1.07f}, {lamp.y - .03f, lamp.y + .03f}, {lamp.z + .4f, High}, dark, 0);
}

// --- The four walls ---

Scenery gate() {
    Scenery view;
    Solid& s = view.solid;
    constexpr float Open = 5.6f, Top = 4.7f;
    wall(s, -Half, -Open);
    wall(s, Open, Half);
    s.box({6, 6.1f}, {-16, 16}, {-2, 9}, outside, 0);
    for (float z = Top; z < High; z += .6f) s.box({-.1f, .2f}, {-Open, Open}, {z, z + .54f}, leaf, .04f);
    s.box({-.16f, .2f}, {-Open, Open}, {Top - .25f, Top}, yellow, .04f);
    for (const float y : {-Open, Open}) post(s, y);
    view.lamps = {{8.3f, 3.9f}, {-8.3f, 3.9f}};
    return view;
}

Scenery crane() {
    Scenery view;
    Solid& s = view.solid;
    wall(s, -Half, Half);
    for (const float y : {-5.5f, 5.5f}) post(s, y);
    for (const float y : {-3.9f, 3.9f}) {
        const float out = y < 0 ? -1.f : 1.f;
        for (const float x : {-1.7f, -.5f})
            s.loft({{{x - .16f, y + out * .9f - .17f, 0},
                     {x + .16f, y + out * .9f - .17f, 0},
                     {x + .16f, y + out * .9f + .17f, 0},
                     {x - .16f, y + out * .9f + .17f, 0}},
                    {{x - .16f, y - .17f, 3.5f},
                     {x + .16f, y - .17f, 3.5f},
                     {x + .16f, y + .17f, 3.5f},
                     {x - .16f, y + .17f, 3.5f}}},
                   yellow);
    }
    s.box({-1.5f, -.7f}, {-4.8f, 4.8f}, {3.4f, 3.95f}, yellow, .05f);
    s.box({-1.4f, -.8f}, {-.6f, .6f}, {2.9f, 3.4f}, dark, .05f);
    s.box({-1.12f, -1.08f}, {-.03f, .03f}, {2, 2.9f}, dark, 0);
    // An engine on its hook.
    s.box({-1.6f, -.6f}, {-1.1f, 1.1f}, {1, 1.9f}, steel, .14f);
    for (const float y : {-.8f, -.3f, .2f, .7f})
        s.box({-1.7f, -.5f}, {y, y + .25f}, {1.5f, 2.1f}, dark, .05f);
    view.lamps = {{0, 4.8f, 1.5f}, {8.4f, 3.9f, .8f}, {-8.4f, 3.9f, .8f}};
    return view;
}

// Two leaves, closed for the night.
Scenery doors() {
    Scenery view;
    Solid& s = view.solid;
    wall(s, -Half, -7);
    wall(s, 7, Half);
    for (const float y : {-7.f, 7.f}) post(s, y);
    for (const float side : {-1.f, 1.f}) {
        s.box({-.1f, .1f}, {side * .05f, side * 6.9f}, {0, High}, leaf, .05f);
        for (float z = 0; z < High; z += 2.4f)
            s.box({-.22f, 0}, {side * .05f, side * 6.9f}, {z, z + .22f}, pillar, .04f);
        for (const float y : {.05f, 3.4f, 6.68f})
            s.box({-.22f, 0}, {side * y, side * (y + .22f)}, {0, High}, pillar, .04f);
    }
    s.box({-.14f, 0}, {-6.9f, 6.9f}, {.25f, .62f}, yellow, .02f);
    for (const float side : {-1.f, 1.f}) {  // braces
        for (const float way : {-1.f, 1.f}) {
            const float from = side * 3.45f - way * 3.1f, to = side * 3.45f + way * 3.1f;
            s.loft({{{-.16f, from - .16f, .7f},
                     {0, from - .16f, .7f},
                     {0, from + .16f, .7f},
                     {-.16f, from + .16f, .7f}},
                    {{-.16f, to - .16f, 4.7f},
                     {0, to - .16f, 4.7f},
                     {0, to + .16f, 4.7f},
                     {-.16f, to + .16f, 4.7f}}},
                   pillar);
        }
    }
    view.lamps = {{3.7f, 4.3f, 1.1f}, {-3.7f, 4.3f, 1.1f}};
    return view;
}

// The last blue of the day behind two others that wait.
Scenery windows() {
    Scenery view;
    Solid& s = view.solid;
    wall(s, -Half, Half);
    for (const float y : {-7.7f, -2.57f, 2.57f, 7.7f}) {
        s.box({-.16f, 0}, {y - 2.1f, y + 2.1f}, {1.5f, 5.1f}, dark, 0);
        for (int i = 0; i < 3; ++i) {
            for (const float z : {1.65f, 2.8f, 3.95f})
                s.box({-.2f, 0}, {y - 1.95f + 1.32f * i, y - .7f + 1.32f * i}, {z, z + 1}, pane, 0);
        }
    }
    for (const float y : {-5.1f, 0.f, 5.1f}) post(s, y);
    view.tanks = {{"", glm::translate(mat4(1), {-1.6f, 5, .45f})},
                  {"", glm::translate(mat4(1), {-1.6f, -5.4f, .45f})}};
    view.lamps = {{0, 4.5f, .7f}};
    return view;
}

// Over wet ground, hills and the towers of the airfield.
vec3 evening(float y, float z) {
    const auto over = [z](float line) { return glm::smoothstep(-.12f, .12f, z - line); };
    const float sun = glm::distance(vec2(y * .55f, z), vec2(1.6f, 2));
    vec3 color = glm::mix(vec3(1.5f, .62f, .22f), vec3(.10f, .24f, .36f), glm::smoothstep(1.6f, 4.9f, z));
    color += vec3(2.2f, 1.2f, .5f) * std::exp(-1.1f * sun * sun);
    const float hills = 1.5f + .35f * std::sin(.55f * y + 1) + .12f * std::sin(1.7f * y);
    color = glm::mix(vec3(.08f, .12f, .16f), color, over(hills));
    // The tower: its shaft, the lit cabin that leans out, and a mast.
    const float off = std::abs(y + 4.1f);
    const vec3 shade(.025f, .045f, .06f);
    const auto within = [&](float half, float low, float high) {
        return glm::smoothstep(half + .08f, half - .08f, off) * glm::smoothstep(low - .08f, low + .08f, z) *
               glm::smoothstep(high + .08f, high - .08f, z);
    };
    color = glm::mix(color, shade, std::max(within(.42f, .9f, 2.7f), within(.06f, 3.4f, 4.6f)));
    color = glm::mix(color, shade, within(.7f + .45f * (z - 2.6f), 2.6f, 3.45f));
    color = glm::mix(color, vec3(2.2f, 1.1f, .4f), within(.62f + .45f * (z - 2.6f), 2.85f, 3.2f));
    const vec3 wet =
        glm::mix(vec3(.05f, .1f, .14f), vec3(.8f, .38f, .16f), std::exp(-.5f * (y - 2.9f) * (y - 2.9f)));
    return .62f * glm::mix(wet, color, over(.95f));
}

Photo::Surface look(const Atlas::Spot& spot) {
    const vec3 color = spot.paint.color;
    if (&spot.paint == &outside) return {vec3(0), evening(spot.at.y, spot.at.z)};
    if (&spot.paint == &bulb || &spot.paint == &pane) return {vec3(.1f), color};
    return {linear(color * (spot.edge ? 1.2f : 1)), vec3(0), spot.paint.gloss};
}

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

// Linear.
Texture photograph(const Scenery& view, const Json& plan) {
    constexpr float Away = 26, Eye = 5;
    Photo photo;
    photo.eye = {-Away, 0, Eye};
    photo.look = {0, 0, Eye};
    photo.degrees = 2 * glm::degrees(std::atan(High / 2 / Away));
    photo.shift = {0, (High / 2 - Eye) / High};
    photo.sky = [](vec3 way) { return vec3(.022f, .05f, .068f) * (1.2f + way.z); };
    Solid solid = view.solid;
    for (const Light& lamp : view.lamps) {
        lampShade(solid, lamp);
        photo.lamps.push_back(
            {{-1.1f, lamp.y, lamp.z - .1f}, .2f, vec3(.11f, .064f, .028f) * lamp.power, 150});
    }
    // The evening that fills the hall from the other side.
    photo.lamps.push_back({{-18, 9, 7}, 3, vec3(.10f, .19f, .25f), 360});
    photo.add(solid, mat4(1), look);
    Solid floor;
    floor.sheet({20, 14}, 4, dark);
    photo.add(floor, mat4(1), [](const Atlas::Spot& spot) {
        return Photo::Surface{linear(hangarFloor(vec2(spot.at), .05f)), vec3(0), .6f};
    });
    std::vector<std::unique_ptr<TankShape>> tanks;
    for (const auto& [kind, place] : view.tanks) {
        const auto& tank = *tanks.emplace_back(std::make_unique<TankShape>(plan["waiting"]));
        const Photo::Look paint = [&tank](const Atlas::Spot& spot) {
            return Photo::Surface{linear(glm::min(tank.color(spot), vec3(1))), vec3(0), spot.paint.gloss};
        };
        const mat4 across = glm::rotate(place, glm::radians(90.f), vec3(0, 0, 1));
        photo.add(tank.body, across, paint);
        photo.add(tank.upper, across, paint);
    }
    Texture picture = photo.take(Wide, Tall, 10);
    // Light in the air below each lamp, and haze above the floor.
    for (int y = 0; y < Tall; ++y) {
        for (int x = 0; x < Wide; ++x) {
            const vec2 at(Half - (x + .5f) * 2 * Half / Wide, High - (y + .5f) * High / Tall);
            vec3 air = vec3(.008f, .018f, .024f) * std::exp(-.35f * at.y);
            for (const Light& lamp : view.lamps) {
                const float below = lamp.z - at.y, wide = .45f + .62f * std::max(0.f, below);
                const float inside = glm::smoothstep(1.f, .35f, std::abs(at.x - lamp.y) / wide);
                air += vec3(.30f, .165f, .07f) * lamp.power * inside * glm::smoothstep(-.1f, .1f, below) /
                       (1 + 1.6f * std::max(0.f, below));
            }
            // It melts into the floor at its foot.
            picture.at(x, y) =
                vec4(vec3(picture.at(x, y)) * glm::mix(.45f, 1.f, glm::smoothstep(0.f, 1.1f, at.y)) + air, 1);
        }
    }
    blur(picture, 1.6f);
    return picture;
}

// --- The floor ---

// The four walls one after the other, clockwise as seen from above.
vec3 outwards(int wall) {
    const float turn = wall * glm::half_pi<float>();
    return {std::sin(turn), 0, std::cos(turn)};
}
vec3 rightOf(vec3 out) { return {out.z, 0, -out.x}; }

// Linear. `at` is as in the game: x is to the right and y forward, seen from above.
vec3 floorLight(vec2 at, const std::array<Scenery, 4>& views, vec3 lamp) {
    const float away = glm::length(at * vec2(1, .85f));
    const float inside = glm::smoothstep(Half + 2, Half - 1, std::max(std::abs(at.x), std::abs(at.y)));
    vec3 sum = vec3(.016f, .052f, .076f) * (.3f + .7f * inside);
    sum += lamp * (1.05f * glm::smoothstep(6.2f, 2.4f, away) + .05f * glm::smoothstep(11.f, 4.f, away));
    const float ahead = at.y - Headlight.z, beside = (std::abs(at.x) - Headlight.x) / (.35f + .2f * ahead);
    sum += lamp * .5f * std::exp(-beside * beside - .3f * ahead) * glm::smoothstep(.6f, 2.2f, ahead);
    for (int i = 0; i < 4; ++i) {
        const vec3 out = outwards(i), right = rightOf(out);
        const float near = Half - at.x * out.x - at.y * out.z, side = -at.x * right.x - at.y * right.z;
        if (near < 0) continue;
        sum *= glm::mix(.5f, 1.f, glm::smoothstep(0.f, 1.6f, near));
        for (const Light& light : views[i].lamps) {
            const vec2 off(near - 1.1f, side - light.y);
            sum += lamp * light.power * .55f * std::exp(-.3f * glm::dot(off, off));
        }
        if (i == 2) {  // the evening, low through the gate
            const float soft = .3f + .16f * near;
            const float wide = glm::smoothstep(5.6f + soft, 5.6f - soft, std::abs(side));
            sum += wide * std::exp(-.28f * near) * vec3(.5f, .42f, .42f);
        }
    }
    return sum;
}

// Seen from above, so that a row is a step forward.
Texture floorPicture(float half, int size, const std::array<Scenery, 4>& views, vec3 lamp) {
    Texture picture(size, size);
    const float pixel = 2 * half / size;
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const vec2 at = (vec2(x, y) + .5f) * pixel - half, plan(at.y, -at.x);
            // Away from the tank it is out of focus.
            const float soft = 1.5f * pixel + .05f * std::max(0.f, glm::length(at) - 6);
            const vec3 color = hangarFloor(plan, soft) * underTank(plan);
            picture.at(x, y) = vec4(film(linear(color) * 3.f * floorLight(at, views, lamp)), 1);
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
    ModelFile::Mesh mesh{name};
    addQuad(mesh, {vec3(-half, high, -half), {half, high, -half}, {half, high, half}, {-half, high, half}},
            {0, 1, 0}, vec2(0), vec2(1));
    return mesh;
}

// The haze in which one sees the tank's own lamp shine, from -7 to 7 and up to 9 m.
Texture cone() {
    constexpr int Size = 128;
    Texture picture(Size, Size);
    for (int y = 0; y < Size; ++y) {
        for (int x = 0; x < Size; ++x) {
            const vec2 at(14 * (x + .5f) / Size - 7, 9 * (y + .5f) / Size);
            const float half = .3f + .66f * (9 - at.y), high = at.y / 9;
            picture.at(x, y) = vec4(1, .78f, .52f, .2f) * glm::smoothstep(1.f, .5f, std::abs(at.x / half)) *
                               (.01f + .12f * high * high) * glm::smoothstep(.2f, 2.8f, at.y);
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
                                        vec3(1, .82f, .55f) * (edge * (.05f / (away + .09f) - .02f + streak)),
                                    0);
        }
    }
    return picture;
}

}  // namespace

void makeStage(const std::string& name, const Json& plan, const Ship& ship) {
    constexpr float Mirrored = 4.4f;  // metres of a wall that the floor still shows
    constexpr float Farthest = 26;
    const std::array views{crane(), windows(), gate(), doors()};
    const vec3 lamp = linear(rgb(std::stoul(plan["lamp"].text(), nullptr, 16)));

    Texture walls(2 * Wide, 2 * Tall), gleams(Wide, Tall);
    ModelFile::Mesh room{"walls"}, gleam{"gleam"}, light{"cone"}, lamps{"flare"};
    for (int i = 0; i < 4; ++i) {
        const vec2 corner(i % 2, i / 2);
        Texture picture = photograph(views[i], plan);
        Texture soft = picture;
        develop(picture);
        for (int y = 0; y < Tall; ++y)
            std::copy_n(&picture.at(0, y), Wide, &walls.at(corner.x * Wide, corner.y * Tall + y));
        // What the floor shows of it is drawn out, and gone where it would be high.
        blur(soft, 5);
        develop(soft);
        soft = soft.halved();
        for (int y = 0; y < soft.height; ++y) {
            const float high = High * (1 - (y + .5f) / soft.height);
            const float share = .3f * glm::smoothstep(Mirrored, .8f, high);
            for (int x = 0; x < soft.width; ++x)
                gleams.at(corner.x * soft.width + x, corner.y * soft.height + y) =
                    vec4(vec3(soft.at(x, y)) * share, 0);
        }

        const vec3 out = outwards(i), left = out * Half - rightOf(out) * Half,
                   right = out * Half + rightOf(out) * Half, up(0, 1, 0);
        const vec2 inset = .5f / vec2(Wide, Tall);  // half a pixel of the neighbour stays out
        const vec2 low = (corner + vec2(0, 1) + vec2(1, -1) * inset) / 2.f,
                   high = (corner + vec2(1, 0) + vec2(-1, 1) * inset) / 2.f;
        addQuad(room, {left, right, right + up * High, left + up * High}, -out, low, high);
        const float part = glm::mix(low.y, high.y, Mirrored / High);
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
    add(ground("floor", Farthest, -.02f), floorPicture(Farthest, 1024, views, lamp));
    add(ground("bay", 8, 0), floorPicture(8, 1024, views, lamp));
    add(gleam, gleams, true);
    add(light, cone(), true);
    add(lamps, flare(), true);
    ship(models + name + ".QXM", model.write());
    ship(models + name + ".xml",
         span("<map><fog colorR=\"11\" colorG=\"14\" colorB=\"16\" start=\"30\" distance=\"160\"/></map>\n"));
}
