#pragma once
#include "peers/content/ContentIndex.h"

// A phone has the same maps as everybody, but gets some of them only as packages. So each map's package is
// made of the files that lie in the assets anyway: none lies there twice, and no new map can be forgotten.
ContentIndex mapPackageIndex(const std::filesystem::path& assets, const std::string& root);

// Where such a file lies in the application folder.
std::string packagedAsset(const std::string& file);
