#pragma once
#include <memory>

#include "field/MapLayout.h"
#include "runtime/base/Bytes.h"
#include "world/LoaderWait.h"
#include "world/MapInfoManager.h"

class MapDisplayObject;
class MapPhysicalObject;
class Mesh;
class World;

// A map in a world: its models, its haze and, if the world has physics, its layout with walls and bushes. All
// files are available when the resource library has finished loading. The destructor removes everything from
// the world.
class Map : public Tracked {
public:
    Map(World& world, const MapInfo& mapInfo, bool enablePhysical);
    ~Map();

    const MapInfo& mapInfo() const { return _mapInfo; }
    MapDisplayObject& displayObject() const { return *_displayObject; }
    MapPhysicalObject* physicalObject() const { return _physicalObject.get(); }  // null without a layout
    const MapLayout& layout() const { return _layout; }  // empty until its file is read
    bool hasWalls() const { return !_layout.svgPhysicalObjects.empty(); }

private:
    void read(LoaderWait& wait, const std::string& path, void (Map::*parse)(Span));
    void parseLayout(Span drawing);
    void parseConfiguration(Span document);
    void parseSun(Span document);

    World& _world;
    const MapInfo _mapInfo;
    Ref<MapDisplayObject> _displayObject;
    Ref<Mesh> _meadow;  // null on weak and mobile devices
    std::unique_ptr<MapPhysicalObject> _physicalObject;
    MapLayout _layout;
    LoaderWait _layoutFile, _configurationFile, _sunFile;
};
