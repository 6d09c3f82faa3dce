#pragma once
#include <functional>
#include <optional>

#include "tools/worldmap/World.h"

typedef struct _cairo cairo_t;

// A model landscape in the evening, with the sun low in the north-west and clouds all round the war's lands.
// Mountains and buildings show their front: by its size each town's mill, church or keep. The client shows it
// at half its size, with its large shapes only, and cuttings of it at twice, calm beneath the owners'
// colours.
namespace worldmap {

struct Cutting {
    int left, top, width, height;  // pixels of the painting
    int scale = 1;                 // pixels for each of them
};
using Pixels = std::vector<uint32_t>;  // 0xFFRRGGBB

class Painting {
public:
    Painting(const Recipe& recipe, const Terrain& terrain, const Realm& realm);

    Pixels paint(const Cutting& cutting);
    // How much of it lies over the colours in which the client fills the lands, as shades of grey: towns,
    // roads and rivers wholly, woods and ground in part, and nothing along a land's border, where its owner's
    // colour is strongest.
    Pixels paintUncoloured(const Cutting& cutting);

private:
    struct Tree {
        vec2 middle;
        float radius = 0;  // 0 where none stands
        bool isFir;
        vec3 leaves;
    };

    struct Plot {
        float crop;    // 0 to 1
        float across;  // pixels from where the parish's furrows are counted
        vec2 toHedge;  // the nearest
    };

    vec3 sea(vec2 p) const;
    std::optional<Plot> plotAt(vec2 p) const;
    vec3 farmed(vec2 p, vec3 colour) const;
    vec3 meadow(vec2 p) const;
    vec3 ground(vec2 p) const;
    vec3 wooded(vec2 p, vec3 colour) const;
    vec3 veiled(vec2 p, vec3 colour) const;
    vec3 clouded(vec2 p, vec3 colour) const;

    void draw(Pixels& pixels, const Cutting& cutting, const std::function<void()>& what);
    void ink(vec3 colour, float alpha = 1);
    void disc(vec2 p, float radius);
    void box(vec2 middle, vec2 half);
    void trace(const Line& line);
    void stroke(float width);
    void fill(const Line& corners, vec3 colour, float alpha = 1);
    void face(const Line& corners, vec3 colour);
    void slope(const Line& corners, vec3 colour, float from, float to);
    void shade(vec2 left, vec2 right, float high);
    void house(vec2 p, vec2 half, float high, vec3 roof, bool gabled);
    void tower(vec2 p, float half, float high, vec3 wall, vec3 roof, float pointed);
    bool isClear(vec2 crest, float high) const;
    void drawMountain(vec2 crest, float high, int serial);
    void drawMountains(const Cutting& cutting);
    void drawRivers();
    void traceLands();
    void drawBorders(float width, float alpha);
    void drawRims();
    void drawRoads();
    void drawMill(vec2 p);
    void drawChurch(vec2 p, int serial);
    void drawKeep(vec2 p);
    void drawTank(vec2 p, float way);
    void drawWatchtower(vec2 p);
    void drawGate(vec2 p, float way);
    void drawGuards();
    void drawTown(const Realm::Town& town, int size, int serial);
    void drawTowns();
    void drawShip(vec2 p);
    void drawFire(vec2 p);
    void drawCompass();

    const Recipe& _recipe;
    const Terrain& _terrain;
    const Realm& _realm;
    const uint32_t _seed;
    Field _light, _steep, _damp, _depth, _settled, _wood, _home, _patches, _passed, _shoals, _sun,
        _sky;               // how thick the clouds are; below 0 it is clear
    Grid<vec3> _character;  // what tells the zones apart
    Grid<vec3> _meadow;     // where nobody has ploughed or planted
    Grid<vec2> _parishes;   // their middles
    Grid<Tree> _trees;
    cairo_t* _canvas = nullptr;
    bool _fromAfar = false;  // large shapes only
    float _share = 0;        // of the owners' colours that is covered; 0 while the painting itself is made
};

}  // namespace worldmap
