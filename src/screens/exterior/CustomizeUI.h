#pragma once
#include "screens/exterior/LookPage.h"

// The tab of the patterns, or of the decals: both are bought, equipped and renewed in the same way.
class CustomizeUI : public LookPage {
public:
    explicit CustomizeUI(TANK_SHOW_TYPE kind);
    static const ScreenLayout Layout;

    void beforePlace() override;

private:
    void onBuilt() override;
    void refresh() override;
    void listLooks();
    void showLooks() override;
    void showButton(const PatternDecalBaseInfo& look);
    void onBuyButton_Clicked();
    void onUseButton_Clicked();
    void buy();

    bool isPattern() const { return _kind == TANK_SHOW_TYPE::PATTERN; }
    GARAGE_TYPE getType() const { return isPattern() ? GARAGE_TYPE::PATTERN : GARAGE_TYPE::DECAL; }
    std::vector<const PatternDecalBaseInfo*> looks() const;  // the patterns or decals of the tank in use
};

class PatternUI : public CustomizeUI {
public:
    PatternUI() : CustomizeUI(TANK_SHOW_TYPE::PATTERN) {}
    void dispose() override;
};

class DecalUI : public CustomizeUI {
public:
    DecalUI() : CustomizeUI(TANK_SHOW_TYPE::DECAL) {}
};
