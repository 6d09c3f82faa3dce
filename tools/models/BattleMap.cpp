#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <glm/gtc/noise.hpp>
#include <map>

#include "Atlas.h"
#include "Camouflage.h"
#include "Cover.h"
#include "DetailTexture.h"
#include "Film.h"
#include "Foliage.h"
#include "Ground.h"
#include "Landmark.h"
#include "ModelRenderer.h"
#include "Outdoors.h"
#include "Recipes.h"
#include "Tree.h"

// Recipes use the coordinates of the physics: x to the right and y up on the map, turns clockwise in degrees.
// For fairness, everything is repeated for the other team, turned by half a circle.

namespace {

float radians(const Json& degrees) { return float(degrees.number()) * glm::pi<float>() / 180; }
vec2 place(const Json& pair) { return {pair[0].number(), pair[1].number()}; }
// Converts a place on the map to the models' axes: forward and left.
vec2 toModelAxes(vec2 p) { return {p.y, -p.x}; }
vec2 toMapAxes(vec2 p) { return {-p.y, p.x}; }

// Calls `visit` with the place and the turn of each entry, then with those for the other team.
template <class Visit>
void bothTeams(const Json& list, Visit visit) {
    for (const Json& entry : list.array()) {
        const Json& at = entry.isArray() ? entry : entry["at"];
        const float turn = radians(entry.isArray() ? entry[2] : entry["turn"]);
        visit(entry, place(at), turn, false);
        visit(entry, -place(at), turn + glm::pi<float>(), true);
    }
}

// Hills around the field, or the steps of a quarry. They hide the end of the ground, and have a gap where a
// river flows.
struct Bank {
    Solid solid;
    std::vector<vec3> crest, slope;  // places for trees, and for low plants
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
    using Profile = std::vector<vec2>;  // distance outwards, and height
    const Profile profile = quarried ? Profile{{0, 0}, {.8, 4}, {5, 4}, {6, 8}, {10, 8}, {11, 12}, {22, 12.5}}
                                     : Profile{{0, 0}, {3, .3}, {8.5, 2.3}, {17, 6.6}, {27, 8.4}};
    Bank bank;
    std::vector<std::vector<vec3>> rings(profile.size());
    for (const vec2& p : way) {
        const vec2 out = p / half, away = glm::normalize(vec2(std::pow(out.x, 9.f), std::pow(out.y, 9.f)));
        // The walls of a quarry are cut in blocks, each with a height and a depth of its own.
        const glm::ivec2 block(glm::floor((p + 500.f) / 26.f));
        const float swell = quarried ? .8f + .55f * chance(block, 62)
                                     : 1.1f + .25f * std::sin(p.x * .07f + p.y * .05f) + dice(-.12f, .12f);
        const float deep = quarried ? 4.5f * chance(block, 63) : 0;
        for (size_t row = 0; row < profile.size(); ++row) {
            const vec2 at = p + away * (profile[row].x + deep + (row ? dice(-.35f, .35f) : 0));
            const float dry = std::clamp((ground.toWater(toMapAxes(at)) - 5) / 16, 0.f, 1.f);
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

// Splits meshes into tiles. The game draws only tiles in view, and those named "small" only from near.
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

// An SVG file that tells the game where walls, trees and bushes are, with 10 units per metre.
class MapDrawing {
public:
    explicit MapDrawing(vec2 half) : _half(half) {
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

class BattleMap {
public:
    // If `coarse` is above 1, makes a rough map faster, with smaller textures and fewer light rays.
    BattleMap(const std::string& name, const Json& plan, const FileSink& ship, int coarse = 1)
        : _models("assets/model/scene/" + name + "/"),
          _textures("assets/texture/scene/" + name + "/"),
          _plan(plan),
          _ship(ship),
          _coarse(coarse),
          _daylight(daylightNamed(plan["hour"].text())),
          _half(place(plan["size"]) / 2.f),
          _drawing(_half),
          _ground(plan["strokes"], toMapAxes(vec2(_daylight.sun))) {
        _light = sunLight(_daylight.sun, _daylight.sunshine, 12 / coarse, .012f);
        const auto above = [this](vec3 from) {
            return from.z > 0 ? glm::mix(_daylight.low, _daylight.high, from.z) : _daylight.below;
        };
        // The shadows on the ground are those of a lower sun. So they are long and reach across the field.
        _late = sunLight({vec2(_daylight.sun) * Lower, _daylight.sun.z}, Lower * _daylight.sunshine,
                         12 / coarse, .014f);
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
                const bool isFoot = mesh.vertices[i].st.y > .99f;  // where the plant touches the ground
                const vec3 shown = isFoot ? soilAt(at) : isGrass ? grown(color, at) : color;
                mesh.colors[i] = vec4(outside(shown, at), 1);
            }
        }
        _model.meshes = tiled(_model.meshes);
        // The floor is drawn last, since the other meshes hide much of it.
        _model.meshes.push_back(floor);
        _ship(_models + name + ".QXM", _model.write());

        Texture heaven(4096, 512);
        _ship(_models + name + "_sky.QXM", sky(heaven, _daylight, hills()).write());
        _ship(_textures + "sky.atf", heaven.png());
        mark();
        _ship(_models + name + ".svg", span(_drawing.text()));
        _ship(_textures + "turf.atf", meadow().png(true));
        // Shadows darken the tanks less than the ground, so that the tanks stand out.
        for (vec4& spot : _sunny.pixels) spot = glm::mix(spot / std::max(1.f, spot.a), vec4(1), .38f);
        _ship(_textures + "sun.atf", _sunny.png());
        _ship(_models + name + ".xml", span(air()));
        _ship(_models + "sun.xml", span(sun()));
    }

    // Renders the map's picture for the lists of maps. The recipe's "card" contains the position of the
    // camera and that of the point that it looks at, each as [right, up on the map, height].
    Texture card(int width, int height) {
        build();
        const Texture paints[]{paintThings(), greens(), paintBank(), paintGround()},
            floor = nearby(), leaves = Foliage::picture();
        Texture heaven(4096, 512);
        const ModelFile air = sky(heaven, _daylight, hills());

        const auto spot = [](const Json& at) { return vec3(at[0].number(), at[2].number(), at[1].number()); };
        const vec3 eye = spot(_plan["card"][0]);
        ModelRenderer renderer(width, height, eye, spot(_plan["card"][1]), 42);
        renderer.add(air.meshes[0],
                     [&](const ModelRenderer::Spot& spot) { return vec4(vec3(sample(heaven, spot.uv)), 1); });
        const float start = _plan["fog"][0].number(), distance = _plan["fog"][1].number();
        for (const auto* meshes : {&_model.meshes, &_bushMeshes}) {
            for (const auto& mesh : *meshes) {
                const Texture& paint = paints[mesh.material];
                renderer.add(mesh, [&](const ModelRenderer::Spot& spot) {
                    const vec4 whole = sample(paint, spot.uv);
                    vec3 color(whole);
                    if (mesh.material == OfPlants) {
                        const vec4 leaf = sample(leaves, spot.st);
                        if (leaf.a < .5f) return vec4(0);
                        color = outside(color * vec3(leaf), spot.at);
                    }
                    const float far = glm::distance(eye, spot.at);
                    // Near objects are darker, so that they frame the bright middle of the picture.
                    color *= glm::mix(vec3(.5f, .52f, .64f), vec3(1.12f, 1.08f, 1),
                                      glm::smoothstep(20.f, 70.f, far));
                    if (mesh.material != OfPlants)  // all but plants have details, visible from near
                        color = glm::mix(seenFromNear(whole, sample(floor, spot.st)), color,
                                         std::min(1.f, far / 40));
                    return vec4(
                        glm::mix(color, _daylight.haze, std::clamp((far - start) / distance, 0.f, .7f)), 1);
                });
            }
        }
        Texture picture = renderer.picture();
        // The camera is so high that it sees beyond the hills, where there is no model. That part is painted
        // as a hazy valley.
        const vec3 valley = glm::mix(_daylight.haze, grass, .35f);
        for (vec4& spot : picture.pixels) spot = vec4(glm::mix(valley, vec3(spot), spot.a), 1);
        return picture;
    }

private:
    void build() {
        bothTeams(_plan["cover"], [this](const auto&... entry) { cover(entry...); });
        bothTeams(_plan["trees"], [this](const auto&... entry) { tree(entry...); });
        bothTeams(_plan["bushes"], [this](const auto&... entry) { bush(entry...); });
        // Most tufts of grass grow where the kind of ground changes and at the foot of walls and hills, so
        // that large areas stay plain.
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
            if (_ground.isWayside(at)) _litter.put(litter(_dice), {toModelAxes(at), 0}, _dice(0, 6.28f));
        }
        for (const Json& sight : _plan["sights"].array()) {
            const vec2 at = place(sight["at"]);
            _things[at.y > 0].put(landmark(sight["kind"].text()), {toModelAxes(at), 0},
                                  -radians(sight["turn"]), 10);
        }
        Dice woods(2);  // has its own random numbers, so that changes on the field don't change the woods
        Bank hills = bank(glm::abs(toModelAxes(_half)), _plan["quarried"].boolean(), _ground, woods);
        _bank = std::move(hills.solid);
        // Some trees are poplars, planted in a row.
        for (size_t i = 0; i < hills.crest.size(); ++i) {
            const vec3& at = hills.crest[i];
            const bool row = i / 6 % 4 == 1;
            // The other trees form groves, which don't block the view straight ahead for either team.
            const float grove = std::abs(at.y) < 34 ? .1f : glm::simplex(vec2(at) / 50.f) > 0 ? 1.5f : .3f;
            if (at.z < 3 || (!row && woods() > grove * _plan["wooded"].number())) continue;
            const Tree kind = this->hills() != Hills::Peaks ? Tree::Far : i % 3 ? Tree::Fir : Tree::Far;
            // `shape` has its own random numbers, so that the shape of a tree doesn't change the next trees.
            Dice shape(i);
            grow(_plants, row ? Tree::Poplar : kind, at, woods(8, 13.5f) + 2 * row, 0, shape);
            if (row) _poplars.emplace_back(at);
        }
        // Hedges grow between the fields, and in a quarry only on the steps.
        for (size_t i = 3; i < hills.slope.size(); i += 2) {
            for (int tries = 0; tries < 18; ++tries) {
                const float along = woods(), up = woods(0, 1.3f);
                const vec3 at = glm::mix(glm::mix(hills.slope[i - 3], hills.slope[i - 1], along),
                                         glm::mix(hills.slope[i - 2], hills.slope[i], along),
                                         _plan["quarried"].boolean() ? std::floor(up) : up);
                if (at.z > .5f && Ground::isHedge(toMapAxes(vec2(at)))) scrub(_plants, at, -vec2(at), woods);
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

    Texture nearby() const {
        return detailTexture(_ground.paving(), glm::normalize(toMapAxes(vec2(_daylight.sun))));
    }

    // Returns the colours of leaves, toned like the rest of the map.
    Texture greens() const {
        Texture table = Foliage::greens();
        for (int y = 0; y < table.height; ++y) {
            for (int x = 0; x < table.width; ++x) {
                const vec3 light =
                    glm::mix(_daylight.cool * .62f, _daylight.warm * 1.14f, float(x) / table.width);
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

    // Adds some tufts of grass, with flowers of the given kind. If `flowers` is negative, there are none.
    void clump(vec2 middle, int flowers) {
        for (int i = 0; i < 4; ++i) {
            const vec3 at(toModelAxes(middle) + vec2(_dice.direction()) * 1.1f, 0);
            _tufts.tuft(at, _dice);
            if (flowers >= 0) _tufts.flower(at + vec3(vec2(_dice.direction()) * .3f, 0), flowers, _dice);
        }
    }

    void cover(const Json& item, vec2 at, float turn, bool opposite) {
        const Cover cover = makeCover(item, _dice, true);
        _things[opposite].put(cover.solid, vec3(toModelAxes(at), 0), -turn);
        for (const auto& wall : cover.walls) {
            std::vector<vec2> points;
            for (const vec2& p : wall) {
                const float forward = p.x * std::cos(turn) + p.y * std::sin(turn);
                const float left = p.y * std::cos(turn) - p.x * std::sin(turn);
                points.push_back(at + vec2(-left, forward));
            }
            _drawing.shape(cover.color, points);
            _footprints.emplace_back(std::move(points));
        }
    }

    // A trunk doesn't stop the camera; otherwise, the camera would suddenly jump in front of it. The crown
    // begins above 9 m, the greatest height of the camera, so that it doesn't hide the battle.
    void tree(const Json& item, vec2 at, float, bool) {
        static const std::map<std::string, Tree> kinds{
            {"", Tree::Broad}, {"pine", Tree::Pine}, {"birch", Tree::Birch}, {"burnt", Tree::Burnt}};
        grow(_plants, kinds.at(item[3].text()), {toModelAxes(at), 0}, item[2].number(), 9.2f, _dice);
        _rooted.emplace_back(at, 1);
        _drawing.disc("#0000FF", at, .45f);
    }

    // Each bush has a model of its own, which fades while the player hides in it.
    void bush(const Json& item, vec2 at, float, bool) {
        const std::string id = std::to_string(++_bushes);
        const float radius = item[2].number();
        Foliage leaves("cao_" + id, _daylight.sun);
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
        // The bush fades around the player's own tank. The undergrowth stays, to show that the tank is
        // hidden.
        undergrowth(_plants, {toModelAxes(at), 0}, radius, _dice);
        _drawing.disc("#D6ADFF", at, radius, id);
        _drawing.disc("#5C29FF", at, .2f, id);
    }

    Texture paintThings() {
        const Atlas atlas({&_things[0], &_things[1], &_litter}, 2048 / _coarse, _light, {&_plants.shadow});
        for (const int part : {0, 1, 2})
            _model.meshes.push_back(
                atlas.mesh(part, part < 2 ? "things" : "small things",
                           [this](const Face& face, int corner) { return onWall(face, corner); }));
        return atlas.paint([this](const Atlas::Spot& spot) {
            // The sunlit ground also lights the objects on it, except near the line where they meet.
            const float up = .5f - .5f * spot.normal.z, height = std::max(0.f, spot.at.z);
            const vec3 light = inBands(spot) + 1.4f * up * std::exp(-height / 1.8f) * _daylight.below;
            const float corner = std::abs(spot.normal.z) < .7f ? glm::smoothstep(0.f, .5f, height) : 1;
            // Objects far outside the map have more contrast, since haze takes most of it away.
            const vec2 out = glm::abs(toMapAxes(spot.at)) - _half;
            const float form = std::max(out.x, out.y) > 9 ? glm::mix(.3f, 1.5f, sunny(spot))
                                                          : glm::mix(.56f, .88f, sunny(spot));
            // Colours differ less under a cloud.
            const vec3 color = glm::mix(vec3(.26f, .25f, .25f), dulled(coverColor(spot)),
                                        .25f + .75f * underClouds(toMapAxes(spot.at)));
            // From near, rust looks as rough as earth.
            const bool isRust = spot.paint.gloss > 0 && color.r > 1.6f * color.b,
                       isGrass = isFlat(spot.normal) && grain(spot.paint) == Earth && color.g > color.r;
            return outside(spot,
                           {lit(color, light * glm::mix(.48f, form, corner)), isGrass  ? Turf
                                                                              : isRust ? Earth
                                                                                       : grain(spot.paint)});
        });
    }
    // Makes red duller, so that only enemy tanks are bright red. Lamps behind windows keep their colour.
    static vec3 dulled(vec3 color) {
        if (color.r > 1) return color;
        const float bright = glm::dot(color, vec3(.3f, .59f, .11f));
        return glm::mix(color, bright * vec3(1.08f, 1, .88f),
                        .4f * glm::smoothstep(.06f, .2f, color.r - color.g));
    }
    // Returns how much light clouds leave at a place. Clouds darken both ends of a map and parts of its
    // sides, but not the middle, where the teams meet. So players see light and dark areas in turn as they
    // look along the map. The recipe adds "clouds", each [x, y, radius], over houses that would distract from
    // the tanks.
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
    // The shadows of distant trees are faint on open ground, since dark spots there would distract from the
    // tanks.
    float inSun(vec2 at) const {
        return glm::mix(_ground.inSun(at), 1.f, .2f + .4f * _ground.calm(at)) * underClouds(at);
    }
    vec3 shaded(vec3 color, vec2 at) const {
        return color * glm::mix(vec3(.5f, .56f, .72f), vec3(1), underClouds(at));
    }

    // Returns the light at a spot, without the sunlight that distant trees and clouds block.
    vec3 inBands(const Atlas::Spot& spot) const {
        const vec3 sun = _daylight.sunshine * std::max(0.f, glm::dot(spot.normal, _daylight.sun));
        const vec2 below = vec2(spot.at) - vec2(_daylight.sun) * spot.at.z / _daylight.sun.z;
        return spot.light - .6f * (1 - inSun(toMapAxes(below))) * sunny(spot) * sun;
    }
    // Returns the kind of detail that a paint shows from near. Rock looks like stone only in a quarry.
    float grain(const Paint& paint) const {
        if (&paint == &rock && _plan["quarried"].boolean()) return Stone;
        return &paint == &rock || isMasonry(paint) ? Earth : Smooth;
    }
    static bool isFlat(vec3 normal) { return normal.z > .7f; }
    // Returns the place of a corner in the detail texture. The texture is stretched on rock, which has broad
    // layers, and smaller on walls than on the ground.
    vec2 onWall(const Face& face, int corner) const {
        const vec3 normal = face.normal(), &at = face.points[corner],
                   right = std::abs(normal.z) > .99f ? vec3(1, 0, 0)
                                                     : glm::normalize(vec3(-normal.y, normal.x, 0));
        return vec2(glm::dot(at, right), -glm::dot(at, glm::cross(normal, right))) /
               (grain(*face.paint) == Stone ? vec2(24, 10) : vec2(isFlat(normal) ? DetailSize : 1.8f));
    }

    // Makes everything outside the map hazy. The haze is warm towards the sun and cool elsewhere.
    vec3 outside(vec3 color, vec3 at) const {
        const float out = std::max(std::abs(at.x) - _half.x, std::abs(at.z) - _half.y);
        return hazy(_daylight, color, at, .18f - .18f * std::exp(-std::max(0.f, out) / 22));
    }
    vec4 outside(const Atlas::Spot& spot, vec4 color) const {
        return vec4(outside(vec3(color), {-spot.at.y, spot.at.z, spot.at.x}), color.a);
    }

    // Makes the colours of the whole map duller, so that the tanks are the most colourful objects.
    vec3 lit(vec3 color, vec3 light) const {
        const vec3 seen = film(linear(color) * light);
        const float bright = glm::dot(seen, vec3(.3f, .59f, .11f));
        const vec3 tone =
            bright * glm::mix(_daylight.cool, _daylight.warm, glm::smoothstep(.12f, .5f, bright));
        return glm::mix(seen, tone, .25f);
    }

    // The outline of something that stands on the ground, which is trodden and dirty around it.
    struct Footprint {
        Cover::Outline outline;
        vec2 middle{0};
        float reach = 0;
        explicit Footprint(Cover::Outline points) : outline(std::move(points)) {
            for (const vec2& p : outline) middle += p / float(outline.size());
            for (const vec2& p : outline) reach = std::max(reach, glm::distance(middle, p));
        }
    };
    float toWall(vec2 at) const {
        float nearest = INFINITY;
        for (const Footprint& footprint : _footprints) {
            const vec2 off = at - footprint.middle;
            if (const float far = footprint.reach + 6; glm::dot(off, off) > far * far) continue;
            float out = -INFINITY;
            for (size_t i = 0; i < footprint.outline.size(); ++i) {
                const vec2 a = footprint.outline[i],
                           way = footprint.outline[(i + 1) % footprint.outline.size()] - a,
                           aside = glm::normalize(vec2(way.y, -way.x));
                out = std::max(out,
                               glm::dot(at - a, glm::dot(footprint.middle - a, aside) < 0 ? aside : -aside));
            }
            nearest = std::min(nearest, out);
        }
        return nearest;
    }

    // Returns the share of sunlight at a spot. Only red counts, since light from the sky has little red.
    static float sunny(const Atlas::Spot& spot) {
        return std::max(0.f, spot.light.r / spot.whole.r * 1.3f - .3f);
    }

    // Grass has the shade and the colour of the ground around it. Flowers keep their own colour.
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

    // Returns 1 inside a bush, and 0 outside.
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

    // Returns the light on the ground near plants: dark where leaves meet the ground and in their shadow, but
    // not inside a bush, where a player may hide.
    vec3 underPlants(vec2 at) const {
        const vec2 fall = .8f * toMapAxes(vec2(_daylight.sun)) * _daylight.sun.z;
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
        const vec2 at = toMapAxes(spot.at);
        const float wet = _ground.mirror(at), open = glm::smoothstep(.02f, .29f, wet);
        const vec4 color = _ground.color(at, trodden);
        vec3 paint = leafy(vec3(color), at);
        if (const float wall = toWall(at); wall < 2)
            paint *= glm::mix(vec3(.57f, .53f, .55f), vec3(1), glm::smoothstep(-.5f, 1.8f, wall));
        const vec3 seen = lit(paint, light);
        // Stone keeps its details below a puddle, since the water is shallow; other ground becomes smooth.
        return glm::mix(vec4(seen, color.a), vec4(water(at, seen, wet), color.a > .5f ? color.a : Smooth),
                        open);
    }
    // Returns the light for a share of sunshine. Shadows have the same cool grey on every map.
    static vec3 daylight(vec3 open, float sun) {
        return glm::mix(.2f * open.r * vec3(1, 1.02f, 1.26f), open * vec3(1.14f, 1.03f, .86f), sun);
    }
    // Returns the colour of a puddle. At its rim, the ground is visible. Further in, the water reflects the
    // sky as seen from the nearer end of the map: the upper sky on the near side of the puddle, the lower sky
    // on its far side, and a bright streak of cloud between them.
    vec3 water(vec2 at, vec3 ground, float wet) const {
        const float cloud = clouds(vec3(at * vec2(.2f, .9f), 0), 32) - .5f,
                    low = .5f + .5f * _ground.beyond(at) + .9f * cloud,
                    streak = glm::smoothstep(.56f, .62f, low) * glm::smoothstep(.76f, .66f, low);
        const vec3 sky =
            glm::mix(.8f * glm::mix(_daylight.top, _daylight.shade, .5f),
                     glm::mix(_daylight.shade, _daylight.horizon, .5f), glm::smoothstep(.1f, 1.f, low));
        vec3 shown = .84f * glm::mix(sky, _daylight.cloud, .5f * streak);
        // Stone dust makes the water of a quarry milky and green.
        if (_plan["quarried"].boolean()) shown = glm::mix(rgb(0x4E9A92), shown, .2f);
        return glm::mix(ground * .7f, shown, glm::smoothstep(.1f, .55f, wet));
    }

    void addSoil(ModelFile::Mesh mesh, Material material) {
        mesh.material = material;
        for (auto& vertex : mesh.vertices)
            vertex.st = vec2(vertex.position.x, vertex.position.z) / DetailSize;
        _model.meshes.push_back(std::move(mesh));
    }

    // Returns the light on a surface without any shadow.
    vec3 open(vec3 normal) const {
        vec3 sum(0);
        for (const Ray& ray : _light) sum += ray.color * std::max(0.f, glm::dot(normal, ray.from));
        return sum;
    }

    // Returns the normal that the hills would have if they were smooth instead of made of flat faces.
    vec3 rounded(const Atlas::Spot& spot) const {
        if (_plan["quarried"].boolean()) return spot.normal;
        const vec2 half = glm::abs(toModelAxes(_half)), side = vec2(spot.at) / half,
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
            // How worn the grass is: 1 at the foot of the hills, and 0 further up, where there are no roads.
            const float foot = 1 - glm::smoothstep(.2f, 2.4f, spot.at.z);
            if (&spot.paint == &rock) {
                // Rock in the background is cooler than the objects in front of it, and plain: each block has
                // one tone and no joints.
                const float tone = .84f + .22f * chance(glm::ivec2(glm::floor(vec2(spot.at) / 17.f)), 64);
                return outside(spot, {lit(glm::mix(coverColor(spot), rock.color, .6f) * tone,
                                          spot.light * vec3(.6f, .63f, .76f)),
                                      Smooth});
            }
            // The shadows are faint. Dark ones would look like dirt, since they are far from their trees.
            const float sun = glm::mix(sunny(spot), 1.f, .6f) * inSun(toMapAxes(spot.at));
            return outside(spot,
                           soil(spot, underPoplars(spot.at) * daylight(open(rounded(spot)), sun), foot));
        });
    }

    // Returns the light on the ground around the poplars. Without a shadow, they would seem to hover.
    float underPoplars(vec2 at) const {
        const vec2 fall = -7.f * vec2(_daylight.sun);
        float nearest = INFINITY;
        for (const vec2& poplar : _poplars) {
            const vec2 off = at - poplar;
            const float along = std::clamp(glm::dot(off, fall) / glm::dot(fall, fall), 0.f, 1.f);
            nearest = std::min(nearest, glm::length(off - along * fall) + 1.2f * along);
        }
        return glm::mix(.3f, 1.f, glm::smoothstep(.7f, 2.4f, nearest));
    }

    vec2 onSunny(vec2 at) const { return (at / _half * vec2(.5f, -.5f) + .5f) * 512.f; }
    // Returns the mean sunlight around a place. A single pixel could be in the shadow of a tuft's flowers.
    float sunAt(vec2 at) {
        const vec2 spot = glm::clamp(onSunny(at), 1.f, 510.f);
        vec2 sum(0);
        for (int i = 0; i < 9; ++i) {
            const vec4& near = _sunny.at(int(spot.x) + i % 3 - 1, int(spot.y) + i / 3 - 1);
            sum += vec2(near.r, near.a);
        }
        return sum.x / std::max(1.f, sum.y);
    }

    // Returns the colours of the grass, with its density in the alpha.
    Texture meadow() const {
        Texture meadow = _turf;
        for (size_t i = 0; i < meadow.pixels.size(); ++i) {
            vec4& spot = meadow.pixels[i];
            spot = vec4(vec3(spot) / std::max(.01f, spot.a), spot.a / std::max(1.f, _sunny.pixels[i].a));
        }
        return meadow;
    }

    // Returns the ground's colours with the shadows on them.
    Texture paintGround() {
        constexpr float Cell = 10;
        Solid floor;
        floor.sheet(glm::ceil(glm::abs(toModelAxes(_half)) / 10.f + .1f) * 10.f, Cell, turf);
        std::vector<const Solid*> others{&_things[0], &_things[1], &_litter, &_shade, &_tufts.shadow};
        if (_plan["quarried"].boolean()) others.push_back(&_bank);  // other hills are too flat for shadows
        const Atlas atlas({&floor}, 2048 / _coarse, _late, others);
        Texture paint = atlas.paint([this](const Atlas::Spot& spot) { return groundAt(spot); });
        ModelFile::Mesh mesh = atlas.mesh(0, "ground");

        // Removes the last rows of the texture, which stay empty if the field is long.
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
        const float sun = sunny(spot) * inSun(toMapAxes(spot.at));
        const vec3 leaves = underPlants(toMapAxes(spot.at));
        const vec4 seen = soil(spot, leaves * daylight(open(spot.normal), sun));
        const vec2 at = onSunny(toMapAxes(spot.at));
        if (at == glm::clamp(at, 0.f, 511.f)) {
            const float green = std::max(0.f, 1 - seen.a / Earth);
            // Clouds darken the ground more than the tanks, so that the tanks stand out.
            const float clear = .25f + .75f * underClouds(toMapAxes(spot.at));
            _sunny.at(at.x, at.y) += vec4(vec3(std::min(1.f, sun / clear)), 1);
            // Grass in the shadow of plants is brighter than the ground there, since its blades rise out of
            // the shadow.
            _turf.at(at.x, at.y) += vec4(green * vec3(seen) / glm::sqrt(leaves), green);
        }
        return seen;
    }

    void mark() {
        const float w = _half.x, h = _half.y, thick = 4;
        for (const vec4& side :
             {vec4(-w - thick, -h - thick, w + thick, -h), vec4(-w - thick, h, w + thick, h + thick),
              vec4(-w - thick, -h, -w, h), vec4(w, -h, w + thick, h)})
            _drawing.shape("#FFFFFF",
                           {{side.x, side.y}, {side.z, side.y}, {side.z, side.w}, {side.x, side.w}});
        for (const auto& outline : _ground.deeps()) _drawing.shape("#0000FF", outline);
        bothTeams(_plan["spawns"], [this](const Json&, vec2 at, float turn, bool blue) {
            const vec2 ahead(std::sin(turn), std::cos(turn)), right(ahead.y, -ahead.x);
            _drawing.shape(blue ? "#FF00FF" : "#FFFF00",
                           {at - ahead - right * .6f, at - ahead + right * .6f, at + ahead});
        });
        bothTeams(_plan["props"],
                  [this](const Json&, vec2 at, float, bool) { _drawing.disc("#00FF00", at, .5f); });
        int points = 0;
        for (const Json& point : _plan["points"].array())
            _drawing.disc("#FFAB00", place(point), .5f, "point_" + std::to_string(++points));
    }

    std::string air() const {
        char text[200];
        const vec3 haze = _daylight.haze * 255.f;
        std::snprintf(text, sizeof text,
                      "<map><fog colorR=\"%.0f\" colorG=\"%.0f\" colorB=\"%.0f\" start=\"%g\" "
                      "distance=\"%g\"/></map>\n",
                      haze.r, haze.g, haze.b, _plan["fog"][0].number(), _plan["fog"][1].number());
        return text;
    }

    std::string sun() const {
        char text[200];
        const vec2 fall =
            toMapAxes(vec2(_daylight.sun)) / -_daylight.sun.z;  // end of the shadow of a pole of 1 m
        std::snprintf(text, sizeof text, "<sun fallX=\"%.3f\" fallZ=\"%.3f\" width=\"%g\" depth=\"%g\"/>\n",
                      fall.x, fall.y, 2 * _half.x, 2 * _half.y);
        return text;
    }

    const std::string _models, _textures;
    const Json& _plan;
    const FileSink& _ship;
    const int _coarse;
    const Daylight& _daylight;
    const vec2 _half;
    MapDrawing _drawing;
    const Ground _ground;
    Dice _dice{7};
    std::vector<Ray> _light, _late;
    std::vector<vec3> _clouds;
    std::vector<Footprint> _footprints;  // outlines of all cover, in the map's coordinates
    std::array<Solid, 2> _things;  // one for each half of the map, since a single mesh can't hold all objects
    Solid _litter, _bank, _shade;
    Foliage _plants{"plants", _daylight.sun, OfPlants, QXChunk::TRIANGLE_CULLING_BACK},
        _tufts{"small plants", _daylight.sun, OfPlants};
    Texture _sunny{512, 512, vec4(0)};  // sums of the sunlight on the ground; alpha: number of samples
    Texture _turf{512, 512, vec4(0)};   // sums of the grass's colours, and of its density in the alpha
    int _bushes = 0;
    std::vector<vec2> _poplars;  // positions of the poplars on the hills
    std::vector<vec3> _rooted;   // on the map: trees as (x, y, 1) and bushes as (x, y, radius)
    std::vector<ModelFile::Mesh> _bushMeshes;
    ModelFile _model;
};

}  // namespace

void makeBattleMap(const std::string& name, const Json& plan, const FileSink& ship) {
    BattleMap(name, plan, ship).make(name);
}

Texture mapCard(const Json& plan, int width, int height) {
    const FileSink nowhere = [](const std::string&, Span) {};
    return BattleMap("", plan, nowhere, 2).card(width, height);
}
