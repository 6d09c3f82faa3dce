#pragma once
#include <array>
#include <optional>
#include <span>

#include "battle/BattleDisplay.h"
#include "battle/display/FloatingView.h"

class GameplayWorld;
class HeadBuff;
class UIHeadImage;
class UIImage;
class UIImageText;

// The plate over another tank: flag, name, health, marks, and the damage that the player has dealt it.
class PlayerIconDisplayObject : public FloatingView {
public:
    explicit PlayerIconDisplayObject(const battle::Player& player);

    // Puts the plates of all tanks in view over them, the nearest on top. `shown` is kept for its memory.
    static void placeAll(const GameplayWorld& world, std::vector<PlayerIconDisplayObject*>& shown);
    void refresh() override;  // in each frame in which it is shown
    void showDamage(uint32_t damage, TankShow::Hit hit, bool reduced);

    void setDissolve();  // fades away, under a jammed radar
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
    bool place();  // false: it is not in view
    void setLayer(uint32_t layer);
    void hideCutNames(std::span<PlayerIconDisplayObject* const> nearer);
    Box ground() const;
    void redraw(const State& state);
    void showSeeds();
    void applyLayer();

    const battle::Player& _player;
    Ref<UIImageText> _nameText, _legionText, _gemText;
    std::array<int64_t, 2> _namesChangedMs{};  // when the player's and the legion's came or went
    Ref<UIImage> _frameImage, _legionImage, _hpImage, _targetHpImage, _revengeImage, _offlineImage,
        _hunterMark;
    Ref<UIHeadImage> _flagImage;
    std::vector<Ref<HeadBuff>> bufflist;
    std::vector<Weak<UIView>> _damages;  // the numbers in flight, from the lowest row up
    std::optional<State> _shown;
    bool _isRevenge = false;
    float _depth = 0;
    uint32_t _lastLayer = 50;
};
