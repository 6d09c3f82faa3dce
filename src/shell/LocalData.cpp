#include "shell/LocalData.h"

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"
#include "shell/AssetFile.h"

// Without a file system, the texts are in `rt().store`, each in a field with this name.
static constexpr const char* Field = "value";

std::string LocalData::loadString(const std::string& key) {
    if (!assetFiles().isAirSupported()) return rt().store.get(key, Field).value_or("");
    return assetFiles().syncLoadString(key);
}

void LocalData::saveString(const std::string& key, const std::string& value) {
    if (!assetFiles().isAirSupported()) {
        rt().store.set(key, Field, value);
        return;
    }
    if (key.empty() || value.empty()) return;
    if (!assetFiles().syncSaveString(key, value)) logLine("[LocalData] cannot store " + key);
}
