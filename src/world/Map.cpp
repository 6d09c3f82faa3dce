/*
 * Connects a map's files with the world. The constructor adds the display object and starts
 * reading the files that the map and the device call for; each is parsed when it arrives, in no
 * fixed order, so the parsers don't rely on each other. They pass fog and sunlight on as
 * properties of the scene, which the destructor removes again. A parser reports a damaged file by
 * throwing an error, which `read` handles.
 */
#include "world/Map.h"

#include "engine/resource/ByteArrayLoader.h"
#include "engine/resource/TextureLoader.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"
#include "field/MapPhysicalObject.h"
#include "field/SvgParser.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"
#include "world/MapDisplayObject.h"
#include "world/Meadow.h"
#include "world/World.h"

Map::Map(World& world, const MapInfo& mapInfo, bool enablePhysical)
    : _world(world), _mapInfo(mapInfo), _displayObject(make<MapDisplayObject>(*this)) {
    world.displayObject()->addChild(_displayObject);
    // Culls at the start of rendering, with the camera's position for this frame.
    world.scene().renderingBegin.add(this, [this](Scene&, Viewport&, Image*, double) {
        _displayObject->cull(_world.frustum(), _world.camera()->position());
        if (_meadow) showMeadow(*_meadow);
    });
    if (enablePhysical && (mapInfo.flags & MapInfo::PHYSIC_INFO)) {
        _physicalObject = std::make_unique<MapPhysicalObject>(*world.physicalObject());
        read(_layoutFile, mapInfo.physicInfoPath(), &Map::parseLayout);
    }
    // All devices use the map's sunlight; weak and mobile ones have no haze.
    if (mapInfo.flags & MapInfo::PHYSIC_INFO) read(_sunFile, mapInfo.sunInfoPath(), &Map::parseSun);
    if (!Configuration::isLowPerformanceDevice() && !Configuration::isMobileDevice())
        read(_configurationFile, mapInfo.configInfoPath(), &Map::parseConfiguration);
}

Map::~Map() {
    _displayObject->setParent(nullptr);
    _displayObject->dispose();
    // The meadow is a child of the world's group and not of `_displayObject`, so it must be
    // detached separately.
    if (_meadow) _meadow->setParent(nullptr);
    // The scene outlives the map, so the next map would otherwise inherit this one's fog and
    // sunlight.
    for (const char* name :
         {"fogColor", "fogStart", "fogDistance", "shadowmap", "shadowmapScale", "shadowFall", "ownTank"})
        _world.scene().properties.removeProperty(name);
}

// If a downloaded file is damaged, deletes it and uses the installed file.
void Map::read(LoaderWait& wait, const std::string& path, void (Map::*parse)(Span)) {
    const auto file = ByteArrayLoader::load(path);
    // The callback holds `file`, so the loader stays alive while it is parsed and loaded again.
    // `LoaderWait` has ended the wait by then, so `read` can use the same `wait` for the next try.
    wait.await(file, [this, &wait, file, parse] {
        try {
            (this->*parse)(file->byteArray());
        } catch (const Error& error) {
            logLine("[Map] " + file->name + ": " + error.what());
            // Without this return, a damaged file that can't be replaced would be read again and
            // again.
            if (!assetFiles().syncDeleteDamagedFile(file->name)) return;
            file->Loader::load(file->name);
            read(wait, file->name, parse);
        }
    });
}

void Map::parseLayout(Span drawing) {
    // Parsed into a local object, so an error leaves `_layout` and the existing bodies as they
    // were.
    MapLayout layout;
    SvgParser::parseSVG(view(drawing), layout);
    _physicalObject->dispose();  // removes bodies that were created from a damaged file
    _physicalObject->createPhysicalBodies(layout.svgPhysicalObjects);
    _physicalObject->createBrushwoods(layout.svgBrushwoodObjects);
    // Stored before `loadBrushwood` is called, so that the display object finds the new layout.
    _layout = std::move(layout);
    _displayObject->loadBrushwood();
}

void Map::parseConfiguration(Span document) {
    const XmlDocument settings = ByteArrayLoader::getXML(document);
    const pugi::xml_node fog = settings.document_element().child("fog");
    if (!fog) throw Error("the element <fog> is missing");
    // Turns a channel from 0 to 255 into 0 to 1: 51 becomes 0.2.
    const auto channel = [&](const char* name) { return fog.attribute(name).as_int() / 255.f; };
    _world.scene().properties.setProperties(
        {{"fogColor", vec4(channel("colorR"), channel("colorG"), channel("colorB"), 1)},
         {"fogStart", fog.attribute("start").as_double()},
         {"fogDistance", fog.attribute("distance").as_double()}});
}

// Reads which parts of the map are in the sun, and in which direction the shadows of tanks fall.
void Map::parseSun(Span document) {
    const XmlDocument settings = ByteArrayLoader::getXML(document);
    const pugi::xml_node sun = settings.child("sun");
    if (!sun) throw Error("the element <sun> is missing");
    const auto number = [&](const char* name) { return sun.attribute(name).as_float(); };
    const float width = number("width"), depth = number("depth");
    // `shadowmapScale` holds the corner of a map centred on the origin, and the inverse of its
    // size. With a width of 200, x = -50 is (-50 + 100) / 200 = 0.25 of the way across the
    // texture.
    _world.scene().properties.setProperties(
        {{"shadowmap", TextureLoader::load(_mapInfo.mapTexturePath() + "sun.atf", false)},
         {"shadowmapScale", vec4(-width / 2, -depth / 2, 1 / width, 1 / depth)},
         {"shadowFall", vec2(number("fallX"), number("fallZ"))},
         {"ownTank", vec4(1e4, 1e4, 0, 0)}});  // a position far away, until the player's tank is on the field
    if (!MapDisplayObject::hasHaze()) return;
    _meadow = meadow(_mapInfo.mapTexturePath());
    _world.displayObject()->addChild(_meadow);
}
