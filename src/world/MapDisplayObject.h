#pragma once
#include <deque>

#include "engine/scene/Group.h"
#include "world/PoolSlot.h"

class Effect;
class Frustum2D;
class Map;

// What is seen of a map: ground and sky, and in battle the bushes and the points that teams fight for.
class MapDisplayObject : public Group {
public:
    static bool hasHaze();  // small devices have none, and the plainest shader
    // Of bushes and tanks that one sees through. It lies over effects and what is to be picked up, or they
    // would cut their shapes out of those.
    static constexpr int FadedLayer = 41;
    static constexpr uint32_t RED_OWNER = 1, BLUE_OWNER = 2, NO_OWNER = 3;

    explicit MapDisplayObject(const Map& map);  // needs no more of it than its `mapInfo` yet
    void dispose();

    Ref<Effect> effect;  // of the map's model

    // A map comes in tiles; those out of view are not drawn, nor those too far away of what is small.
    void cull(const Frustum2D& view, vec3 eye);

    void loadBrushwood();                      // once the layout is read
    void showBrushwood();                      // once they are loaded
    void setInBrushwood(std::string_view id);  // one sees through that bush; empty for none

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
        BoundingSphere bounds;  // in the world
        float reach;            // from where it is seen
    };
    std::vector<Tile> _tiles;
    std::vector<MapItem> _brushwoods;
    std::deque<PoolSlot> _dominations;
    uint32_t _owner = 0;  // none shown yet
};
