#pragma once
#include "shell/AssetFile.h"

// What a server or a network puts in a file's place must not be kept for it, nor half of the file: the game
// would fail over it at each start.

// Passes a download that has the digest of its list. Another digest proves nothing, since servers count them
// in their own ways; then the file must fit its name.
AssetFile::Check fileCheck(const std::string& name, const std::string& digest);
bool fitsName(const std::string& name, Span file);
