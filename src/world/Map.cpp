#include "world/Map.h"

#include "engine/resource/ByteArrayLoader.h"
#include "engine/resource/TextureLoader.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Scene.h"
#include "field/MapPhysicalObject.h"
#include "field/SvgParser.h"
#include "shell/Configuration.h"
#include "world/MapDisplayObject.h"
#include "world/Meadow.h"
#include "world/World.h"

Map::Map(World& world, const MapInfo& mapInfo, bool enablePhysical)
    : _world(world), _mapInfo(mapInfo), _displayObject(make<MapDisplayObject>(*this)) {
    world.displayObject()->addChild(_displayObject);
    world.scene().renderingBegin.add(this, [this](Scene&, Viewport&, Image*, double) {
        _displayObject->cull(_world.frustum(), _world.camera()->position());
        if (_meadow) showMeadow(*_meadow);
    });
    if (enablePhysical && (mapInfo.flags & MapInfo::PHYSIC_INFO)) {
        _physicalObject = std::make_unique<MapPhysicalObject>(*world.physicalObject());
        const auto file = ByteArrayLoader::load(mapInfo.physicInfoPath());
        _layoutFile.await(
            file, [this, file] { readLayout(file->byteArray()); }, [this] { _hasFailed = true; });
    }
    // Small devices have no haze, but the same sun.
    if (mapInfo.flags & MapInfo::PHYSIC_INFO) {
        const auto file = ByteArrayLoader::load(mapInfo.sunInfoPath());
        _sunFile.await(file, [this, file] { parseSun(file->byteArray()); });
    }
    if (!Configuration::isLowPerformanceDevice() && !Configuration::isMobileDevice()) {
        const auto file = ByteArrayLoader::load(mapInfo.configInfoPath());
        _configurationFile.await(file, [this, file] { parseConfiguration(file->byteArray()); });
    }
}

Map::~Map() {
    _displayObject->setParent(nullptr);
    _displayObject->dispose();
    if (_meadow) _meadow->setParent(nullptr);
    for (const char* name :
         {"fogColor", "fogStart", "fogDistance", "shadowmap", "shadowmapScale", "shadowFall", "ownTank"})
        _world.scene().properties.removeProperty(name);
}

void Map::readLayout(Span drawing) {
    try {
        SvgParser::parseSVG(view(drawing), _layout);
        _physicalObject->createPhysicalBodies(_layout.svgPhysicalObjects);
        _physicalObject->createBrushwoods(_layout.svgBrushwoodObjects);
    } catch (const Error& error) {
        logLine("[Map] " + _mapInfo.physicInfoPath() + ": " + error.what());
        _hasFailed = true;
        return;
    }
    _displayObject->loadBrushwood();
}

void Map::parseConfiguration(Span document) {
    const XmlDocument settings = ByteArrayLoader::getXML(document);
    const pugi::xml_node fog = settings.document_element().child("fog");
    const auto channel = [&](const char* name) { return fog.attribute(name).as_int() / 255.f; };
    _world.scene().properties.setProperties(
        {{"fogColor", vec4(channel("colorR"), channel("colorG"), channel("colorB"), 1)},
         {"fogStart", fog.attribute("start").as_double()},
         {"fogDistance", fog.attribute("distance").as_double()}});
}

// Where the map lies in the sun, so that tanks do, too, and how their own shadows fall.
void Map::parseSun(Span document) {
    const XmlDocument settings = ByteArrayLoader::getXML(document);
    const pugi::xml_node sun = settings.document_element();
    const auto number = [&](const char* name) { return sun.attribute(name).as_float(); };
    const float width = number("width"), depth = number("depth");
    _world.scene().properties.setProperties(
        {{"shadowmap", TextureLoader::load(_mapInfo.mapTexturePath() + "sun.atf", false)},
         {"shadowmapScale", vec4(-width / 2, -depth / 2, 1 / width, 1 / depth)},
         {"shadowFall", vec2(number("fallX"), number("fallZ"))},
         {"ownTank", vec4(1e4, 1e4, 0, 0)}});  // far away until it is on the field
    if (!MapDisplayObject::hasHaze()) return;
    _meadow = meadow(_mapInfo.mapTexturePath());
    _world.displayObject()->addChild(_meadow);
}
