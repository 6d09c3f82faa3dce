#pragma once
#include "content/LT.h"
#include "runtime/base/Callback.h"

// Opens a dialog in which the adviser, the woman who guides the player, says `words`. `name` is the key of
// this text, and `mode` one of AvatarUI's modes.
void advise(const std::string& name, LTPieces words, uint32_t mode, Callback<> confirmed = {});
// Like advise(), with the text of `key` in the usual colour. In the modes with an input field, `written` is
// the field's initial text.
void adviseByKey(const std::string& key, const char* style, uint32_t mode, const std::string& written = {});
