#pragma once
#include <deque>

#include "engine/scene/Group.h"
#include "world/PoolSlot.h"

class Effect;
class Frustum2D;
class Map;

// The visible part of a map: ground and sky, and in battle the bushes and the points that teams fight for.
class MapDisplayObject : public Group {
public:
    static bool hasHaze();  // false on weak and mobile devices, which also use the simplest shader
    // The layer of translucent bushes and tanks. They must be drawn after effects and pickups, because these
    // would be invisible behind them otherwise.
    static constexpr int FadedLayer = 41;
    static constexpr uint32_t RED_OWNER = 1, BLUE_OWNER = 2, NO_OWNER = 3;

    explicit MapDisplayObject(const Map& map);  // the constructor only reads `map.mapInfo()`
    void dispose();

    Ref<Effect> effect;  // the effect (shaders) of the map's model

    // Hides the map's tiles that are out of view, and distant tiles of small objects.
    void cull(const Frustum2D& view, vec3 eye);

    void loadBrushwood();                      // call when the map's layout has been read
    void showBrushwood();                      // call when the bushes' models are loaded
    void setInBrushwood(std::string_view id);  // makes this bush translucent; empty: no bush

    void creatDominationPoint(double dominationDistance);
    void showDominationPoint(uint32_t owner);

private:
    struct MapItem {
        std::string name;
        Ref<Mesh> node;
    };
    void place(Group&, AbstractSceneNode& model);

    const Map* _map;
    struct Tile {
        Ref<Mesh> mesh;
        BoundingSphere bounds;  // in world coordinates
        float reach;            // the distance up to which it is drawn
    };
    std::vector<Tile> _tiles;
    std::vector<MapItem> _brushwoods;
    std::deque<PoolSlot> _dominations;
    uint32_t _owner = 0;  // 0: the point that teams fight for isn't shown yet
};
