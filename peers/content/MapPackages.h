#pragma once
#include "peers/content/ContentIndex.h"

// Returns the index of the map packages. Phones get some maps only as packages. These are made from the files
// in the assets, so that no file is stored twice and no new map can be forgotten.
ContentIndex mapPackageIndex(const std::filesystem::path& assets, const std::string& root);

// Returns the path of a packaged file in the application folder.
std::string packagedAsset(const std::string& file);
