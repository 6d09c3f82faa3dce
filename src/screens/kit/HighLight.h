#pragma once
#include "screens/kit/Reward.h"
#include "ui/core/Screens.h"

// Marks one gain for two and a half seconds: a light, the thing and its amount or name. Callers ask
// UIViewManager::createHighLight for one; it waits in hl_cache until the notifications give it its turn.
class HighLight : public RewardSign {
public:
    static constexpr int32_t ShownMs = 2500;

    // `callback` comes once, when it is taken down or cleared away.
    HighLight(std::string bonusType, uint32_t number, uint32_t model_id, Callback<> callback = {});

    const std::string& bonusType() const { return _bonusType; }
    bool isLoaded() const override { return isLoadResourcesCompleted(); }
    bool isOnScreen() const override { return isDisplayed(); }
    void showHL() override;
    void removeHL(bool isClear = false) override;

    void onloadResourcesCompleted() override;
    void update(double dt) override;
    void dismiss() override;

    static const ScreenLayout Layout;
    struct Type;

private:
    bool isTank() const { return _bonusType == "tank"; }
    std::string picture() const;
    void showText();
    void placeIcon(double scale, double y);
    void setRemoveHLCountStart();

    const std::string _bonusType;
    const Type& _type;
    const Reward _reward;
    Callback<> _highLightCallback;
    double _seconds = 0;  // on the screen
    Ref<UIView> _highLight;
    Ref<UIImage2D> _highLightIcon, _backGround;
    Ref<UIText> _highLightText;
};
