#pragma once
#include <cstdint>
#include <memory>

#include "world/Frustum2D.h"

class Group;
class Map;
class PhysicsWorld;
class Scene;

// What the hangar and a battle have in common: a camera, a map, and a group for all that is seen. It can be
// put on the one scene and taken off again.
class World : public Tracked {
public:
    World(Ref<Scene> scene, double fieldOfView);
    virtual ~World();

    static void loadEffectAtlases();  // for the particles of the next world, whose end lets them go

    virtual void addToScene();
    virtual void removeFromScene();
    virtual void dispose();  // ends the map, then the physics: bodies of a derived world must be gone by then
    virtual void update(double /*dt*/) {}

    // False for a map that the catalogue does not know; the present one stays then.
    bool setMap(uint32_t mapID, bool enablePhysical = true);

    bool isOnScene() const { return _isOnScene; }
    Scene& scene() const { return *_scene; }
    const Ref<Camera>& camera() const { return _camera; }
    Frustum2D frustum() const { return Frustum2D(_camera); }
    const Ref<Group>& displayObject() const { return _displayObject; }  // holds the map, tanks and effects
    Map* map() const { return _map.get(); }
    PhysicsWorld* physicalObject() const { return _physicalObject.get(); }

protected:
    std::unique_ptr<PhysicsWorld> _physicalObject;  // made by a world that has physics, before its map

private:
    const Ref<Scene> _scene;
    const Ref<Camera> _camera;
    const Ref<Group> _commonObject, _displayObject;
    std::unique_ptr<Map> _map;
    bool _isOnScene = false;
};
