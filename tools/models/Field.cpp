#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>

#include "Atlas.h"
#include "Cover.h"
#include "Foliage.h"
#include "Outdoors.h"
#include "Recipes.h"
#include "Snapshot.h"

// Recipes speak of the map as the physics do: x to the right, y up on the sheet, turns clockwise in degrees.
// To be fair, whatever stands somewhere stands there for the other team, too, seen from its side.

namespace {

const Paint trunk{rgb(0x5B4733)};

float radians(const Json& degrees) { return float(degrees.number()) * glm::pi<float>() / 180; }
vec2 place(const Json& pair) { return {pair[0].number(), pair[1].number()}; }
vec2 ours(vec2 p) { return {p.y, -p.x}; }  // how far forward and left a place of the map lies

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

// Blades in grey, which lighten and darken the ground's colours as a light map does: half grey changes
// nothing. It goes on without a seam.
Texture blades() {
    Texture texture(512, 512, vec4(.5f, .5f, .5f, 1));
    Dice dice(5);
    for (int i = 0; i < 26000; ++i) {
        const float shade = dice(.41f, .62f), lean = dice(-.5f, .5f);
        const int x = dice(0, 512), y = dice(0, 512), length = dice(4, 13);
        for (int k = 0; k < length; ++k) {
            vec4& pixel = texture.at(int(x + 512 + k * lean) % 512, (y + k) % 512);
            pixel = glm::mix(pixel, vec4(vec3(shade), 1), .55f);
        }
    }
    return texture;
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

class Field {
public:
    // A coarse one is made fast, with textures half as fine for each step.
    Field(const std::string& name, const Json& plan, const Ship& ship, int coarse = 1)
        : _models("assets/model/scene/" + name + "/"),
          _textures("assets/texture/scene/" + name + "/"),
          _plan(plan),
          _ship(ship),
          _coarse(coarse),
          _half(place(plan["size"]) / 2.f),
          _layout(_half) {
        for (const Json& point : plan["road"].array()) _road.push_back(ours(place(point)));
        _light = sunLight(sun, vec3(1.05f, .92f, .68f), 12 / coarse);
        const auto above = [](vec3 from) {
            return from.z > 0 ? vec3(.58f, .64f, .72f) : vec3(.3f, .27f, .2f);
        };
        for (const Ray& ray : skyLight(70 / coarse, above)) _light.push_back(ray);
    }

    void make(const std::string& name) {
        build();
        for (const char* folder : {"", "Brushwood/"})
            _ship(_textures + folder + "leaves.atf", Foliage::greens().png());
        _ship(_textures + "things.atf", paintThings().png());
        _ship(_textures + "ground.atf", paintGround().png());
        _ship(_textures + "blades.atf", blades().png());
        _ship(_models + name + ".QXM", _model.write());

        Texture heaven(2048, 512);
        _ship(_models + name + "_sky.QXM", sky(heaven).write());
        _ship(_textures + "sky.atf", heaven.png());
        mark();
        _ship(_models + name + ".svg", span(_layout.text()));
        _ship(_models + name + ".xml", span(fog()));
    }

    // What one sees from where the recipe says: [right, up on the sheet, height], and to where.
    Texture card(int width, int height) {
        build();
        const Texture things = paintThings(), ground = paintGround(), grass = blades(),
                      leaves = Foliage::greens();
        Texture heaven(1024, 256);
        const ModelFile air = sky(heaven);

        const auto spot = [](const Json& at) { return vec3(at[0].number(), at[2].number(), at[1].number()); };
        const vec3 eye = spot(_plan["card"][0]);
        Snapshot photo(width, height, eye, spot(_plan["card"][1]), 42);
        for (const auto& mesh : air.meshes)
            photo.add(mesh,
                      [&](const Snapshot::Spot& spot) { return vec4(vec3(sample(heaven, spot.uv)), 1); });
        const float start = _plan["fog"][0].number(), distance = _plan["fog"][1].number();
        for (const auto* meshes : {&_model.meshes, &_bushMeshes}) {
            for (const auto& mesh : *meshes) {
                const Texture& paint = mesh.material == 0 ? things : mesh.material == 1 ? ground : leaves;
                photo.add(mesh, [&](const Snapshot::Spot& spot) {
                    vec3 color(sample(paint, spot.uv));
                    const float far = glm::distance(eye, spot.at);
                    if (mesh.material == 1)  // the blades are too small to be seen from afar
                        color *=
                            glm::mix(2.f * vec3(sample(grass, spot.st)), vec3(1), std::min(1.f, far / 40));
                    return vec4(glm::mix(color, haze, std::clamp((far - start) / distance, 0.f, .7f)), 1);
                });
            }
        }
        return photo.picture();
    }

private:
    void build() {
        bothTeams(_plan["cover"], [this](const auto&... entry) { cover(entry...); });
        bothTeams(_plan["trees"], [this](const auto&... entry) { tree(entry...); });
        bothTeams(_plan["bushes"], [this](const auto&... entry) { bush(entry...); });
        for (int i = 0; i < 1500; ++i) {
            const vec2 at = ours({_dice(-_half.x, _half.x), _dice(-_half.y, _half.y)});
            const vec3 color = ground(at, _road);
            if (color.g > color.r) _plants.tuft({at, 0}, _dice);
        }
        _things[0].put(bank(glm::abs(ours(_half)), _dice));

        _model.materials = {
            {"things", {{QXChunk::HIERARCHY_DIFFUSE, "things.png"}}},
            {"ground",
             {{QXChunk::HIERARCHY_DIFFUSE, "ground.png"}, {QXChunk::HIERARCHY_AMBIENT, "blades.png"}}},
            {"plants", {{QXChunk::HIERARCHY_DIFFUSE, "leaves.png"}}}};
        _model.meshes = _plants.meshes;
    }

    void cover(const Json& item, vec2 at, float turn, bool opposite) {
        const std::string& kind = item["kind"].text();
        const Json& size = item["size"];
        const auto number = [&](size_t i) { return float(size[i].number()); };
        const Cover cover = kind == "ruin"        ? ruin(number(0), number(1), number(2), _dice)
                            : kind == "container" ? container(item["color"].text() == "teal", size.number())
                            : kind == "barrier"   ? barrier(size.number(), _dice)
                                                  : sandbags(size.number(), _dice);
        _things[opposite].put(cover.solid, vec3(ours(at), 0), -turn);
        for (const auto& wall : cover.walls) {
            std::vector<vec2> points;
            for (const vec2& p : wall) {
                const float forward = p.x * std::cos(turn) + p.y * std::sin(turn);
                const float left = p.y * std::cos(turn) - p.x * std::sin(turn);
                points.push_back(at + vec2(-left, forward));
            }
            _layout.shape(cover.color, points);
        }
    }

    void tree(const Json& item, vec2 spot, float, bool opposite) {
        const vec3 at(ours(spot), 0);
        const float height = item[2].number();
        _things[opposite].turn({{0, .22}, {height * .55, .11}}, at, 2, trunk, 7);
        for (const vec4& crown :
             {vec4(0, 0, .46f, 1.7f), vec4(.8f, .4f, .4f, 1.2f), vec4(-.7f, .5f, .44f, 1.3f),
              vec4(0, -.8f, .42f, 1.2f), vec4(.1f, .1f, .68f, 1.2f)})
            _plants.bush(at + vec3(crown.x, crown.y, height * crown.z), crown.w, 80, .9f, _dice);
        if (glm::all(glm::lessThan(glm::abs(spot), _half))) _layout.disc("#FFFFFF", spot, .3f);
    }

    // Each has a model of its own, which fades while the player hides in it.
    void bush(const Json& item, vec2 at, float, bool) {
        const std::string id = std::to_string(++_bushes);
        const float radius = item[2].number();
        Foliage leaves("cao_" + id);
        leaves.bush(vec3(0), radius * .62f, 260, .75f, _dice);
        for (int i = 0; i < 5; ++i) {
            const float turn = i * glm::two_pi<float>() / 5 + _dice(-.3f, .3f);
            const vec3 side = vec3(std::cos(turn), std::sin(turn), 0) * radius * .58f;
            leaves.bush(side, radius * _dice(.38f, .52f), 130, .8f, _dice);
        }
        ModelFile model;
        model.materials = {{"leaves", {{QXChunk::HIERARCHY_DIFFUSE, "leaves.png"}}}};
        model.meshes = leaves.meshes;
        _ship(_models + "Brushwood/cao_" + id + ".QXM", model.write());
        for (ModelFile::Mesh mesh : leaves.meshes) {
            mesh.material = 2;
            mesh.transform = glm::translate(mat4(1), vec3(at.x, 0, at.y));
            _bushMeshes.push_back(std::move(mesh));
        }
        _plants.shadow.put(leaves.shadow, vec3(ours(at), 0));
        _layout.disc("#D6ADFF", at, radius, id);
        _layout.disc("#5C29FF", at, .2f, id);
    }

    Texture paintThings() {
        const Atlas atlas({&_things[0], &_things[1]}, 2048 / _coarse, _light, {&_plants.shadow});
        for (const int side : {0, 1}) _model.meshes.push_back(atlas.mesh(side, "things"));
        return atlas.paint([](const Atlas::Spot& spot) {
            const vec3& p = spot.at;
            const float wear =
                std::sin(3.1f * p.x + std::sin(2.3f * p.z)) * std::sin(2.7f * p.y + std::sin(1.7f * p.x));
            const vec3 color = &spot.paint == &turf ? ground(vec2(p), {}) : spot.paint.color;
            return vec4(color * (1 + .07f * wear) * (spot.edge ? 1.12f : 1) * spot.light, 1);
        });
    }

    // Its colours with the shadows on them, and near the eye blades of grass.
    Texture paintGround() {
        Solid floor;
        floor.sheet(glm::ceil((glm::abs(ours(_half)) + 45.f) / 8.f) * 8.f, 8, turf);
        const Atlas atlas({&floor}, 2048 / _coarse, _light, {&_things[0], &_things[1], &_plants.shadow});
        ModelFile::Mesh mesh = atlas.mesh(0, "ground");
        mesh.material = 1;
        for (auto& vertex : mesh.vertices) vertex.st = vec2(vertex.position.x, vertex.position.z) / 6.f;
        _model.meshes.push_back(mesh);
        return atlas.paint([this](const Atlas::Spot& spot) {
            // Who hides in a bush sees the ground below it.
            return vec4(ground(vec2(spot.at), _road) * glm::max(spot.light, .3f * spot.whole), 1);
        });
    }

    void mark() {
        const float w = _half.x, h = _half.y, thick = 4;
        for (const vec4& side :
             {vec4(-w - thick, -h - thick, w + thick, -h), vec4(-w - thick, h, w + thick, h + thick),
              vec4(-w - thick, -h, -w, h), vec4(w, -h, w + thick, h)})
            _layout.shape("#FFFFFF",
                          {{side.x, side.y}, {side.z, side.y}, {side.z, side.w}, {side.x, side.w}});
        bothTeams(_plan["spawns"], [this](const Json&, vec2 at, float turn, bool blue) {
            const vec2 ahead(std::sin(turn), std::cos(turn)), right(ahead.y, -ahead.x);
            _layout.shape(blue ? "#FF00FF" : "#FFFF00",
                          {at - ahead - right * .6f, at - ahead + right * .6f, at + ahead});
        });
        bothTeams(_plan["props"],
                  [this](const Json&, vec2 at, float, bool) { _layout.disc("#00FF00", at, .5f); });
        int points = 0;
        for (const Json& point : _plan["points"].array())
            _layout.disc("#FFAB00", place(point), .5f, "point_" + std::to_string(++points));
    }

    std::string fog() const {
        char text[200];
        const vec3 air = haze * 255.f;
        std::snprintf(text, sizeof text,
                      "<map><fog colorR=\"%.0f\" colorG=\"%.0f\" colorB=\"%.0f\" start=\"%g\" "
                      "distance=\"%g\"/></map>\n",
                      air.r, air.g, air.b, _plan["fog"][0].number(), _plan["fog"][1].number());
        return text;
    }

    const std::string _models, _textures;
    const Json& _plan;
    const Ship& _ship;
    const int _coarse;
    const vec2 _half;
    Layout _layout;
    Dice _dice{7};
    std::vector<vec2> _road;
    std::vector<Ray> _light;
    std::array<Solid, 2> _things;  // of either half, since one mesh cannot hold all
    Foliage _plants{"plants", 2};
    int _bushes = 0;
    std::vector<ModelFile::Mesh> _bushMeshes;
    ModelFile _model;
};

}  // namespace

void makeField(const std::string& name, const Json& plan, const Ship& ship) {
    Field(name, plan, ship).make(name);
}

Texture mapCard(const Json& plan, int width, int height) {
    const Ship nowhere = [](const std::string&, Span) {};
    return Field("", plan, nowhere, 2).card(width, height);
}
