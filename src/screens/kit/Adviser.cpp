/*
 * Both functions pack a text into the content of an avatar, have views() create the avatar and
 * open it as a dialog.
 */
#include "screens/kit/Adviser.h"

#include "ui/core/Screens.h"
#include "ui/core/UIViewManager.h"

void advise(const std::string& name, LTPieces words, uint32_t mode, Callback<> confirmed) {
    views().createThisDialog(views().createAvatar({name, std::move(words), mode, std::move(confirmed)}));
}

void adviseByKey(const std::string& key, const char* style, uint32_t mode, const std::string& written) {
    // The key also goes into `valueKey`, by which AvatarUI chooses the portrait.
    views().createThisDialog(views().createAvatar({.valueKey = key,
                                                   .values = LT(LTString(key), style, "COLOR_LIGHTKHAKI"),
                                                   .mode = mode,
                                                   .nickname = written}));
}
