#pragma once
#include "ui/core/UISprite.h"

class UIKeyBoardEvent;

// The base of the pictures behind the bar. Their files are asked for ahead of time, so that they show at
// once.
class LoadingBackgroundUI : public UISprite {
public:
    using Urls = std::vector<std::string>;

    LoadingBackgroundUI();
    void onBack(UIKeyBoardEvent& event);  // offers to leave the game

protected:
    static void preload(const Urls& urls);
    static void unload(const Urls& urls);
    void addAtlas(const std::string& json);  // its texture lies beside it
};
