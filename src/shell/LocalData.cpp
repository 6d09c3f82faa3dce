#include "shell/LocalData.h"

#include "runtime/Error.h"
#include "runtime/Runtime.h"

namespace {
std::string fileOf(const std::string& key) { return "localdata/" + key; }
}  // namespace

std::string LocalData::loadString(const std::string& key) {
    return readString(rt().files, Root::Storage, fileOf(key)).value_or("");
}

void LocalData::saveString(const std::string& key, const std::string& value) {
    if (key.empty() || value.empty()) return;
    if (!writeString(rt().files, Root::Storage, fileOf(key), value))
        logLine("[LocalData] cannot store " + key);
}
