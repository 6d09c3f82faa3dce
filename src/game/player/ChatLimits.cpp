/*
 * Keeps three kinds of chat state: the time since the last post or report, the end of a ban, and
 * the time up to which each channel was read. The timers only count up to their limits; the code
 * that posts has to compare and reset them. The read times live in fields and on the device, and
 * one table ties each channel's modes, storage key and field together, so that loading and saving
 * use the same rows.
 */
#include "game/player/ChatLimits.h"

#include "data/ChatCodes.h"
#include "net/messages/ChatMessages.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"
#include "shell/LocalData.h"
#include "shell/ServerSetting.h"

namespace {

using enum ChatChannel::Mode;

// One row for each channel with a read mark. Either mode selects the row; the global channel has
// no separate Korean mode, so its row repeats the same value.
struct Channel {
    uint32_t chatMode, koreanChatMode;
    const char* key;
    double ChatLimits::* lastView;
};
constexpr Channel Channels[] = {
    {GLOBLE_MODE, GLOBLE_MODE, "LASTVIEW_GLOBE_MESSAGE", &ChatLimits::lastViewGlobeMessages},
    {LEGION_MODE, KOREA_LEGION_MODE, "LASTVIEW_LEGION_MESSAGE", &ChatLimits::lastViewLegionMessages},
    {LEGION_EVENT_MODE, KOREA_LEGION_EVENT_MODE, "LASTVIEW_GAGE_MESSAGE",
     &ChatLimits::lastViewLegionEventMessages},
};

}  // namespace

uint32_t ChatLimits::global_block_seconds() { return Configuration::serverSetting.global_block_seconds; }
uint32_t ChatLimits::legion_block_seconds() { return Configuration::serverSetting.legion_block_seconds; }
uint32_t ChatLimits::report_block_seconds() { return Configuration::serverSetting.chat_report_interval; }

void ChatLimits::updateChatUIBlock(int32_t ms) {
    const auto advance = [ms](uint32_t& since, int64_t limitSeconds) {
        // A timer stops once it has reached its limit. With a limit of 10 seconds, 9,500 + 1,000
        // gives 10,500, and later calls leave it there. The start value UINT32_MAX is therefore
        // untouched, and the 64-bit sum with its cap prevents a wrap to a small number, which
        // would block the player again.
        if (since < limitSeconds * 1000)
            since = static_cast<uint32_t>(std::min<int64_t>(int64_t{since} + ms, UINT32_MAX));
    };
    advance(global_block_now, global_block_seconds());
    advance(legion_block_now, legion_block_seconds());
    advance(report_block_now, report_block_seconds());
}

void ChatLimits::handlerChatForbidden(const XMO_Chat_Forbidden& ban) {
    if (int64_t{ban.forbidden_left_sec} >= CHAT_FOREVER_TIME) isChatBanForever = true;
    setForbiddenLeftSec(ban.forbidden_left_sec);
}

// Stores the end and not the rest, so nothing has to count down. A ban of 60 seconds set at 5,000
// ends at 65,000; at 25,000 the getter returns 40,000. After the end the result turns negative.
void ChatLimits::setForbiddenLeftSec(int64_t seconds) { _banEnd = frameClock() + seconds * 1000; }
int64_t ChatLimits::forbidden_left_sec() const { return _banEnd ? *_banEnd - frameClock() : 0; }

bool ChatLimits::isShowChatTips() { return LocalData::loadString(LocalData::IS_SHOW_CHAT_TIPS) == "true"; }
void ChatLimits::setShowChatTips(bool shown) {
    LocalData::saveString(LocalData::IS_SHOW_CHAT_TIPS, shown ? "true" : "false");
}

// On a new device, all earlier messages count as read.
void ChatLimits::loadLastViewMessages() {
    for (const Channel& channel : Channels) {
        const std::string stored = LocalData::loadString(channel.key);
        if (stored.empty()) {
            // Writes both the field and the device, so the next load finds a stored time.
            savelastViewMessages(channel.chatMode, static_cast<double>(rt().clock.wallMs()) / 1000);
        } else {
            this->*channel.lastView = std::strtod(stored.c_str(), nullptr);
        }
    }
}

void ChatLimits::savelastViewMessages(uint32_t chatMode, double time) {
    for (const Channel& channel : Channels) {
        if (chatMode != channel.chatMode && chatMode != channel.koreanChatMode) continue;
        double& lastView = chatLimits().*channel.lastView;
        if (time != 0) lastView = time;
        LocalData::saveString(channel.key, numberText(lastView));
    }
}
