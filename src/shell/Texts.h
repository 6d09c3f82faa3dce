#pragma once
#include <string>
#include <string_view>

#include "shell/Provided.h"

// What the lower floors ask about the player's language. The localisation answers.
struct Texts : Provided<Texts> {
    virtual ~Texts() = default;
    virtual std::string languageCode() const { return "en"; }
    virtual std::string text(const std::string& key) const {
        return key;
    }  // the plain localised text of a key
};

std::string inUnits(std::string_view time);  // "2d 5h" in the units of the player's language
