#include "shell/LocalData.h"

#include "runtime/base/Error.h"
#include "shell/AssetFile.h"

std::string LocalData::loadString(const std::string& key) {
    return AssetFile::instance()->syncLoadString(key);
}

void LocalData::saveString(const std::string& key, const std::string& value) {
    if (key.empty() || value.empty()) return;
    if (!AssetFile::instance()->syncSaveString(key, value)) logLine("[LocalData] cannot store " + key);
}
