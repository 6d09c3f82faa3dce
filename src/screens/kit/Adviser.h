#pragma once
#include "content/LT.h"
#include "runtime/base/Callback.h"

// Opens the adviser, in one of AvatarUI's modes.
void advise(const std::string& name, LTPieces words, uint32_t mode, Callback<> confirmed = {});
// Shows the text `key` in the adviser's usual colour. An input field starts with the text `written`.
void adviseByKey(const std::string& key, const char* style, uint32_t mode, const std::string& written = {});
