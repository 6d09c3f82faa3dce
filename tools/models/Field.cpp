#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <glm/gtc/constants.hpp>
#include <random>

#include "Atlas.h"
#include "Recipes.h"

// Recipes speak of the map as the physics do: x to the right, y up on the sheet, turns clockwise in degrees.
// To be fair, whatever stands somewhere stands there for the other team, too, seen from its side.

namespace {

const Paint concrete{rgb(0x8E8A80)}, stone{rgb(0x7E7A6E)}, brick{rgb(0x95644A)}, sack{rgb(0xA5946B)},
    teal{rgb(0x3F6E78), .2f}, orange{rgb(0xB26C2E), .2f}, trunk{rgb(0x5B4733)}, turf{rgb(0x62703A)};
const vec3 grass = rgb(0x6B7A3C), haze = rgb(0xA2AFB3);
const vec3 sun = glm::normalize(vec3(-.25f, -.75f, .8f));

float radians(const Json& degrees) { return float(degrees.number()) * glm::pi<float>() / 180; }

// The same on every machine.
class Dice {
public:
    explicit Dice(uint32_t seed) : _engine(seed) {}
    float operator()(float from = 0, float to = 1) {
        return from + (to - from) * (_engine() >> 8) / 16777216.f;
    }
    vec3 direction() {
        const float z = (*this)(-1, 1), turn = (*this)(0, glm::two_pi<float>()), r = std::sqrt(1 - z * z);
        return {r * std::cos(turn), r * std::sin(turn), z};
    }

private:
    std::mt19937 _engine;
};

// What one can hide behind: its look, and where one runs into it.
struct Cover {
    using Outline = std::vector<vec2>;  // forward, left
    Solid solid;
    std::vector<Outline> walls;
    const char* color = "#FFFFFF";  // of high walls; "#00FFFF" can be seen over, "#0000FF" shot over

    void wall(Solid::Extent x, Solid::Extent y) {
        walls.push_back({{x.low, y.low}, {x.high, y.low}, {x.high, y.high}, {x.low, y.high}});
    }
};

// Four walls of upright pieces, broken off at different heights, some with windows.
Cover ruin(float width, float depth, float height, Dice& dice) {
    Cover cover;
    const std::pair<float, vec3> sides[] = {
        {width, {0, 0, 0}}, {depth, {width, 0, 0}}, {width, {width, depth, 0}}, {depth, {0, depth, 0}}};
    for (int side = 0; side < 4; ++side) {
        const auto [length, at] = sides[side];
        Solid wall;
        for (float x = 0; x < length;) {
            const float step = std::min(dice(.9f, 1.4f), length - x), top = height * dice(.4f, 1);
            const Paint& paint = dice() < .67f ? concrete : stone;
            if (top > 2.4f && dice() < .35f) {
                wall.box({x, x + step}, {0, .3f}, {0, .9f}, paint, .02f);
                wall.box({x, x + step}, {0, .3f}, {2, top}, paint, .02f);
            } else {
                wall.box({x, x + step}, {0, .3f}, {0, top}, paint, .02f);
            }
            if (dice() < .5f)
                wall.box({x + .1f, x + step * .8f}, {-.02f, .1f}, {.3f, dice(.6f, 1.1f)}, brick, 0);
            x += step;
        }
        cover.solid.put(wall, at - vec3(width, depth, 0) / 2.f, side * glm::half_pi<float>());
    }
    const float w = width / 2, d = depth / 2;
    cover.wall({-w, w}, {-d, -d + .3f});
    cover.wall({-w, w}, {d - .3f, d});
    cover.wall({-w, -w + .3f}, {-d, d});
    cover.wall({w - .3f, w}, {-d, d});
    return cover;
}

Cover container(const Paint& paint, int stack) {
    Cover cover;
    for (int level = 0; level < stack; ++level) {
        Solid one;
        one.box({-3, 3}, {-1.2f, 1.2f}, {.08f, 2.6f}, paint, .05f);
        for (const int side : {-1, 1}) {
            for (int i = 0; i < 19; ++i)
                one.box({i * .3f - 2.8f, i * .3f - 2.66f}, {side * 1.2f, side * 1.25f}, {.3f, 2.4f}, paint,
                        0);
            for (int i = 0; i < 7; ++i)
                one.box({side * 3.f, side * 3.05f}, {i * .3f - 1, i * .3f - .86f}, {.3f, 2.4f}, paint, 0);
        }
        cover.solid.put(one, {0, level * .15f, level * 2.6f}, level * .06f);
    }
    cover.wall({-3, 3}, {-1.2f, 1.2f});
    return cover;
}

Cover barrier(int pieces, Dice& dice) {
    Cover cover;
    const float start = -pieces * 1.05f;
    for (int i = 0; i < pieces; ++i) {
        // A side view seen along the row, so it is built lying across and turned.
        Solid piece;
        piece.slab(
            {{-.42, 0}, {.42, 0}, {.42, .22}, {.2, .5}, {.16, 1.5}, {-.16, 1.5}, {-.2, .5}, {-.42, .22}},
            {.03f, 2.07f}, dice() < .5f ? concrete : stone);
        cover.solid.put(piece, {start + i * 2.1f + 2.1f, 0, 0}, glm::half_pi<float>());
    }
    cover.wall({start, -start}, {-.42f, .42f});
    cover.color = "#00FFFF";
    return cover;
}

Cover sandbags(int length, Dice& dice) {
    Cover cover;
    Solid bag;
    bag.box({-.36f, .36f}, {-.2f, .2f}, {0, .24f}, sack, .09f);
    const float start = -(length - 1) * .36f;
    for (int row = 2; row >= 0; --row) {  // all show the first one's light
        for (int i = 0; i < length - row % 2; ++i)
            cover.solid.put(bag, {start + i * .72f + .36f * (row % 2), 0, row * .21f}, dice(-.1f, .1f));
    }
    cover.wall({start - .36f, .36f - start}, {-.2f, .2f});
    cover.color = "#0000FF";
    return cover;
}

// Leaves are too many for a painted place each: they share a small table of greens, darker to lighter from
// left to right.
class Foliage {
public:
    std::vector<ModelFile::Mesh> meshes;
    Solid shadow;

    explicit Foliage(std::string name) : _name(std::move(name)) {}

    static Texture greens() {
        Texture table(64, 16);
        const vec3 tones[] = {rgb(0x4D632F), rgb(0x5C6F33), rgb(0x75803C), rgb(0x8A8A48)};
        for (int y = 0; y < 16; ++y) {
            for (int x = 0; x < 64; ++x)
                table.at(x, y) = vec4(
                    glm::mix(vec3(.1f, .15f, .2f) * .6f, tones[y / 4] * vec3(1.45f, 1.4f, 1.25f), x / 63.f),
                    1);
        }
        return table;
    }

    // Corners with the light that each gets.
    void leaf(const std::vector<std::pair<vec3, float>>& corners, int tone) {
        if (meshes.empty() || meshes.back().vertices.size() > 60000) {
            meshes.emplace_back();
            meshes.back().name = _name;
            meshes.back().material = _name == "plants" ? 2 : 0;
            meshes.back().culling = QXChunk::TRIANGLE_CULLING_NONE;
        }
        ModelFile::Mesh& mesh = meshes.back();
        const uint16_t first = mesh.vertices.size();
        Face face{{}, {}, nullptr, &turf};
        for (const auto& [at, light] : corners) {
            const vec2 uv((1 + 62 * std::clamp(light, 0.f, 1.f)) / 64, (tone + .5f) / 4);
            mesh.vertices.push_back({{-at.y, at.z, at.x}, {0, 1, 0}, uv, vec2(0)});
            face.points.push_back(at);
        }
        for (uint16_t i = 2; i < corners.size(); ++i)
            mesh.indices.insert(mesh.indices.end(), {first, uint16_t(first + i - 1), uint16_t(first + i)});
        shadow.faces.push_back(std::move(face));
    }

    void bush(vec3 at, float size, int leaves, float squash, Dice& dice) {
        std::vector<std::pair<vec3, float>> lumps;
        for (int i = 0; i < 6; ++i)
            lumps.emplace_back(vec3(dice(-.7f, .7f), dice(-.7f, .7f), dice(-.15f, .15f)), dice(.55f, .8f));
        for (int i = 0; i < leaves; ++i) {
            const auto& [center, radius] = lumps[int(dice(0, 6))];
            vec3 out = dice.direction();
            out.z = std::abs(out.z) + .05f;
            vec3 place = (center + glm::normalize(out) * radius) * vec3(1, 1, squash);
            place.z = std::abs(place.z) + .05f;
            const vec3 a = glm::normalize(glm::cross(out + .4f * dice.direction(), dice.direction()));
            const vec3 b = glm::normalize(glm::cross(a, out + .3f * dice.direction()));
            const float q = size * dice(.13f, .23f) * std::sqrt(400.f / leaves);
            // Leaves let light through; those below get less.
            const float light = .22f + .3f * place.z / squash +
                                .45f * std::abs(glm::dot(glm::cross(a, b), sun)) *
                                    (.5f + .5f * glm::dot(glm::normalize(out), sun));
            const int tone = std::min(2, int(1.2f * place.z + 1.3f * dice()));
            const vec3 p = at + place * size;
            leaf({{p + a * q, light + .12f},
                  {p + b * q * .7f + a * q * .2f, light},
                  {p - a * q, light - .12f},
                  {p - b * q * .7f + a * q * .2f, light}},
                 tone);
        }
    }
    void tuft(vec3 at, Dice& dice) {
        const float turn = dice(0, glm::two_pi<float>()), height = dice(.16f, .4f);
        const vec3 side(std::cos(turn), std::sin(turn), 0), lean(-side.y, side.x, 0);
        for (const int blade : {-1, 0, 1})
            leaf({{at + side * .06f, .35f},
                  {at - side * .06f, .35f},
                  {at + lean * .12f + side * (blade * .25f) + vec3(0, 0, height), .85f}},
                 dice() < .7f ? 2 : 3);
    }

private:
    std::string _name;
};

// Grass in three tones and a dirt road with the ruts of tracks.
vec3 ground(vec2 p, const std::vector<vec2>& road) {
    const float patch = std::sin(.31f * p.x + 1.7f * std::sin(.23f * p.y)) +
                        std::sin(.37f * p.y + 1.3f * std::sin(.29f * p.x)) +
                        .5f * std::sin(1.3f * p.x + std::sin(1.1f * p.y)) * std::sin(1.2f * p.y);
    vec3 green = patch > .7f ? grass * 1.12f : patch < -.5f ? grass * .87f : grass;
    float off = 1000, along = 0, way = 0;
    for (size_t i = 1; i < road.size(); ++i) {
        const vec2 a = road[i - 1], b = road[i];
        const float t = std::clamp(glm::dot(p - a, b - a) / glm::dot(b - a, b - a), 0.f, 1.f);
        const float distance = glm::distance(p, glm::mix(a, b, t));
        if (distance < off) off = distance, along = way + t * glm::distance(a, b);
        way += glm::distance(a, b);
    }
    vec3 dirt = std::sin(.9f * p.x + 2 * std::sin(.7f * p.y)) * std::sin(1.1f * p.y) > .45f ? rgb(0x9C8C69)
                                                                                            : rgb(0x94845F);
    if (std::abs(off - 1.5f) < .3f) dirt *= .86f + .05f * (std::sin(along * 9) > 0 ? 1 : -1);
    return glm::mix(dirt, green, std::clamp((off - 3.1f - .35f * patch) / .5f, 0.f, 1.f));
}

// Blades in grey, which the light map below gives its colours. It goes on without a seam.
Texture blades() {
    Texture texture(512, 512, vec4(.8f, .8f, .8f, 1));
    Dice dice(5);
    for (int i = 0; i < 26000; ++i) {
        const float shade = dice(.66f, 1), lean = dice(-.5f, .5f);
        const int x = dice(0, 512), y = dice(0, 512), length = dice(4, 13);
        for (int k = 0; k < length; ++k) {
            vec4& pixel = texture.at(int(x + 512 + k * lean) % 512, (y + k) % 512);
            pixel = glm::mix(pixel, vec4(vec3(shade), 1), .55f);
        }
    }
    return texture;
}

Solid sheet(vec2 half, float cell) {
    Solid solid;
    const auto chart = make<Chart>(half * 2.f);
    for (float x = -half.x; x < half.x; x += cell) {
        for (float y = -half.y; y < half.y; y += cell) {
            Face face{{}, {}, chart, &turf};
            for (const vec2 corner :
                 {vec2(x, y), vec2(x + cell, y), vec2(x + cell, y + cell), vec2(x, y + cell)}) {
                face.points.emplace_back(corner, 0);
                face.flat.push_back(corner + half);
            }
            solid.faces.push_back(std::move(face));
        }
    }
    return solid;
}

// A bank round the field, which also stops who would leave it.
Solid bank(vec2 half, Dice& dice) {
    std::vector<vec2> way;
    const auto side = [&](vec2 from, vec2 to) {
        const int steps = glm::distance(from, to) / 6;
        for (int i = 0; i < steps; ++i) way.push_back(glm::mix(from, to, float(i) / steps));
    };
    side({-half.x, -half.y}, {half.x, -half.y});
    side({half.x, -half.y}, half);
    side(half, {-half.x, half.y});
    side({-half.x, half.y}, -half);
    std::vector<std::vector<vec3>> rings(4);
    for (const vec2& p : way) {
        const vec2 out = p / half, away = glm::normalize(vec2(std::pow(out.x, 9.f), std::pow(out.y, 9.f)));
        const float height = dice(1.6f, 3), jitter = dice(-.5f, .5f);
        rings[0].emplace_back(p, -.1f);
        rings[1].emplace_back(p + away * (1.6f + jitter), height);
        rings[2].emplace_back(p + away * (3.6f + jitter), height * dice(.8f, 1.1f));
        rings[3].emplace_back(p + away * 7.f, -.1f);
    }
    Solid solid;
    for (size_t row = 1; row < rings.size(); ++row) {
        for (size_t i = 0; i < way.size(); ++i) {
            const size_t j = (i + 1) % way.size();
            solid.face({rings[row - 1][i], rings[row][i], rings[row][j], rings[row - 1][j]}, turf);
        }
    }
    return solid;
}

ModelFile sky(Texture& picture) {
    // More of the picture for what is near the horizon.
    const auto row = [](float elevation) { return 1 - std::pow((elevation + 8) / 98, .55f); };
    const auto ridge = [](float turn, float seed, float height) {  // low hills with straight flanks
        float sum = 0;
        for (const float waves : {5.f, 11.f, 23.f}) {
            const float t = turn * waves + seed * waves * 1.7f;
            sum += std::abs(2 * (t - std::floor(t)) - 1) / waves * 5;
        }
        return sum * height;
    };
    for (int y = 0; y < picture.height; ++y) {
        const float elevation = std::pow(1 - (y + .5f) / picture.height, 1 / .55f) * 98 - 8;
        for (int x = 0; x < picture.width; ++x) {
            const float turn = (x + .5f) / picture.width;
            const float up = std::pow(std::clamp(elevation / 80, 0.f, 1.f), .55f);
            vec3 color = glm::mix(rgb(0xC3CBC8), rgb(0x6C94B8), up);
            const float cloud = std::sin(turn * 44 + 2 * std::sin(elevation * .31f)) *
                                    std::sin(elevation * .5f + 3 * std::sin(turn * 25.13f)) +
                                .6f * std::sin(turn * 113.1f + elevation * .2f) * std::sin(elevation * 1.1f);
            color = glm::mix(color, rgb(0xE4E6E0),
                             .5f * std::clamp(cloud - .35f, 0.f, .7f) * std::min(1.f, up * 2.5f));
            const struct {
                float seed, height, haze;
            } hills[] = {{.13f, 3.2f, .72f}, {.57f, 2.4f, .52f}, {.31f, 1.7f, .34f}};
            for (const auto& hill : hills) {
                const float top = ridge(turn, hill.seed, hill.height);
                const float covered = std::clamp((top - elevation) / .12f + .5f, 0.f, 1.f);
                const float slope = (ridge(turn + .005f, hill.seed, hill.height) - top) / hill.height;
                const vec3 green =
                    glm::mix(rgb(0x66774A), rgb(0x8A9560), std::clamp(.5f + slope * 6, 0.f, 1.f));
                color = glm::mix(color, glm::mix(green, haze, hill.haze), covered);
            }
            if (elevation < 0)
                color = glm::mix(grass * 1.1f, haze, std::clamp(.55f + elevation / 16, .2f, .55f));
            picture.at(x, y) = vec4(color, 1);
        }
    }
    ModelFile model;
    model.materials = {{"sky", {{QXChunk::HIERARCHY_DIFFUSE, "sky.png"}}}};
    ModelFile::Mesh mesh;
    mesh.name = "sky";
    mesh.culling = QXChunk::TRIANGLE_CULLING_NONE;
    constexpr int columns = 32;
    const std::array elevations{-8.f, -4.f, 0.f, 2.f, 4.f, 7.f, 11.f, 17.f, 26.f, 40.f, 60.f, 90.f};
    for (size_t i = 0; i < elevations.size(); ++i) {
        for (int k = 0; k <= columns; ++k) {
            const float turn = glm::two_pi<float>() * k / columns,
                        high = elevations[i] * glm::pi<float>() / 180;
            const vec3 way(std::cos(high) * std::sin(turn), std::sin(high), std::cos(high) * std::cos(turn));
            mesh.vertices.push_back({way * 900.f, -way, {float(k) / columns, row(elevations[i])}, vec2(0)});
            if (i == 0 || k == 0) continue;
            const uint16_t d = mesh.vertices.size() - 1, c = d - 1, b = d - columns - 1, a = b - 1;
            mesh.indices.insert(mesh.indices.end(), {a, b, c, b, d, c});
        }
    }
    model.meshes = {mesh};
    return model;
}

// The drawing from which the game knows what stands where, 10 units a metre.
class Layout {
public:
    explicit Layout(vec2 half) : _half(half) {
        shape("#FF0000", {{-.5f, -.5f}, {.5f, -.5f}, {.5f, .5f}, {-.5f, .5f}});
    }
    void shape(const std::string& color, const std::vector<vec2>& points, const std::string& id = "") {
        _text += "<polygon fill=\"" + color + "\"" + (id.empty() ? "" : " id=\"" + id + "\"") + " points=\"";
        for (const vec2& p : points) {
            char pair[40];
            std::snprintf(pair, sizeof pair, "%.1f,%.1f ", (p.x + _half.x) * 10, (_half.y - p.y) * 10);
            _text += pair;
        }
        _text += "\"/>\n";
    }
    void disc(const std::string& color, vec2 at, float radius, const std::string& id = "") {
        std::vector<vec2> points;
        for (int i = 0; i < 8; ++i) {
            const float turn = i * glm::quarter_pi<float>();
            points.push_back(at + radius * vec2(std::cos(turn), std::sin(turn)));
        }
        shape(color, points, id);
    }
    std::string text() const { return "<svg xmlns=\"http://www.w3.org/2000/svg\">\n" + _text + "</svg>\n"; }

private:
    vec2 _half;
    std::string _text;
};

vec2 place(const Json& pair) { return {pair[0].number(), pair[1].number()}; }

// Calls with an entry's place and turn, then with those for the other team.
template <class Visit>
void bothTeams(const Json& list, Visit visit) {
    for (const Json& entry : list.array()) {
        const Json& at = entry.isArray() ? entry : entry["at"];
        const float turn = radians(entry.isArray() ? entry[2] : entry["turn"]);
        visit(entry, place(at), turn, false);
        visit(entry, -place(at), turn + glm::pi<float>(), true);
    }
}

}  // namespace

void makeField(const std::string& name, const Json& plan, const Ship& ship) {
    const vec2 half = place(plan["size"]) / 2.f;
    const std::string models = "assets/model/scene/" + name + "/",
                      textures = "assets/texture/scene/" + name + "/";
    const auto ours = [](vec2 p) { return vec2(p.y, -p.x); };  // forward and left of a place on the map
    Dice dice(7);
    Layout layout(half);
    Solid things;
    Foliage plants("plants");

    bothTeams(plan["cover"], [&](const Json& item, vec2 at, float turn, bool) {
        const std::string& kind = item["kind"].text();
        const Json& size = item["size"];
        const auto number = [&](size_t i) {
            return float(size.isArray() ? size[i].number() : size.number());
        };
        const Cover cover = kind == "ruin" ? ruin(number(0), number(1), number(2), dice)
                            : kind == "container"
                                ? container(item["color"].text() == "teal" ? teal : orange, number(0))
                            : kind == "barrier" ? barrier(number(0), dice)
                                                : sandbags(number(0), dice);
        things.put(cover.solid, vec3(ours(at), 0), -turn);
        for (const auto& wall : cover.walls) {
            std::vector<vec2> points;
            for (const vec2& p : wall) {
                const float forward = p.x * std::cos(turn) + p.y * std::sin(turn);
                const float left = p.y * std::cos(turn) - p.x * std::sin(turn);
                points.push_back(at + vec2(-left, forward));
            }
            layout.shape(cover.color, points);
        }
    });
    bothTeams(plan["trees"], [&](const Json& tree, vec2 spot, float, bool) {
        const vec3 at(ours(spot), 0);
        const float height = tree[2].number();
        things.turn({{0, .22}, {height * .55, .11}}, at, 2, trunk, 7);
        for (const vec4& crown :
             {vec4(0, 0, .46f, 1.7f), vec4(.8f, .4f, .4f, 1.2f), vec4(-.7f, .5f, .44f, 1.3f),
              vec4(0, -.8f, .42f, 1.2f), vec4(.1f, .1f, .68f, 1.2f)})
            plants.bush(at + vec3(crown.x, crown.y, height * crown.z), crown.w, 80, .9f, dice);
        if (std::abs(at.x) < half.y && std::abs(at.y) < half.x) layout.disc("#FFFFFF", spot, .3f);
    });
    int bushes = 0;
    bothTeams(plan["bushes"], [&](const Json& bush, vec2 at, float, bool) {
        const std::string id = std::to_string(++bushes);
        const float radius = bush[2].number();
        Foliage leaves("cao_" + id);
        leaves.bush(vec3(0), radius * .62f, 260, .75f, dice);
        for (int i = 0; i < 5; ++i) {
            const float turn = i * glm::two_pi<float>() / 5 + dice(-.3f, .3f);
            leaves.bush(vec3(std::cos(turn), std::sin(turn), 0) * radius * .58f, radius * dice(.38f, .52f),
                        130, .8f, dice);
        }
        ModelFile model;
        model.materials = {
            {"leaves", {{QXChunk::HIERARCHY_DIFFUSE, "\\texture\\scene\\common\\leaves.png"}}}};
        model.meshes = leaves.meshes;
        ship(models + "Brushwood/cao_" + id + ".QXM", model.write());
        plants.shadow.put(leaves.shadow, vec3(ours(at), 0));
        layout.disc("#D6ADFF", at, radius, id);
        layout.disc("#5C29FF", at, .2f, id);
    });
    std::vector<vec2> road;
    for (const Json& point : plan["road"].array()) road.push_back(ours(place(point)));
    for (int i = 0; i < 1500; ++i) {
        const vec2 at = ours({dice(-half.x, half.x), dice(-half.y, half.y)});
        const vec3 color = ground(at, road);
        if (color.g > color.r) plants.tuft({at, 0}, dice);
    }
    const vec2 edge = ours(half);
    const Solid wall = bank({std::abs(edge.x), std::abs(edge.y)}, dice);
    things.put(wall);

    std::vector<Ray> light = sunLight(sun, vec3(1.1f, .98f, .76f), 12);
    for (const Ray& ray :
         skyLight(70, [](vec3 from) { return from.z > 0 ? vec3(.42f, .5f, .62f) : vec3(.1f, .09f, .06f); }))
        light.push_back(ray);
    const Atlas objects({&things}, 2048, light, {&plants.shadow});
    const Solid floor = sheet(glm::ceil((glm::abs(edge) + 45.f) / 8.f) * 8.f, 8);
    const Atlas earth({&floor}, 2048, light, {&things, &plants.shadow});

    ModelFile model;
    model.materials = {
        {"things", {{QXChunk::HIERARCHY_DIFFUSE, "things.png"}}},
        {"ground", {{QXChunk::HIERARCHY_DIFFUSE, "blades.png"}, {QXChunk::HIERARCHY_AMBIENT, "ground.png"}}},
        {"plants", {{QXChunk::HIERARCHY_DIFFUSE, "\\texture\\scene\\common\\leaves.png"}}}};
    model.meshes = plants.meshes;
    model.meshes.push_back(objects.mesh(0, "things"));
    ModelFile::Mesh meadow = earth.mesh(0, "ground");
    meadow.material = 1;
    for (auto& vertex : meadow.vertices) {
        vertex.st = vertex.uv;
        vertex.uv = vec2(vertex.position.x, vertex.position.z) / 6.f;
    }
    model.meshes.push_back(meadow);
    ship(models + name + ".QXM", model.write());

    ship(textures + "things.atf",
         objects
             .paint([&](const Atlas::Spot& spot) {
                 vec3 color =
                     &spot.paint == &turf ? ground({spot.at.x, spot.at.y}, {}) * .95f : spot.paint.color;
                 const float wear = std::sin(3.1f * spot.at.x + std::sin(2.3f * spot.at.z)) *
                                    std::sin(2.7f * spot.at.y + std::sin(1.7f * spot.at.x));
                 color *= 1 + .07f * wear;
                 if (spot.edge) color *= 1.12f;
                 return vec4(color * spot.light, 1);
             })
             .png());
    Texture colors = earth.paint([&](const Atlas::Spot& spot) {
        return vec4(ground({spot.at.x, spot.at.y}, road) * spot.light / 1.6f, 1);
    });
    ship(textures + "ground.atf", colors.png());
    ship(textures + "blades.atf", blades().png());
    ship("assets/texture/scene/common/leaves.atf", Foliage::greens().png());

    Texture heaven(2048, 512);
    ship(models + name + "_sky.QXM", sky(heaven).write());
    ship(textures + "sky.atf", heaven.png());

    const float w = half.x, h = half.y, thick = 4;
    for (const vec4& side :
         {vec4(-w - thick, -h - thick, w + thick, -h), vec4(-w - thick, h, w + thick, h + thick),
          vec4(-w - thick, -h, -w, h), vec4(w, -h, w + thick, h)})
        layout.shape("#FFFFFF", {{side.x, side.y}, {side.z, side.y}, {side.z, side.w}, {side.x, side.w}});
    bothTeams(plan["spawns"], [&](const Json&, vec2 at, float turn, bool blue) {
        const vec2 ahead(std::sin(turn), std::cos(turn)), right(ahead.y, -ahead.x);
        layout.shape(blue ? "#FF00FF" : "#FFFF00",
                     {at - ahead - right * .6f, at - ahead + right * .6f, at + ahead});
    });
    bothTeams(plan["props"], [&](const Json&, vec2 at, float, bool) { layout.disc("#00FF00", at, .5f); });
    int points = 0;
    for (const Json& point : plan["points"].array())
        layout.disc("#FFAB00", place(point), .5f, "point_" + std::to_string(++points));
    ship(models + name + ".svg", span(layout.text()));

    char fog[200];
    const vec3 air = haze * 255.f;
    std::snprintf(
        fog, sizeof fog,
        "<map><fog colorR=\"%.0f\" colorG=\"%.0f\" colorB=\"%.0f\" start=\"%g\" distance=\"%g\"/></map>\n",
        air.r, air.g, air.b, plan["fog"][0].number(), plan["fog"][1].number());
    ship(models + name + ".xml", span(fog));
}
