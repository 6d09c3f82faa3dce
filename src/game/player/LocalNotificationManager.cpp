/*
 * Collects everything the player may want to be told about later and schedules one notification
 * for each item. `pushLoaclNotification()` walks through the upgrades, fuel, rewards for absence,
 * expiring looks and weekly notices, and then lets the rankings and techs add their own. Each
 * helper works out a delay from now in milliseconds and hands it to `remind()`. The weekly notices
 * must have been stored before by `setNoticesLeftTime()`.
 */
#include "game/player/LocalNotificationManager.h"

#include "content/LT.h"
#include "data/StoreCodes.h"
#include "data/TankData.h"
#include "data/rows/PlayerRows.h"
#include "game/garage/TechManager.h"
#include "game/player/Fuel.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/rankings/TopListManager.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "platform/ServerNotification.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"

namespace {

// The title is passed as a key, but the text must already be localized. The delay is cut to whole
// seconds and is at least 1, so 500 ms becomes 1 second instead of 0.
void remind(const std::string& titleKey, const std::string& text, int64_t inMs) {
    ServerNotification::pushNotice(LTString(titleKey), text, std::max<int64_t>(1, inMs / 1000));
}

void remindOfUpgrades(const TankData& tank) {
    static constexpr const char* prefixes[] = {"", "TRACKS_", "ENGINE_", "TURRET_", "BARREL_", "ARMOR_"};
    for (const auto& part : tank.upgrades()) {
        if (!part->is_started() || part->remnantMillisecond() <= 0) continue;
        // A part type beyond the table gets no prefix and so the general upgrade name.
        const std::string prefix = part->type < std::size(prefixes) ? prefixes[part->type] : "";
        // Five levels share one name: levels 1 to 5 give grade 1, level 6 gives (6 - 1) / 5 + 1 =
        // 2. Level 0 is raised to 1 first, because the unsigned subtraction would wrap around.
        const uint32_t grade = (std::max(part->level(), 1u) - 1) / 5 + 1;
        const std::string name = LTString(prefix + "UPGRADE_L" + std::to_string(grade));
        remind("CHAT_UPGRADE_COMPLETED", replaceFirst(LTString("NOTIFICATION_RESEARCH"), "#{name}", name),
               part->remnantMillisecond());
    }
}

void remindOfFuel() {
    const auto& gauge = fuel().energyPrice;
    // A full gauge needs no reminder. This also guarantees that at least one point is missing, so
    // the count of further points below can't become negative.
    if (!gauge || gauge->energy_current >= gauge->energy_max) return;
    const int64_t perPoint =
        int64_t{Configuration::serverSetting.energyResumeMin} * QXUtility::MINUTES_TO_MILLISECONDS;
    // The time until the next point, plus a full interval for each point after it. With 7 of 10
    // points, 6 minutes per point and 2 minutes until the next one, this is 2 + (10 - 7 - 1) * 6 =
    // 14 minutes. If the time of the next point is unknown, a full interval is assumed.
    remind("NOTIFICATION_ERERGY_FULL_TITLE", LTString("NOTIFICATION_ERERGY_FULL"),
           fuel().energyResumeTime.value_or(perPoint) +
               (gauge->energy_max - gauge->energy_current - 1) * perPoint);
}

void remindToComeBack(const DB_AFK_REWARDS& reward) {
    // A day without a reward gets no reminder, so below at least one of the two amounts is not
    // zero.
    if (reward.fund == 0 && reward.diamond == 0) return;
    std::string text = LTString(reward.diamond == 0 ? "NOTIFICATION_DAY_FUNDS"
                                : reward.fund == 0  ? "NOTIFICATION_DAY_DIAMONDS"
                                                    : "NOTIFICATION_DAY_FAD");
    text = replaceFirst(text, "#{fund}", LTNumber(reward.fund));
    text = replaceFirst(text, "#{diamond}", LTNumber(reward.diamond));
    remind("NOTIFICATION_SESSION_TITLE", text, int64_t{reward.day_count} * QXUtility::DAYS_TO_MILLISECONDS);
}

// Reminds the player one hour before a pattern or decal expires.
void remindOfLook(const TankData& tank, const PatternDecalBaseInfo& look, const std::string& kind,
                  std::string_view placeholder) {
    // A look with 90 minutes left is announced in 30 minutes; one with an hour or less is not
    // announced at all.
    const int64_t due = look.remnantMillisecond() - QXUtility::HOURS_TO_MILLISECONDS;
    if (!look.isUsable() || due <= 0) return;
    const std::string text =
        replaceFirst(LTString(kind + "_NOTIFICATION_CENTENT"), "#{Tank}", LTString(tank.tankName()));
    const std::string bonus = Labels::getPatternDecalStr(look).substr(1);  // without the "+"
    remind(kind + "_NOTIFICATION_TITLE", replaceFirst(text, placeholder, bonus), due);
}

}  // namespace

void LocalNotificationManager::setNoticesLeftTime(const XMO_Notices_Left_time& message) {
    // A new message replaces the earlier notices completely.
    noticeList.clear();
    for (const auto& notice : message.nlts) noticeList.emplace_back(notice);
}

void LocalNotificationManager::pushLoaclNotification() {
    for (const auto& tank : ownedTanks().tanks) {
        if (tank->is_usable()) remindOfUpgrades(*tank);
    }
    remindOfFuel();
    for (const auto& reward : GameTables::AFK_REWARDS()) remindToComeBack(*reward);
    for (const auto& tank : ownedTanks().tanks) {
        // Reminders about looks are scheduled only in this edition, and only for usable tanks.
        if (!tank->is_usable() || !Configuration::isAndroidCN()) continue;
        for (const auto& pattern : tank->patterns()) remindOfLook(*tank, *pattern, "PATTERN", "#{Pattern}");
        for (const auto& decal : tank->decals()) remindOfLook(*tank, *decal, "DECAL", "#{Decal}");
    }
    for (const NoticeInfo& notice : noticeList) {
        // Notices that are already due are skipped here, since `remind()` would otherwise show
        // them after one second.
        if (notice.endTime <= 0) continue;
        if (notice.xmo->type == NOTICES_TYPE::WEEK_BOUNS)
            remind("BRAKMOOR", LTString("PN_MONDAY_TIPS_CONTENT"), notice.endTime);
        if (notice.xmo->type == NOTICES_TYPE::WEEL_SALE)
            remind("SALE_TITLE", LTString("PN_WEEKEND_SALE_CONTENT"), notice.endTime);
    }
    topLists().setTopListNotification();
    techs().setTechNotification();
}
