#pragma once
#include "content/LT.h"
#include "runtime/base/Callback.h"

// Opens the adviser, in one of AvatarUI's modes.
void advise(const std::string& name, LTPieces words, uint32_t mode, Callback<> confirmed = {});
// She says the text of that key, in her usual colour. Modes with a field begin it with `written`.
void adviseByKey(const std::string& key, const char* style, uint32_t mode, const std::string& written = {});
