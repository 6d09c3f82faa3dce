#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "shell/Single.h"

// The files of a map, and the progress of its download.
struct MapInfo {
    static constexpr uint32_t PHYSIC_INFO = 1, SKY_MODEL = 2, MODEL = 4, CONFIG_INFO = 8, ALL = 15,
                              MAIN_MENU = MODEL | CONFIG_INFO, GAME_RESULT = CONFIG_INFO;

    uint32_t id = 0;
    std::string name;  // also the name of the map's folder and files
    uint32_t flags = ALL;
    bool inPackages = false;

    std::string configInfoPath() const { return folder() + name + ".xml"; }
    std::string sunInfoPath() const { return folder() + "sun.xml"; }  // exists only for maps with a layout
    std::string physicInfoPath() const { return folder() + name + ".svg"; }
    std::string mapModel() const { return folder() + name + ".QXM"; }
    std::string mapSkyModel() const { return folder() + name + "_sky.QXM"; }
    std::string getBrushwood(const std::string& bush) const {
        return folder() + "Brushwood/cao_" + bush + ".QXM";
    }

    std::string mapTexturePath() const;

    bool isDownLoadComplete() const;
    double getDownLoadPercentage() const;
    bool isFailed() const;

private:
    std::string folder() const;
    std::string getPackagesPath(std::string path) const;  // returns `path` if the map isn't in a package
};

// All maps by id. Reads the table once, so don't use it before the tables are loaded.
class MapInfoManager : public OnDemand<MapInfoManager> {
public:
    MapInfoManager();
    const MapInfo* getMapInfo(uint32_t id) const;  // null if unknown
    size_t mapsCnt() const { return _maps.size(); }

private:
    std::map<uint32_t, MapInfo> _maps;
};
