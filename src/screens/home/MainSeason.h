#pragma once
#include "ui/core/UISprite.h"

class Carousel;
class SeasonSlot;

// The strip above the main page's tiles. It shows the seasons' rankings in turn, with five places each.
class MainSeason : public UISprite {
public:
    explicit MainSeason(UIView* page);
    static bool hasContent();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void addRow(const std::string& title, std::vector<Ref<SeasonSlot>> slots);
    void onSlotClicked(SeasonSlot& slot);

    Weak<UIView> _parentView;
    Ref<Carousel> _scrollbar;
};
