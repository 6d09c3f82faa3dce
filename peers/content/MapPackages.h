#pragma once
#include "peers/content/ContentIndex.h"

// Returns the index of the map packages. Phones get some maps only as packages. The packages consist of files
// in the assets folder, so that no file is stored twice and every new map has a package.
ContentIndex mapPackageIndex(const std::filesystem::path& assets, const std::string& root);

// Converts a path from the index of the map packages to the file's path in the server's folder.
std::string packagedAsset(const std::string& file);
