#pragma once
#include "shell/AssetFile.h"

// Checks for downloaded files. An error page or half a file must not be stored, since the game would fail on
// it at each start.

// Returns a check that accepts a download with the listed digest. Servers compute digests in different ways,
// so a file with another digest is accepted, too, if its content has the type that its name says.
AssetFile::Check fileCheck(const std::string& name, const std::string& digest);
bool fitsName(const std::string& name, Span file);
