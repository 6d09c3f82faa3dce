#pragma once
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class UIButton2D;
class UIImage2D;
struct XMO_GameResult_200;

// The result page of a final of the land war, with the player's legion on the left and its rival on the
// right.
class GameResultTabUI : public UISprite, public Page, public SingleView<GameResultTabUI> {
public:
    explicit GameResultTabUI(Ref<XMO_GameResult_200> resultPackage);
    std::any saveState() const override { return _resultPackage; }
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onShareButtonClicked(UIButton2D& button);
    void onContinueButtonClicked();

    const Ref<XMO_GameResult_200> _resultPackage;
    Ref<UIImage2D> _outcome;
    Ref<UIView> _sides;
};
