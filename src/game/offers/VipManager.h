#pragma once
#include <optional>
#include <vector>

#include "data/OfferInfo.h"
#include "shell/Single.h"
#include "ui/widgets/native/UIVipBar.h"

// The elite level, which is permanent, and the elite time, during which its benefits apply. The level that
// the screens show lags behind the real one, so that each new level gets its own window.
class VipManager : public Single<VipManager>, public EliteLevel, public Tracked {
public:
    static constexpr int64_t VIP_DAY_BONUS_CHECK_TIME = 600'000;  // ms

    VipManager();
    void update();

    void setVipInfo(uint32_t level, uint32_t exp, uint32_t leftSeconds);
    void requestVipInfo();  // shows the waiting indicator, except in battles

    uint32_t vip_level() const { return _level; }
    uint32_t exp() const { return _exp; }
    uint32_t show_level() const override { return _show_level; }
    uint32_t max_level() const override { return static_cast<uint32_t>(_vip_info.size()); }
    uint32_t needExp() const override;
    uint32_t maxExp() const override;
    double percentExp() const override;
    int64_t leftTime() const override { return _leftTime; }  // ms; elite time runs while it is above 0
    bool hasVip() const { return _vipLeftTime != 0; }        // according to the server's last message

    double getUpgradeRate() const;  // the speed of developments and deliveries: 1 without elite time
    double vipUpgradeRate() const { return _current_vip_info->upgrade_increase_rate / 100.0; }
    uint32_t vipUpgradeShowRate() const { return _current_vip_info->upgrade_increase_show_rate; }
    const VipInfo& getVipLvInfo(uint32_t level) const;
    // Indexed by level - 1: not 0 if that level unlocks a pattern or a decal.
    const std::vector<uint32_t>& vip_decal_pattern_unlock_info() const {
        return _vip_decal_pattern_unlock_info;
    }

    void updateUI();  // updates the elite bar, then announces a new level if there is one
    void checkLevelup();
    void enterVipInfoUI(uint32_t level) override;
    bool isBarHidden = false;  // the store sets it while its special tab covers the elite bar

    // The introduction to elite status: a dialog, a hand that points at the icon in the top bar, and a second
    // dialog.
    bool checkVipTip();
    void setVipTip();
    void checkVipTip2();  // called when the icon has been touched
    bool vipTipsActive() const { return bool(_vipTip); }
    bool hasUnlockedVipTips() const;
    // After the first signal, the top bar locks everything except the elite icon, and shows a hand that
    // points at it. After the second signal, it removes the lock and the hand.
    Signal<> signalPointAtIcon{"VipManager.signalPointAtIcon"};
    Signal<> signalIconTouched{"VipManager.signalIconTouched"};

private:
    void updateVipInfo();
    void updateVipDayBonus();
    void VipLevelUp();
    void ShowVipLevelUp();
    void setlockedVipTips();
    void VipTipsOver();
    void showVipTip(const char* key, void (VipManager::*dismissed)());

    std::vector<VipInfo> _vip_info;
    std::vector<uint32_t> _vip_decal_pattern_unlock_info;
    const VipInfo* _current_vip_info;
    uint32_t _exp = 0, _level = 0, _show_level = 0;
    Countdown _leftTime{0};
    uint32_t _vipLeftTime = 0;  // seconds, as last reported by the server
    std::optional<int> _vipDayBonusDay;
    int64_t _vipDayBonusCheckTime = 0;  // server time of the last check
    Weak<UIView> _vipTip;               // the view that shows the tip: when it closes, the tip ends
};

inline VipManager& vip() { return *VipManager::instance(); }
