#pragma once
#include "battle/BattleDisplay.h"
#include "battle/display/FloatingView.h"

class HeadBuff;
class UIHeadImage;
class UIImage;
class UIImageText;

// The plate over another tank: flag, name, health, marks, and the damage that the player has dealt it. What
// it is told before it is built shows afterwards.
class PlayerIconDisplayObject : public FloatingView, public NamePlate {
public:
    enum class Hit { Plain, WeakPoint, Critical };

    explicit PlayerIconDisplayObject(const battle::Player& player);

    void showPlate(bool shown) override { setVisible(shown); }
    void setPlateLayer(uint32_t layer) override;
    void setRobotManaged(bool managed) override { show(_isOffline, managed); }
    void setGemNumber(int32_t gems) override { show(_hasGem, gems); }
    void setHunterMarkVisible(bool marked) { show(_isHunted, marked); }

    void setHealth(double share) { show(_health, share); }
    void setRepairing(bool repairing);  // a second bar shows where that leads
    void setTargetHealth(double share) override { show(_targetHealth, share); }
    void showDamage(uint32_t damage, Hit hit, bool reduced);

    void addBuff(uint32_t type, double leftSecs, double totalSecs, double value, int32_t fromID) override;
    void delBuff(uint32_t type, int32_t fromID) override;

    void setDissolve();  // fades away, under a jammed radar
    void cancelDissolve();
    bool isDissolved() const override { return alpha() == 0; }

private:
    static const ScreenLayout Layout;
    void build() override;
    template <class T>
    void show(T& state, T value) {
        if (std::exchange(state, value) != value) redraw();
    }
    void redraw();
    void applyLayer();
    void handleRevenge(int32_t id);
    void sortBuff();

    const battle::Player& _player;
    Ref<UIImageText> _nameText, _legionText, _gemText;
    Ref<UIImage> _hpImage, _targetHpImage, _revengeImage, _offlineImage, _hunterMark;
    Ref<UIHeadImage> _flagImage;
    std::vector<Ref<HeadBuff>> bufflist;
    std::vector<Weak<UIView>> _damages;  // the numbers in flight, from the lowest row up
    double _health = 1, _targetHealth = 0;
    int32_t _hasGem = 0;
    bool _isRevenge = false, _isOffline = false, _isHunted = false, _isRepairing = false;
    uint32_t _lastLayer = 50;
};
