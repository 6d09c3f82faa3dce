#pragma once
#include <string>
#include <string_view>

#include "shell/Provided.h"

// What lower floors can ask about the player's language. The localisation implements it.
struct Texts : Provided<Texts> {
    virtual ~Texts() = default;
    virtual std::string languageCode() const { return "en"; }
    virtual std::string text(const std::string& key) const {
        return key;
    }  // the plain localised text of a key
};

std::string localizeTimeUnits(std::string_view time);  // translates the units in "2d 5h"
