/*
 * Tracks the elite level and the remaining elite time, and passes the resulting upgrade speed on
 * to the owned tanks. setVipInfo() takes in what the server reports; update() notices that the
 * time has run out or that a new day has begun, and asks the server through Vip. updateUI()
 * compares the shown level with the real one and leads, directly or after the bar's animation, to
 * checkLevelup(), which announces one level per call. The rest runs the introduction, whose steps
 * are linked by dialog callbacks and `_vipTip`.
 */
#include "game/offers/VipManager.h"

#include "data/Tables.h"
#include "data/rows/LookRows.h"
#include "data/rows/StoreRows.h"
#include "game/offers/Vip.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/ServerClock.h"
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "net/ServerLog.h"
#include "runtime/base/Strings.h"
#include "shell/QXUtility.h"
#include "ui/core/UIViewManager.h"

static void reportError(const std::string& what) {
    ServerLog::pushLog(ServerLog::TYPE_ERROR, "Vip", what + QXUtility::getStackTrace());
}

VipManager::VipManager() {
    const auto levels = table<DB_VIP_LEVEL>();
    // The order matters: front() is used as the lowest level, back() as the highest, and the
    // number of rows as the top level.
    levels->sort(&DB_VIP_LEVEL::level);
    for (const auto& row : *levels) _vip_info.emplace_back(*row);
    // The code below needs at least one level, so an empty table is replaced by one level without benefits.
    if (_vip_info.empty()) {
        reportError("the table vip_level is empty");
        DB_VIP_LEVEL lowest;
        lowest.level = 1;
        _vip_info.emplace_back(lowest);
    }
    // Points into the vector, so no level may be added after this.
    _current_vip_info = &_vip_info.front();

    _vip_decal_pattern_unlock_info.resize(_vip_info.size());
    const auto mark = [&](const auto& looks) {
        for (const auto& look : looks) {
            // Level 3 marks index 2. Level 0 wraps around to a huge number, which the next test
            // rejects.
            const size_t place = static_cast<size_t>(look->vip_level) - 1;
            if (place < _vip_decal_pattern_unlock_info.size()) _vip_decal_pattern_unlock_info[place] = 1;
        }
    };
    mark(GameTables::DECAL_MODEL());
    mark(GameTables::PATTERN_MODEL());
    setCurrent(this);
}

void VipManager::update() {
    updateVipInfo();
    updateVipDayBonus();
}

void VipManager::setVipInfo(uint32_t level, uint32_t exp, uint32_t leftSeconds) {
    if (level == 0) reportError("level is 0!");
    _level = std::max(level, 1u);
    // A shown level of 0 means that nothing has been reported yet. The first report sets it
    // directly, so levels from earlier sessions are not announced.
    if (_show_level == 0) _show_level = std::min(_level, max_level());
    _exp = exp;
    _vipLeftTime = leftSeconds;
    _leftTime = Countdown(leftSeconds);
    _current_vip_info = &getVipLvInfo(_level);
    updateUI();
    // Must come after the countdown and the level's row are set, because getUpgradeRate() reads
    // both.
    ownedTanks().updateUpgradeRate(getUpgradeRate());
}

// Elite time may be granted during a battle, where the waiting indicator would be in the way.
void VipManager::requestVipInfo() { Vip::getVipInfo(ExhibitionUI::instance() != nullptr); }

void VipManager::updateVipInfo() {
    // hasVip() keeps the server's last word while the countdown runs on, so both together tell
    // that the time has ended since.
    if (!hasVip() || leftTime() > 0) return;
    ownedTanks().updateUpgradeRate(1, -leftTime());  // the elite time ended -leftTime() ms ago
    if (Vip::canRequestVipInfoAgain()) Vip::getVipInfo();
}

void VipManager::updateVipDayBonus() {
    if (!ServerClock::nowTime()) return;
    const int64_t now = ServerClock::nowDate();
    // A new day is therefore noticed up to ten minutes late.
    if (now - _vipDayBonusCheckTime < VIP_DAY_BONUS_CHECK_TIME) return;
    _vipDayBonusCheckTime = now;
    const int day = localDate(now).day;
    // The first check only remembers the day. The bonus is requested when it changes, for example
    // from 14 to 15.
    if (_vipDayBonusDay && *_vipDayBonusDay != day) Vip::getVipDayBonus();
    _vipDayBonusDay = day;
}

const VipInfo& VipManager::getVipLvInfo(uint32_t level) const {
    const auto found = std::ranges::find(_vip_info, level, &VipInfo::level);
    if (found != _vip_info.end()) return *found;
    reportError("level is not find! ");
    return _vip_info.front();
}

// An increase of 25 percent gives 1.25.
double VipManager::getUpgradeRate() const { return leftTime() > 0 ? 1 + vipUpgradeRate() : 1; }

uint32_t VipManager::needExp() const {
    if (_level >= max_level()) return maxExp();
    // If the next level needs 500, 420 points leave 80. With 620 points the max gives 0 instead of
    // wrapping around.
    return std::max(getVipLvInfo(_level + 1).exp, _exp) - _exp;
}

// Points beyond the top level: 1200 with a top of 1000 gives 200, and 800 gives 0.
uint32_t VipManager::maxExp() const { return _exp - std::min(_exp, _vip_info.back().exp); }

double VipManager::percentExp() const {
    if (is_max()) return 1;
    if (_show_level == 0) return 0;
    const double from = getVipLvInfo(_show_level).exp, to = getVipLvInfo(_show_level + 1).exp;
    // Between 100 and 300, 150 points give 0.25. Two levels with equal points would otherwise
    // divide by zero.
    return to > from ? (_exp - from) / (to - from) : 1;
}

void VipManager::updateUI() {
    // Without a visible bar there is no animation to wait for.
    if (!uiView || isBarHidden) {
        checkLevelup();
    } else if (is_max()) {
        uiView->setVipBarUI(_show_level);
    } else if (_show_level < _level) {
        uiView->showProgressBarAnimation(1, getVipLvInfo(_show_level + 1).exp,
                                         {this, &VipManager::checkLevelup});
    } else {
        uiView->showProgressBarAnimation(percentExp(), needExp());
    }
}

// Announces only levels that are in the table, even if the player's level is higher.
void VipManager::checkLevelup() {
    if (_show_level < std::min(_level, max_level())) VipLevelUp();
}

void VipManager::VipLevelUp() {
    // From 3 to 5, this call announces 4, and 5 waits for the next check.
    _show_level = checkLevel(_show_level + 1);
    if (uiView) uiView->setVipBarUI(_show_level);
    ShowVipLevelUp();
}

void VipManager::ShowVipLevelUp() {
    notifications().pushNotification({Notification::VIP_LEVEL_UP, Notification::PRIORITY_TOP, _show_level});
}

void VipManager::enterVipInfoUI(uint32_t level) { ::enterVipInfoUI(level); }

bool VipManager::hasUnlockedVipTips() const { return me().rankLevel() >= 2; }

bool VipManager::checkVipTip() {
    if (!GameStepManager::isOutTechGameStep() || !hasUnlockedVipTips() || vipTipsActive() ||
        RoleFlagsManager::hasFlag(RoleFlagsManager::IS_SHOW_VIP_TIPS))
        return false;
    notifications().pushUnlessQueued({Notification::SHOW_VIP_TIP, Notification::PRIORITY_NORMAL});
    return true;
}

void VipManager::showVipTip(const char* key, void (VipManager::*dismissed)()) {
    const auto adviser = GameStepManager::getAvatar(key, {this, dismissed});
    _vipTip = adviser.get();
    views().createThisDialog(adviser);
}

void VipManager::setVipTip() { showVipTip("ELITE_TUTORIAL_INTRO", &VipManager::setlockedVipTips); }

void VipManager::setlockedVipTips() {
    // The dialog is closing, so the tip is tied to the top bar instead. Otherwise vipTipsActive()
    // would turn false before the icon is touched.
    if (auto* lobby = ExhibitionUI::instance()) _vipTip = lobby->view(TopBarPanel.name);
    signalPointAtIcon.execute();
}

void VipManager::checkVipTip2() {
    if (!vipTipsActive()) return;
    signalIconTouched.execute();
    showVipTip("ELITE_TUTORIAL_INTRO02", &VipManager::VipTipsOver);
}

void VipManager::VipTipsOver() {
    _vipTip = nullptr;
    RoleFlagsManager::setVipTipsFlagsTrue();
}
