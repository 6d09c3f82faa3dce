#pragma once
#include <optional>

#include "lobby/Page.h"
#include "ui/core/UISprite.h"
#include "world/ExhibitionWorld.h"

class GameResultRankUI;
class UIButton2D;
class UIImage;
struct XMO_GameResult_200;

// The page after a battle: the tank with its statistics, the outcome with the chest, and the rewards. It is
// created behind the loading screen, perhaps before the result has arrived, and filled when it is placed.
class GameResultUI : public UISprite, public Page, public SingleView<GameResultUI> {
public:
    GameResultUI();
    static const ScreenLayout Layout;

    void becameCurrent() override;
    void beforePlace() override { setdefault(); }
    void afterPlace() override;
    bool handleBackButton() override { return goContiune(), true; }

    void update(double dt) override;
    void screenAdapt(double ws, double hs) override;
    void dispose() override;

private:
    void setdefault();
    void showFirstTip();
    void prepareRankList();
    void placeButtons();
    void setWinLostInfo();
    void setLVLFlag();
    void setBattleInfo();
    void updateTankPhoto();
    void setExpAndRankPlay();

    void goContiune();
    void onContinueButtonClicked();
    void onShareButtonClicked();
    void onLegionButtonClicked();

    Ref<XMO_GameResult_200> resultPackage;
    Ref<GameResultRankUI> _game_result_rank;
    bool _will_show_rank = false;
    std::optional<ExhibitionWorld::PhotoLamp> _lamp;  // the outcome's light on the tank
    Ref<UIImage> tankPhoto;
    Ref<UIView> _left, _center, _right, _line;
    Ref<UIButton2D> _share, _legion, _continue;
};
