#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <glm/gtc/noise.hpp>
#include <map>

#include "Atlas.h"
#include "Camouflage.h"
#include "CloseUp.h"
#include "Cover.h"
#include "Film.h"
#include "Foliage.h"
#include "Ground.h"
#include "Landmark.h"
#include "Outdoors.h"
#include "Recipes.h"
#include "Snapshot.h"
#include "Tree.h"

// Recipes speak of the map as the physics do: x to the right, y up on the sheet, turns clockwise in degrees.
// To be fair, whatever stands somewhere stands there for the other team, too, seen from its side.

namespace {

float radians(const Json& degrees) { return float(degrees.number()) * glm::pi<float>() / 180; }
vec2 place(const Json& pair) { return {pair[0].number(), pair[1].number()}; }
vec2 ours(vec2 p) { return {p.y, -p.x}; }  // how far forward and left a place of the map lies
vec2 theirs(vec2 p) { return {-p.y, p.x}; }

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

// Hills round the field, or the steps of a quarry, which hide where the ground ends. A river cuts through.
struct Bank {
    Solid solid;
    std::vector<vec3> crest, slope;  // where trees and where low plants may stand
};
Bank bank(vec2 half, bool quarried, const Ground& ground, Dice& dice) {
    std::vector<vec2> way;
    const auto side = [&](vec2 from, vec2 to) {
        const int steps = glm::distance(from, to) / 8;
        for (int i = 0; i < steps; ++i) way.push_back(glm::mix(from, to, float(i) / steps));
    };
    side({-half.x, -half.y}, {half.x, -half.y});
    side({half.x, -half.y}, half);
    side(half, {-half.x, half.y});
    side({-half.x, half.y}, -half);
    using Profile = std::vector<vec2>;  // how far out, how high
    const Profile profile = quarried ? Profile{{0, 0}, {.8, 4}, {5, 4}, {6, 8}, {10, 8}, {11, 12}, {22, 12.5}}
                                     : Profile{{0, 0}, {3, .3}, {8.5, 2.3}, {17, 6.6}, {27, 8.4}};
    Bank bank;
    std::vector<std::vector<vec3>> rings(profile.size());
    for (const vec2& p : way) {
        const vec2 out = p / half, away = glm::normalize(vec2(std::pow(out.x, 9.f), std::pow(out.y, 9.f)));
        // A quarry's walls were cut block by block, each to a height and a depth of its own.
        const glm::ivec2 block(glm::floor((p + 500.f) / 26.f));
        const float swell = quarried ? .8f + .55f * chance(block, 62)
                                     : 1.1f + .25f * std::sin(p.x * .07f + p.y * .05f) + dice(-.12f, .12f);
        const float deep = quarried ? 4.5f * chance(block, 63) : 0;
        for (size_t row = 0; row < profile.size(); ++row) {
            const vec2 at = p + away * (profile[row].x + deep + (row ? dice(-.35f, .35f) : 0));
            const float dry = std::clamp((ground.toWater(theirs(at)) - 5) / 16, 0.f, 1.f);
            rings[row].emplace_back(at, row ? profile[row].y * swell * dry + .02f : -.1f);
        }
        const float up = dice();
        const size_t row = rings.size() - (quarried ? 2 : 3);
        bank.crest.push_back(glm::mix(rings[row].back(), rings[row + 1].back(), up));
        for (const size_t low : {1, quarried ? 3 : 2})
            bank.slope.push_back(glm::mix(rings[low].back(), rings[low + 1].back(), dice()));
    }
    for (size_t row = 1; row < rings.size(); ++row) {
        for (size_t i = 0; i < way.size(); ++i) {
            const size_t j = (i + 1) % way.size();
            bank.solid.face({rings[row - 1][i], rings[row][i], rings[row][j], rings[row - 1][j]},
                            quarried && row + 1 < rings.size() ? rock : turf);
        }
    }
    return bank;
}

// The game draws only the tiles that are in view, and "small" ones only from near.
std::vector<ModelFile::Mesh> tiled(const std::vector<ModelFile::Mesh>& meshes) {
    std::map<std::array<int, 4>, ModelFile::Mesh> tiles;  // by kind, material and place
    for (const ModelFile::Mesh& mesh : meshes) {
        const bool isSmall = mesh.name.starts_with("small");
        const float Tile = isSmall ? 40 : 80;
        std::map<std::pair<const ModelFile::Mesh*, uint16_t>, uint16_t> moved;
        for (size_t first = 0; first < mesh.indices.size(); first += 3) {
            const vec3 at = glm::floor(mesh.vertices[mesh.indices[first]].position / Tile);
            auto& tile = tiles
                             .try_emplace({isSmall, mesh.material, int(at.x), int(at.z)},
                                          ModelFile::Mesh{.name = mesh.name,
                                                          .material = mesh.material,
                                                          .culling = mesh.culling,
                                                          .turnsToEye = mesh.turnsToEye})
                             .first->second;
            for (size_t i = first; i < first + 3; ++i) {
                const auto [index, fresh] = moved.try_emplace({&tile, mesh.indices[i]}, tile.vertices.size());
                if (fresh) {
                    tile.vertices.push_back(mesh.vertices[mesh.indices[i]]);
                    if (!mesh.colors.empty()) tile.colors.push_back(mesh.colors[mesh.indices[i]]);
                }
                tile.indices.push_back(index->second);
            }
        }
    }
    std::vector<ModelFile::Mesh> all;
    for (auto& [key, tile] : tiles) all.push_back(std::move(tile));
    return all;
}

constexpr float Lower = 1.7f;

enum Material { OfThings, OfPlants, OfBank, OfGround };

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
          _hour(hourNamed(plan["hour"].text())),
          _half(place(plan["size"]) / 2.f),
          _layout(_half),
          _ground(plan["strokes"], theirs(vec2(_hour.sun))) {
        _light = sunLight(_hour.sun, _hour.sunshine, 12 / coarse, .012f);
        const auto above = [this](vec3 from) {
            return from.z > 0 ? glm::mix(_hour.low, _hour.high, from.z) : _hour.below;
        };
        // Shadows on the ground are those of a sun that stands lower: they draw it from side to side.
        _late = sunLight({vec2(_hour.sun) * Lower, _hour.sun.z}, Lower * _hour.sunshine, 12 / coarse, .014f);
        for (const Ray& ray : skyLight(48 / coarse, above)) _light.push_back(ray), _late.push_back(ray);
        for (const Json& cloud : plan["clouds"].array()) {
            for (const float side : {1.f, -1.f}) _clouds.emplace_back(side * place(cloud), cloud[2].number());
        }
    }

    void make(const std::string& name) {
        build();
        _ship(_textures + "things.atf", paintThings().png(true));
        _ship(_textures + "bank.atf", paintBank().png(true));
        _ship(_textures + "ground.atf", paintGround().png(true));
        _ship(_textures + "nearby.atf", nearby().png(true));
        const ModelFile::Mesh floor = std::move(_model.meshes.back());
        _model.meshes.pop_back();
        for (ModelFile::Mesh& mesh : _model.meshes) {
            if (mesh.material != OfPlants) continue;
            mesh.takeColors(greens());
            const bool isGrass = mesh.name.starts_with("small");
            for (size_t i = 0; i < mesh.colors.size(); ++i) {
                const vec3& at = mesh.vertices[i].position;
                const vec3 color = shaded(vec3(mesh.colors[i]), {at.x, at.z});
                const bool isFoot = mesh.vertices[i].st.y > .99f;  // the lower edge of the leaves' picture
                const vec3 shown = isFoot ? soilAt(at) : isGrass ? grown(color, at) : color;
                mesh.colors[i] = vec4(outside(shown, at), 1);
            }
        }
        _model.meshes = tiled(_model.meshes);
        // Last, since much of it is hidden by then.
        _model.meshes.push_back(floor);
        _ship(_models + name + ".QXM", _model.write());

        Texture heaven(4096, 512);
        _ship(_models + name + "_sky.QXM", sky(heaven, _hour, hills()).write());
        _ship(_textures + "sky.atf", heaven.png());
        mark();
        _ship(_models + name + ".svg", span(_layout.text()));
        _ship(_textures + "turf.atf", meadow().png(true));
        // Tanks stay clear of the ground in the shade, too.
        for (vec4& spot : _sunny.pixels) spot = glm::mix(spot / std::max(1.f, spot.a), vec4(1), .38f);
        _ship(_textures + "sun.atf", _sunny.png());
        _ship(_models + name + ".xml", span(air()));
        _ship(_models + "sun.xml", span(sun()));
    }

    // What one sees from where the recipe says: [right, up on the sheet, height], and to where.
    Texture card(int width, int height) {
        build();
        const Texture paints[]{paintThings(), greens(), paintBank(), paintGround()},
            floor = nearby(), leaves = Foliage::picture();
        Texture heaven(4096, 512);
        const ModelFile air = sky(heaven, _hour, hills());

        const auto spot = [](const Json& at) { return vec3(at[0].number(), at[2].number(), at[1].number()); };
        const vec3 eye = spot(_plan["card"][0]);
        Snapshot photo(width, height, eye, spot(_plan["card"][1]), 42);
        photo.add(air.meshes[0],
                  [&](const Snapshot::Spot& spot) { return vec4(vec3(sample(heaven, spot.uv)), 1); });
        const float start = _plan["fog"][0].number(), distance = _plan["fog"][1].number();
        for (const auto* meshes : {&_model.meshes, &_bushMeshes}) {
            for (const auto& mesh : *meshes) {
                const Texture& paint = paints[mesh.material];
                photo.add(mesh, [&](const Snapshot::Spot& spot) {
                    const vec4 whole = sample(paint, spot.uv);
                    vec3 color(whole);
                    if (mesh.material == OfPlants) {
                        const vec4 leaf = sample(leaves, spot.st);
                        if (leaf.a < .5f) return vec4(0);
                        color = outside(color * vec3(leaf), spot.at);
                    }
                    const float far = glm::distance(eye, spot.at);
                    // What is near frames the light in which one would meet.
                    color *= glm::mix(vec3(.5f, .52f, .64f), vec3(1.12f, 1.08f, 1),
                                      glm::smoothstep(20.f, 70.f, far));
                    if (mesh.material != OfPlants)  // what is too small is not seen from afar
                        color = glm::mix(seenFromNear(whole, sample(floor, spot.st)), color,
                                         std::min(1.f, far / 40));
                    return vec4(glm::mix(color, _hour.haze, std::clamp((far - start) / distance, 0.f, .7f)),
                                1);
                });
            }
        }
        Texture picture = photo.picture();
        // From so high one sees past the hills into the valleys behind them.
        const vec3 valley = glm::mix(_hour.haze, grass, .35f);
        for (vec4& spot : picture.pixels) spot = vec4(glm::mix(valley, vec3(spot), spot.a), 1);
        return picture;
    }

private:
    void build() {
        bothTeams(_plan["cover"], [this](const auto&... entry) { cover(entry...); });
        bothTeams(_plan["trees"], [this](const auto&... entry) { tree(entry...); });
        bothTeams(_plan["bushes"], [this](const auto&... entry) { bush(entry...); });
        // Grass that is higher than the rest grows where the ground changes and at the foot of the hills, and
        // leaves its big shapes alone.
        for (int i = 0, tries = 0; i < 284 && tries < 20000; ++tries) {
            const vec2 at = anywhere();
            const vec2 inside = _half - glm::abs(at);
            if (inBush(at) > 0) continue;
            const float wall = toWall(at);
            if (tries % 200 == 0 ? _ground.isGrass(at)
                                 : _ground.isRim(at) || std::min(inside.x, inside.y) < .7f ||
                                       (wall > .2f && wall < .7f && !_ground.isWayside(at)))
                clump(at, i % 6 == 0 ? i / 6 % 4 : -1), ++i;
        }
        for (int i = 0; i < 2500; ++i) {
            const vec2 at = anywhere();
            if (_ground.isWayside(at)) _litter.put(litter(_dice), {ours(at), 0}, _dice(0, 6.28f));
        }
        for (const Json& sight : _plan["sights"].array()) {
            const vec2 at = place(sight["at"]);
            _things[at.y > 0].put(landmark(sight["kind"].text()), {ours(at), 0}, -radians(sight["turn"]), 10);
        }
        Dice woods(2);  // which stay as they are, whatever changes on the field
        Bank hills = bank(glm::abs(ours(_half)), _plan["quarried"].boolean(), _ground, woods);
        _bank = std::move(hills.solid);
        // Here and there they stand in a row, as people plant poplars.
        for (size_t i = 0; i < hills.crest.size(); ++i) {
            const vec3& at = hills.crest[i];
            const bool row = i / 6 % 4 == 1;
            // In groves, which leave both teams the view straight ahead.
            const float grove = std::abs(at.y) < 34 ? .1f : glm::simplex(vec2(at) / 50.f) > 0 ? 1.5f : .3f;
            if (at.z < 3 || (!row && woods() > grove * _plan["wooded"].number())) continue;
            const Tree kind = this->hills() != Hills::Peaks ? Tree::Far : i % 3 ? Tree::Fir : Tree::Far;
            Dice shape(i);  // what each looks like moves no other
            grow(_plants, row ? Tree::Poplar : kind, at, woods(8, 13.5f) + 2 * row, 0, shape);
            if (row) _poplars.emplace_back(at);
        }
        // Hedges stand between the fields, and only on the steps of a quarry.
        for (size_t i = 3; i < hills.slope.size(); i += 2) {
            for (int tries = 0; tries < 18; ++tries) {
                const float along = woods(), up = woods(0, 1.3f);
                const vec3 at = glm::mix(glm::mix(hills.slope[i - 3], hills.slope[i - 1], along),
                                         glm::mix(hills.slope[i - 2], hills.slope[i], along),
                                         _plan["quarried"].boolean() ? std::floor(up) : up);
                if (at.z > .5f && Ground::isHedge(theirs(vec2(at)))) scrub(_plants, at, -vec2(at), woods);
            }
        }
        _shade = _plants.shadow;

        _model.materials = {
            {"things",
             {{QXChunk::HIERARCHY_DIFFUSE, "things.png"}, {QXChunk::HIERARCHY_AMBIENT, "nearby.png"}}},
            {"plants", Foliage::textures},
            {"bank", {{QXChunk::HIERARCHY_DIFFUSE, "bank.png"}, {QXChunk::HIERARCHY_AMBIENT, "nearby.png"}}},
            {"ground",
             {{QXChunk::HIERARCHY_DIFFUSE, "ground.png"}, {QXChunk::HIERARCHY_AMBIENT, "nearby.png"}}}};
        _model.meshes = _plants.meshes;
        _model.meshes.insert(_model.meshes.end(), _tufts.meshes.begin(), _tufts.meshes.end());
    }

    Texture nearby() const { return closeUp(_ground.paving(), glm::normalize(theirs(vec2(_hour.sun)))); }

    // Leaves are as the rest of the map.
    Texture greens() const {
        Texture table = Foliage::greens();
        for (int y = 0; y < table.height; ++y) {
            for (int x = 0; x < table.width; ++x) {
                const vec3 light = glm::mix(_hour.cool * .62f, _hour.warm * 1.14f, float(x) / table.width);
                table.at(x, y) *= vec4(glm::mix(vec3(1), light, .8f), 1);
            }
        }
        return table;
    }

    Hills hills() const {
        const std::string& kind = _plan["hills"].text();
        return kind == "peaks" ? Hills::Peaks : kind == "tables" ? Hills::Tables : Hills::Rolling;
    }

    vec2 anywhere() { return {_dice(-_half.x, _half.x), _dice(-_half.y, _half.y)}; }

    // Some tufts, with flowers of a kind.
    void clump(vec2 middle, int flowers) {
        for (int i = 0; i < 4; ++i) {
            const vec3 at(ours(middle) + vec2(_dice.direction()) * 1.1f, 0);
            _tufts.tuft(at, _dice);
            if (flowers >= 0) _tufts.flower(at + vec3(vec2(_dice.direction()) * .3f, 0), flowers, _dice);
        }
    }

    void cover(const Json& item, vec2 at, float turn, bool opposite) {
        const Cover cover = makeCover(item, _dice, true);
        _things[opposite].put(cover.solid, vec3(ours(at), 0), -turn);
        for (const auto& wall : cover.walls) {
            std::vector<vec2> points;
            for (const vec2& p : wall) {
                const float forward = p.x * std::cos(turn) + p.y * std::sin(turn);
                const float left = p.y * std::cos(turn) - p.x * std::sin(turn);
                points.push_back(at + vec2(-left, forward));
            }
            _layout.shape(cover.color, points);
            _feet.emplace_back(std::move(points));
        }
    }

    // The camera looks past a trunk, and does not jump in front of it. It flies up to 9 m high, and whatever
    // hung below that would hide the battle behind a tree.
    void tree(const Json& item, vec2 at, float, bool) {
        static const std::map<std::string, Tree> kinds{
            {"", Tree::Broad}, {"pine", Tree::Pine}, {"birch", Tree::Birch}, {"burnt", Tree::Burnt}};
        grow(_plants, kinds.at(item[3].text()), {ours(at), 0}, item[2].number(), 9.2f, _dice);
        _rooted.emplace_back(at, 1);
        _layout.disc("#0000FF", at, .45f);
    }

    // Each has a model of its own, which fades while the player hides in it.
    void bush(const Json& item, vec2 at, float, bool) {
        const std::string id = std::to_string(++_bushes);
        const float radius = item[2].number();
        Foliage leaves("cao_" + id, _hour.sun);
        shrub(leaves, vec3(0), radius, _dice);
        ModelFile model;
        model.materials = {{"leaves", Foliage::textures}};
        model.meshes = leaves.meshes;
        for (ModelFile::Mesh& mesh : model.meshes) {
            mesh.takeColors(greens());
            for (vec4& color : mesh.colors) color = vec4(shaded(vec3(color), at), color.a);
        }
        _ship(_models + "Brushwood/cao_" + id + ".QXM", model.write());
        for (ModelFile::Mesh mesh : leaves.meshes) {
            mesh.material = OfPlants;
            mesh.transform = glm::translate(mat4(1), vec3(at.x, 0, at.y));
            _bushMeshes.push_back(std::move(mesh));
        }
        _rooted.emplace_back(at, radius);
        // The bush fades round the player's own tank. This does not, and tells him that he hides.
        undergrowth(_plants, {ours(at), 0}, radius, _dice);
        _layout.disc("#D6ADFF", at, radius, id);
        _layout.disc("#5C29FF", at, .2f, id);
    }

    Texture paintThings() {
        const Atlas atlas({&_things[0], &_things[1], &_litter}, 2048 / _coarse, _light, {&_plants.shadow});
        for (const int part : {0, 1, 2})
            _model.meshes.push_back(
                atlas.mesh(part, part < 2 ? "things" : "small things",
                           [this](const Face& face, int corner) { return onWall(face, corner); }));
        return atlas.paint([this](const Atlas::Spot& spot) {
            // The sunlit ground shines up at whatever stands on it, but not into the corner where they meet.
            const float up = .5f - .5f * spot.normal.z, height = std::max(0.f, spot.at.z);
            const vec3 light = inBands(spot) + 1.4f * up * std::exp(-height / 1.8f) * _hour.below;
            const float corner = std::abs(spot.normal.z) < .7f ? glm::smoothstep(0.f, .5f, height) : 1;
            // Haze will take most of the light and shade of what stands far outside.
            const vec2 out = glm::abs(theirs(spot.at)) - _half;
            const float form = std::max(out.x, out.y) > 9 ? glm::mix(.3f, 1.5f, sunny(spot))
                                                          : glm::mix(.56f, .88f, sunny(spot));
            // Under a cloud, timber and plaster differ less.
            const vec3 color = glm::mix(vec3(.26f, .25f, .25f), dulled(coverColor(spot)),
                                        .25f + .75f * underClouds(theirs(spot.at)));
            // Rust is rough, and its edge is seen from near.
            const bool isRust = spot.paint.gloss > 0 && color.r > 1.6f * color.b,
                       isGrass = isFlat(spot.normal) && grain(spot.paint) == Earth && color.g > color.r;
            return outside(spot,
                           {lit(color, light * glm::mix(.48f, form, corner)), isGrass  ? Turf
                                                                              : isRust ? Earth
                                                                                       : grain(spot.paint)});
        });
    }
    // Nothing that stands still is as red as a foe, but for a lamp behind a window.
    static vec3 dulled(vec3 color) {
        if (color.r > 1) return color;
        const float bright = glm::dot(color, vec3(.3f, .59f, .11f));
        return glm::mix(color, bright * vec3(1.08f, 1, .88f),
                        .4f * glm::smoothstep(.06f, .2f, color.r - color.g));
    }
    // Clouds lie over both ends of a map and here and there on its sides. Where the teams meet, it is in the
    // sun: seen from either end, light and shade follow one another into the depth.
    // So do the recipe's own "clouds", each [x, y, radius], over houses that would draw the eye from the
    // tanks.
    float underClouds(vec2 at) const {
        const float ragged = clouds(vec3(at / 34.f, 0), 61) + clouds(vec3(-at / 34.f, 0), 61) - 1,
                    end = std::abs(at.y) + 26 * ragged, side = std::abs(at.x) + 60 * ragged;
        const float ends = glm::smoothstep(58.f, 64.f, end) * glm::smoothstep(99.f, 93.f, end),
                    sides = glm::smoothstep(62.f, 68.f, side) * glm::smoothstep(14.f, 20.f, end) *
                            glm::smoothstep(46.f, 40.f, end);
        float shade = std::max(.8f * ends, .45f * sides);
        for (const vec3& cloud : _clouds) {
            const float far = glm::distance(at, vec2(cloud)) / cloud.z + .5f * ragged;
            shade = std::max(shade, .5f * glm::smoothstep(1.1f, .9f, far));
        }
        return 1 - shade;
    }
    // Leaves far away shade the open ground softly, or its dark spots would be more to see than the tanks.
    float inSun(vec2 at) const {
        return glm::mix(_ground.inSun(at), 1.f, .2f + .4f * _ground.calm(at)) * underClouds(at);
    }
    vec3 shaded(vec3 color, vec2 at) const {
        return color * glm::mix(vec3(.5f, .56f, .72f), vec3(1), underClouds(at));
    }

    // The light that comes there between the long shades.
    vec3 inBands(const Atlas::Spot& spot) const {
        const vec3 sun = _hour.sunshine * std::max(0.f, glm::dot(spot.normal, _hour.sun));
        const vec2 below = vec2(spot.at) - vec2(_hour.sun) * spot.at.z / _hour.sun.z;
        return spot.light - .6f * (1 - inSun(theirs(below))) * sunny(spot) * sun;
    }
    // Only a quarry's rock has split like its floor.
    float grain(const Paint& paint) const {
        if (&paint == &rock && _plan["quarried"].boolean()) return Stone;
        return &paint == &rock || isMasonry(paint) ? Earth : Smooth;
    }
    static bool isFlat(vec3 normal) { return normal.z > .7f; }
    // Where a corner lies in what one sees from near: rock in broad beds, and walls finer than the ground.
    vec2 onWall(const Face& face, int corner) const {
        const vec3 normal = face.normal(), &at = face.points[corner],
                   right = std::abs(normal.z) > .99f ? vec3(1, 0, 0)
                                                     : glm::normalize(vec3(-normal.y, normal.x, 0));
        return vec2(glm::dot(at, right), -glm::dot(at, glm::cross(normal, right))) /
               (grain(*face.paint) == Stone ? vec2(24, 10) : vec2(isFlat(normal) ? CloseUpSize : 1.8f));
    }

    // What lies outside the map fades into the air, which is warm towards the sun and cool elsewhere.
    vec3 outside(vec3 color, vec3 at) const {
        const float out = std::max(std::abs(at.x) - _half.x, std::abs(at.z) - _half.y);
        return hazy(_hour, color, at, .18f - .18f * std::exp(-std::max(0.f, out) / 22));
    }
    vec4 outside(const Atlas::Spot& spot, vec4 color) const {
        return vec4(outside(vec3(color), {-spot.at.y, spot.at.z, spot.at.x}), color.a);
    }

    // All of a map is toned like one film, so that tanks are the most colourful in it.
    vec3 lit(vec3 color, vec3 light) const {
        const vec3 seen = film(linear(color) * light);
        const float bright = glm::dot(seen, vec3(.3f, .59f, .11f));
        const vec3 tone = bright * glm::mix(_hour.cool, _hour.warm, glm::smoothstep(.12f, .5f, bright));
        return glm::mix(seen, tone, .25f);
    }

    // What stands on the ground, which is trodden and dirty round it.
    struct Foot {
        Cover::Outline outline;
        vec2 middle{0};
        float reach = 0;
        explicit Foot(Cover::Outline points) : outline(std::move(points)) {
            for (const vec2& p : outline) middle += p / float(outline.size());
            for (const vec2& p : outline) reach = std::max(reach, glm::distance(middle, p));
        }
    };
    float toWall(vec2 at) const {
        float nearest = INFINITY;
        for (const Foot& foot : _feet) {
            const vec2 off = at - foot.middle;
            if (const float far = foot.reach + 6; glm::dot(off, off) > far * far) continue;
            float out = -INFINITY;
            for (size_t i = 0; i < foot.outline.size(); ++i) {
                const vec2 a = foot.outline[i], way = foot.outline[(i + 1) % foot.outline.size()] - a,
                           aside = glm::normalize(vec2(way.y, -way.x));
                out = std::max(out, glm::dot(at - a, glm::dot(foot.middle - a, aside) < 0 ? aside : -aside));
            }
            nearest = std::min(nearest, out);
        }
        return nearest;
    }

    // The sky's share of the red is small.
    static float sunny(const Atlas::Spot& spot) {
        return std::max(0.f, spot.light.r / spot.whole.r * 1.3f - .3f);
    }

    // Grass stands in the shade of what is near, and is of the ground's colour. Flowers have their own.
    vec3 grown(vec3 color, vec3 at) {
        const vec3 soil = soilAt(at), tip = color * glm::mix(.66f, 1.f, sunAt({at.x, at.z}));
        const float own = color.g > std::max(color.r, color.b) ? .4f : .9f;
        return glm::mix(soil, glm::mix(1.5f * soil, tip, own), glm::smoothstep(0.f, .3f, at.y));
    }
    vec3 soilAt(vec3 at) {
        const vec2 place(at.x, at.z);
        return lit(leafy(vec3(_ground.color(place)), place),
                   underPlants(place) * daylight(open({0, 0, 1}), sunAt(place)));
    }

    // 1 within a bush.
    float inBush(vec2 at) const {
        float inside = 0;
        for (const vec3& plant : _rooted) {
            if (plant.z > 1)
                inside = std::max(inside,
                                  1 - glm::smoothstep(.5f, .75f, glm::distance(at, vec2(plant)) / plant.z));
        }
        return inside;
    }

    vec3 leafy(vec3 soil, vec2 at) const { return glm::mix(soil, vec3(.42f, .5f, .2f), .7f * inBush(at)); }

    // Dark where leaves meet the ground and in their shadow, but whoever hides in a bush sees that within.
    vec3 underPlants(vec2 at) const {
        const vec2 fall = .8f * theirs(vec2(_hour.sun)) * _hour.sun.z;
        vec3 light(1);
        for (const vec3& plant : _rooted) {
            const vec2 off = (at - vec2(plant)) / plant.z;
            const float far = std::min(glm::length(off), glm::length(off + fall));
            const vec3 dark = glm::mix(vec3(.66f, .7f, .76f), vec3(.24f, .28f, .38f),
                                       plant.z > 1 ? glm::smoothstep(.45f, .75f, far) : 1);
            light *= glm::mix(dark, vec3(1), glm::smoothstep(plant.z > 1 ? 1.15f : 1, 1.7f, far));
        }
        return light;
    }

    vec4 soil(const Atlas::Spot& spot, vec3 light, float trodden = 1) const {
        const vec2 at = theirs(spot.at);
        const float wet = _ground.mirror(at), open = glm::smoothstep(.02f, .29f, wet);
        const vec4 color = _ground.color(at, trodden);
        vec3 paint = leafy(vec3(color), at);
        if (const float wall = toWall(at); wall < 2)
            paint *= glm::mix(vec3(.57f, .53f, .55f), vec3(1), glm::smoothstep(-.5f, 1.8f, wall));
        const vec3 seen = lit(paint, light);
        // Through a shallow puddle one sees the stone.
        return glm::mix(vec4(seen, color.a), vec4(water(at, seen, wet), color.a > .5f ? color.a : Smooth),
                        open);
    }
    // What is left of the open sky's light: in the shade it is of the same cool grey on every map.
    static vec3 daylight(vec3 open, float sun) {
        return glm::mix(.2f * open.r * vec3(1, 1.02f, 1.26f), open * vec3(1.14f, 1.03f, .86f), sun);
    }
    // One sees its ground at the rim, and farther in the sky: high up near oneself, low down beyond, and a
    // bright streak of cloud between.
    vec3 water(vec2 at, vec3 ground, float wet) const {
        const float cloud = clouds(vec3(at * vec2(.2f, .9f), 0), 32) - .5f,
                    low = .5f + .5f * _ground.beyond(at) + .9f * cloud,
                    streak = glm::smoothstep(.56f, .62f, low) * glm::smoothstep(.76f, .66f, low);
        const vec3 sky = glm::mix(.8f * glm::mix(_hour.top, _hour.shade, .5f),
                                  glm::mix(_hour.shade, _hour.horizon, .5f), glm::smoothstep(.1f, 1.f, low));
        vec3 shown = .84f * glm::mix(sky, _hour.cloud, .5f * streak);
        // Of the stone's dust a quarry's water is milky and green.
        if (_plan["quarried"].boolean()) shown = glm::mix(rgb(0x4E9A92), shown, .2f);
        return glm::mix(ground * .7f, shown, glm::smoothstep(.1f, .55f, wet));
    }

    void addSoil(ModelFile::Mesh mesh, Material material) {
        mesh.material = material;
        for (auto& vertex : mesh.vertices)
            vertex.st = vec2(vertex.position.x, vertex.position.z) / CloseUpSize;
        _model.meshes.push_back(std::move(mesh));
    }

    // The light on what nothing shades.
    vec3 open(vec3 normal) const {
        vec3 sum(0);
        for (const Ray& ray : _light) sum += ray.color * std::max(0.f, glm::dot(normal, ray.from));
        return sum;
    }

    // How the hills would face there if they had no facets.
    vec3 rounded(const Atlas::Spot& spot) const {
        if (_plan["quarried"].boolean()) return spot.normal;
        const vec2 half = glm::abs(ours(_half)), side = vec2(spot.at) / half,
                   beyond = glm::abs(vec2(spot.at)) - half;
        const float out = std::max(beyond.x, beyond.y), steep = .5f * glm::smoothstep(0.f, 13.f, out) *
                                                                (1 - .8f * glm::smoothstep(13.f, 27.f, out));
        const vec2 away = glm::normalize(vec2(std::pow(side.x, 9.f), std::pow(side.y, 9.f)));
        return glm::normalize(vec3(-steep * away, 1));
    }

    Texture paintBank() {
        const Atlas atlas({&_bank}, 1024 / _coarse, _light, {&_plants.shadow});
        addSoil(atlas.mesh(0, "bank"), OfBank);
        return atlas.paint([this](const Atlas::Spot& spot) {
            const float foot = 1 - glm::smoothstep(.2f, 2.4f, spot.at.z);  // no road leads up
            if (&spot.paint == &rock) {
                // Cooler than what stands before it, and calm: one tone a block rather than many joints.
                const float tone = .84f + .22f * chance(glm::ivec2(glm::floor(vec2(spot.at) / 17.f)), 64);
                return outside(spot, {lit(glm::mix(coverColor(spot), rock.color, .6f) * tone,
                                          spot.light * vec3(.6f, .63f, .76f)),
                                      Smooth});
            }
            // Far from their trees, dark shadows would look like dirt.
            const float sun = glm::mix(sunny(spot), 1.f, .6f) * inSun(theirs(spot.at));
            return outside(spot,
                           soil(spot, underPoplars(spot.at) * daylight(open(rounded(spot)), sun), foot));
        });
    }

    // Each stands in its own shadow, without which it would hover.
    float underPoplars(vec2 at) const {
        const vec2 fall = -7.f * vec2(_hour.sun);
        float nearest = INFINITY;
        for (const vec2& poplar : _poplars) {
            const vec2 off = at - poplar;
            const float along = std::clamp(glm::dot(off, fall) / glm::dot(fall, fall), 0.f, 1.f);
            nearest = std::min(nearest, glm::length(off - along * fall) + 1.2f * along);
        }
        return glm::mix(.3f, 1.f, glm::smoothstep(.7f, 2.4f, nearest));
    }

    vec2 onSunny(vec2 at) const { return (at / _half * vec2(.5f, -.5f) + .5f) * 512.f; }
    // Round a place, since a tuft does not stand in the shadow of its own flowers.
    float sunAt(vec2 at) {
        const vec2 spot = glm::clamp(onSunny(at), 1.f, 510.f);
        vec2 sum(0);
        for (int i = 0; i < 9; ++i) {
            const vec4& near = _sunny.at(int(spot.x) + i % 3 - 1, int(spot.y) + i / 3 - 1);
            sum += vec2(near.r, near.a);
        }
        return sum.x / std::max(1.f, sum.y);
    }

    // The colours of the grass, and in the alpha how much of it grows there.
    Texture meadow() const {
        Texture meadow = _turf;
        for (size_t i = 0; i < meadow.pixels.size(); ++i) {
            vec4& spot = meadow.pixels[i];
            spot = vec4(vec3(spot) / std::max(.01f, spot.a), spot.a / std::max(1.f, _sunny.pixels[i].a));
        }
        return meadow;
    }

    // Its colours with the shadows on them.
    Texture paintGround() {
        constexpr float Cell = 10;
        Solid floor;
        floor.sheet(glm::ceil(glm::abs(ours(_half)) / 10.f + .1f) * 10.f, Cell, turf);
        std::vector<const Solid*> others{&_things[0], &_things[1], &_litter, &_shade, &_tufts.shadow};
        if (_plan["quarried"].boolean()) others.push_back(&_bank);  // hills rise too gently
        const Atlas atlas({&floor}, 2048 / _coarse, _late, others);
        Texture paint = atlas.paint([this](const Atlas::Spot& spot) { return groundAt(spot); });
        ModelFile::Mesh mesh = atlas.mesh(0, "ground");

        // A long field leaves the texture's last rows empty.
        constexpr int Step = 32;
        float last = 0;
        for (const auto& vertex : mesh.vertices) last = std::max(last, vertex.uv.y);
        const int height = std::min(paint.height, (int(last * paint.height) / Step + 1) * Step);
        for (auto& vertex : mesh.vertices) vertex.uv.y *= float(paint.height) / height;
        paint.pixels.resize(size_t(paint.width) * height);
        paint.height = height;
        addSoil(std::move(mesh), OfGround);
        return paint;
    }
    vec4 groundAt(const Atlas::Spot& spot) {
        const float sun = sunny(spot) * inSun(theirs(spot.at));
        const vec3 leaves = underPlants(theirs(spot.at));
        const vec4 seen = soil(spot, leaves * daylight(open(spot.normal), sun));
        const vec2 at = onSunny(theirs(spot.at));
        if (at == glm::clamp(at, 0.f, 511.f)) {
            const float green = std::max(0.f, 1 - seen.a / Earth);
            // Clouds shade the ground more than tanks, which stand out of it.
            const float clear = .25f + .75f * underClouds(theirs(spot.at));
            _sunny.at(at.x, at.y) += vec4(vec3(std::min(1.f, sun / clear)), 1);
            // Blades stand up out of the dark below leaves.
            _turf.at(at.x, at.y) += vec4(green * vec3(seen) / glm::sqrt(leaves), green);
        }
        return seen;
    }

    void mark() {
        const float w = _half.x, h = _half.y, thick = 4;
        for (const vec4& side :
             {vec4(-w - thick, -h - thick, w + thick, -h), vec4(-w - thick, h, w + thick, h + thick),
              vec4(-w - thick, -h, -w, h), vec4(w, -h, w + thick, h)})
            _layout.shape("#FFFFFF",
                          {{side.x, side.y}, {side.z, side.y}, {side.z, side.w}, {side.x, side.w}});
        for (const auto& outline : _ground.deeps()) _layout.shape("#0000FF", outline);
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

    std::string air() const {
        char text[200];
        const vec3 haze = _hour.haze * 255.f;
        std::snprintf(text, sizeof text,
                      "<map><fog colorR=\"%.0f\" colorG=\"%.0f\" colorB=\"%.0f\" start=\"%g\" "
                      "distance=\"%g\"/></map>\n",
                      haze.r, haze.g, haze.b, _plan["fog"][0].number(), _plan["fog"][1].number());
        return text;
    }

    std::string sun() const {
        char text[200];
        const vec2 fall = theirs(vec2(_hour.sun)) / -_hour.sun.z;  // of the shadow of what is 1 m high
        std::snprintf(text, sizeof text, "<sun fallX=\"%.3f\" fallZ=\"%.3f\" width=\"%g\" depth=\"%g\"/>\n",
                      fall.x, fall.y, 2 * _half.x, 2 * _half.y);
        return text;
    }

    const std::string _models, _textures;
    const Json& _plan;
    const Ship& _ship;
    const int _coarse;
    const Hour& _hour;
    const vec2 _half;
    Layout _layout;
    const Ground _ground;
    Dice _dice{7};
    std::vector<Ray> _light, _late;
    std::vector<vec3> _clouds;
    std::vector<Foot> _feet;       // of all cover, on the map
    std::array<Solid, 2> _things;  // of either half, since one mesh cannot hold all
    Solid _litter, _bank, _shade;
    Foliage _plants{"plants", _hour.sun, OfPlants, QXChunk::TRIANGLE_CULLING_BACK},
        _tufts{"small plants", _hour.sun, OfPlants};
    Texture _sunny{512, 512, vec4(0)};  // how much of the sun comes to the ground, and from how many places
    Texture _turf{512, 512, vec4(0)};   // the sum of its grass's colours, and of how much grows there
    int _bushes = 0;
    std::vector<vec2> _poplars;  // where they stand on the hills
    std::vector<vec3> _rooted;   // where trees and bushes stand on the map, and how wide they are at the foot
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
