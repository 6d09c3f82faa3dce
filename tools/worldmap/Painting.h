#pragma once
#include <functional>
#include <optional>

#include "tools/worldmap/World.h"

typedef struct _cairo cairo_t;

// A model landscape in the evening, with the sun low in the north-west and clouds all around the war's lands.
// Mountains and buildings are seen from the front; a town has a mill, a church or a keep, depending on its
// size. The client shows the whole painting at half its size, so it contains only large shapes. The enlarged
// map is painted again at twice the size, with little contrast, since the owners' colours are drawn over it.
namespace worldmap {

struct Cutting {
    int left, top, width, height;  // pixels of the painting
    int scale = 1;                 // pixels of the result for each pixel of the painting
};
using Pixels = std::vector<uint32_t>;  // 0xFFRRGGBB

class Painting {
public:
    Painting(const Recipe& recipe, const Terrain& terrain, const Realm& realm);

    Pixels paint(const Cutting& cutting);
    // Returns a mask for the colours with which the client fills the lands. Where it is white, the painting
    // covers them: towns, roads and rivers. Woods and ground are grey. The rims of the lands are black, since
    // the owner's colour is strongest there.
    Pixels paintUncoloured(const Cutting& cutting);

private:
    struct Tree {
        vec2 middle;
        float radius = 0;  // 0 if there is no tree here
        bool isFir;
        vec3 leaves;
    };

    struct Plot {
        float crop;    // brightness of the crop, from 0 to 1
        float across;  // position across the furrows, in pixels
        vec2 toHedge;  // offset to the nearest hedge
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
    FloatGrid _light, _steep, _damp, _depth, _settled, _wood, _home, _patches, _passed, _shoals, _sun,
        _sky;               // thickness of the clouds; the sky is clear below 0
    Grid<vec3> _character;  // colour that distinguishes the zones
    Grid<vec3> _meadow;     // the ground without fields and trees
    Grid<vec2> _parishes;   // centres of the areas whose fields have the same direction
    Grid<Tree> _trees;
    cairo_t* _canvas = nullptr;
    bool _fromAfar = false;  // draws only large shapes
    // In paintUncoloured(): how much the next shape covers the owners' colours. In paint(): 0.
    float _share = 0;
};

}  // namespace worldmap
