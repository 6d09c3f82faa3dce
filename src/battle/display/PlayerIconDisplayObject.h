#pragma once
#include <optional>
#include <span>

#include "battle/BattleDisplay.h"
#include "battle/display/FloatingView.h"

class GameplayWorld;
class HeadBuff;
class UIHeadImage;
class UIImage;
class UIImageText;

// The name plate over another tank: flag, name, health, marks, and the damage done by the player.
class PlayerIconDisplayObject : public FloatingView {
public:
    explicit PlayerIconDisplayObject(const battle::Player& player);

    // Places the plates of all tanks in view, the nearest on top. `shown` is a buffer of the caller, which
    // keeps it to reuse its memory.
    static void placeAll(const GameplayWorld& world, double dt, std::vector<PlayerIconDisplayObject*>& shown);
    void refresh() override;  // called in each frame in which it is visible
    void showDamage(uint32_t damage, TankShow::Hit hit, bool reduced);

    void setDissolve();  // fades out, while the player's radar is jammed
    void cancelDissolve();

private:
    struct State {
        double health, repairTarget;
        int32_t gems;
        bool isRepairing, isRevenge, isHunted, isOffline, isWreck;
        bool operator==(const State&) const = default;
    };
    static const ScreenLayout Layout;
    void build() override;
    bool locate();  // returns false if the tank is not in view
    void makeRoom(std::span<PlayerIconDisplayObject* const> shown);
    void place(double dt, bool isAiming);
    void showLoss(double dt);
    void placeStem(double x, double strength);
    double flagShare() const;  // width by which the flag moves the name and the health bar to the side
    struct PartAlphas {
        double name = 1, flag = 1, backing = 1;  // alpha values; `backing` lies behind a friend's name
        bool operator==(const PartAlphas&) const = default;
    };
    void setAlphas(const PartAlphas& alphas);
    bool isTarget() const;  // whether the player aims at the tank
    Box taken() const;
    void setLayer(uint32_t layer);
    void redraw(const State& state);
    void showSeeds();
    void applyLayer();

    const battle::Player& _player;
    Ref<UIImageText> _nameText, _legionText, _gemText;
    Ref<UIImage> _stem, _nameImage, _frameImage, _legionImage, _hpImage, _targetHpImage, _lostHpImage,
        _revengeImage, _offlineImage, _hunterMark, _flagGround;
    Ref<UIHeadImage> _flagImage;
    std::vector<Ref<HeadBuff>> bufflist;
    std::vector<Weak<UIView>> _damages;  // the damage numbers being shown, from the lowest row up
    std::optional<State> _shown;
    bool _isRevenge = false, _isRed = false;  // `_isRed`: whether the name is red
    float _depth = 0;
    glm::dvec2 _at{0};              // the plate's usual centre over the tank, in pixels
    Box _ground;                    // the area that the plate covers at its usual place
    double _rise = 0, _riseTo = 0;  // current and wanted height above the usual place
    double _open = 0;               // 1 for the player's target, the only plate with a flag
    double _faded = 0;              // 1 while the player aims at another tank
    PartAlphas _alphas;
    double _targetSecs = 0;
    double _lost = 0;  // end of the health bar's lost part, which shrinks after a hit
    uint32_t _lastLayer = 50;
};
