#pragma once
#include <cstdint>
#include <memory>

#include "world/Frustum2D.h"

class Group;
class Map;
class PhysicsWorld;
class Scene;

// The common part of the hangar and a battle: a camera, a map, and a group of everything visible. Both share
// one scene, to which one of them is added at a time.
class World : public Tracked {
public:
    World(Ref<Scene> scene, double fieldOfView);
    virtual ~World();

    // Loads the atlases for the particles of the next world; dispose() releases them.
    static void loadEffectAtlases();

    virtual void addToScene();
    virtual void removeFromScene();
    virtual void dispose();  // also destroys the physics world, so subclasses must destroy their bodies first
    virtual void update(double /*dt*/) {}

    // Returns false and keeps the current map if the id is unknown.
    bool setMap(uint32_t mapID, bool enablePhysical = true);

    bool isOnScene() const { return _isOnScene; }
    Scene& scene() const { return *_scene; }
    const Ref<Camera>& camera() const { return _camera; }
    Frustum2D frustum() const { return Frustum2D(_camera); }
    const Ref<Group>& displayObject() const { return _displayObject; }  // holds the map, tanks and effects
    Map* map() const { return _map.get(); }
    PhysicsWorld* physicalObject() const { return _physicalObject.get(); }

protected:
    std::unique_ptr<PhysicsWorld> _physicalObject;  // created by subclasses with physics, before the map

private:
    const Ref<Scene> _scene;
    const Ref<Camera> _camera;
    const Ref<Group> _commonObject, _displayObject;
    std::unique_ptr<Map> _map;
    bool _isOnScene = false;
};
