#pragma once
#include "ui/core/UISprite.h"

class UIKeyBoardEvent;

// The base class of the pictures behind the loading bar. Their files are preloaded, so that they appear at
// once.
class LoadingBackgroundUI : public UISprite {
public:
    using Urls = std::vector<std::string>;

    LoadingBackgroundUI();
    void onBack(UIKeyBoardEvent& event);  // offers to leave the game

protected:
    static void preload(const Urls& urls);
    static void unload(const Urls& urls);
    void addAtlas(const std::string& json);  // expects the texture in the same folder
};
