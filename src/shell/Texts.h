#pragma once
#include <string>
#include <string_view>

#include "shell/Provided.h"

// The player's language and texts, for code that must not depend on `LTOption`, which implements this
// interface.
struct Texts : Provided<Texts> {
    virtual ~Texts() = default;
    virtual std::string languageCode() const { return "en"; }
    // Returns the text of a key in the player's language, without any formatting.
    virtual std::string text(const std::string& key) const { return key; }
};

std::string localizeTimeUnits(std::string_view time);  // translates the units in "2d 5h"
