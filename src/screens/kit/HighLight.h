#pragma once
#include "game/goods/Good.h"
#include "ui/core/Screens.h"

class UIImage2D;
class UIText;
class UIKeyBoardEvent;
class UITouchEvent;

// Shows a reward for 2.5 seconds, or until a tap or the back key: a light effect, the picture, and the amount
// or name. It covers the page. Use UIViewManager::createHighLight to create one; it waits in hl_cache until
// the notification queue shows it.
class HighLight : public RewardDisplay {
public:
    // The bonus types. For rewards that aren't listed here, the bonus type is the name of their number style.
    static constexpr const char* Rank_HL_Mode = "number.score";
    static constexpr const char* Xp_HL_Mode = "number.exp";
    static constexpr const char* Fund_HL_Mode = "number.fund";
    static constexpr const char* Diamond_HL_Mode = "number.diamond";
    static constexpr const char* Energy_HL_Mode = "number.fuel";
    static constexpr const char* Legion_HL_Mode = "legion";
    static constexpr const char* Person_HL_Mode = "person";
    static constexpr const char* DiamondCup_HL_Mode = "diamondcup";
    static constexpr const char* LandWarSeasonCup_HL_Mode = "landwarcup";
    static constexpr const char* TankSeasonCup_HL_Mode = "number.tank_season_cup";
    static constexpr const char* VIP_TIME_MODE = "number.vip_day";
    static constexpr const char* VIP_EXP_MODE = "number.vip_exp";
    static constexpr const char* Pattern_HL_Mode = "pattern";
    static constexpr const char* Decal_HL_Mode = "decal";
    static constexpr const char* Tank_HL_Mode = "tank";
    static constexpr const char* TECH_HL_Mode = "tech";
    static constexpr const char* LEGION_ICON_HL_Mode = "legion_icon";
    static constexpr const char* TANK_ELEMENT_HL_MODE = "number.tank_element";
    static constexpr const char* GC_VOTE_HL_Mode = "number.global_clash_vote";
    static constexpr const char* GC_SCORE_HL_Mode = "number.global_clash_score";
    static constexpr const char* ACTIVE_POINT_HL_MODE = "number.active_point";
    static constexpr const char* COMPOSED_PATTERN_HL_MODE = "composed_pattern";
    static constexpr const char* MILITARY_GLORY_HL_MODE = "number.military_glory";
    static constexpr const char* ACTIVE_MILITARY_GLORY_HL_MODE = "number.active_military_glory";
    static constexpr const char* VOUCHER_HL_MODE = "number.voucher";
    static constexpr const char* LAND_WAR_POINT_HL_MODE = "number.win_point";
    static constexpr const char* COLLECTION_HL_MODE = "number.collection";
    static constexpr const char* TANK_SKIN_HL_MODE = "tank_skins";
    static constexpr const char* TANK_SKIN_PIECE_HL_MODE = "number.tank_skin_piece";
    static constexpr const char* ITEM_MODE = "item";

    static constexpr int32_t ShownMs = 2500;

    // `callback` is called once, when the highlight is removed or cleared.
    HighLight(std::string bonusType, uint32_t number, uint32_t model_id, Callback<> callback = {});

    const std::string& bonusType() const { return _bonusType; }
    bool isLoaded() const override { return isLoadResourcesCompleted(); }
    bool isOnScreen() const override { return isDisplayed(); }
    void showHL() override;
    void removeHL(bool isClear = false) override;

    void onloadResourcesCompleted() override;
    void update(double dt) override;

    static const ScreenLayout Layout;
    struct Type;

private:
    bool isTank() const { return _bonusType == Tank_HL_Mode; }
    bool isPaint() const;
    bool isShard() const;
    std::string picture() const;
    struct View {
        double scale;  // the scale of the light, the picture and the text together
        double hallWidth, hallY, textHeight;
    };
    View view() const;
    void setStage();
    void fitTank();
    void showText();
    void placeIcon(double scale, double y);
    void applyScale();
    void setRemoveHLCountStart();
    void onTouch(UITouchEvent& event);
    void onBack(UIKeyBoardEvent& event);

    const std::string _bonusType;
    const Type& _type;
    const Good _gain;
    Callback<> _highLightCallback;
    double _seconds = 0;  // seconds since the reward was shown
    Ref<UIView> _highLight;
    glm::dvec2 _objectOffset{0};  // in layout units, from the icon's centre to the centre of the object in it
    Ref<UIImage2D> _highLightIcon, _backGround, _hall;
    Ref<UIText> _highLightText;
};
