#pragma once
#include <cstdint>
#include <optional>

#include "shell/Single.h"

struct XMO_Chat_Forbidden;

// Limits how often the player may post, and stores which messages were read.
class ChatLimits : public Single<ChatLimits> {
public:
    static constexpr uint32_t CHAT_FOREVER_TIME = 7'776'000;  // seconds of a ban that counts as permanent

    // Milliseconds since the last post or abuse report. The chat sets them to 0, and allows the next post or
    // report when the time has reached its limit.
    uint32_t global_block_now = UINT32_MAX, legion_block_now = UINT32_MAX, report_block_now = UINT32_MAX;
    static uint32_t global_block_seconds();
    static uint32_t legion_block_seconds();
    static uint32_t report_block_seconds();

    void handlerChatForbidden(const XMO_Chat_Forbidden& ban);
    void setForbiddenLeftSec(int64_t seconds);
    int64_t forbidden_left_sec() const;  // in milliseconds, despite the name; banned while above 0
    bool isChatBanForever = false;
    bool isShowBan = false;  // the chat has shown the ban

    static bool isShowChatTips();  // stored on the device
    static void setShowChatTips(bool shown);

    // The time of the last message seen, in seconds since 1970.
    double lastViewGlobeMessages = 0, lastViewLegionMessages = 0, lastViewLegionEventMessages = 0;
    // If `time` is 0, the old time is kept.
    static void savelastViewMessages(uint32_t chatMode, double time);

    void loadLastViewMessages();

    void updateChatUIBlock(int32_t ms);  // called about once a second

private:
    std::optional<int64_t> _banEnd;  // when the ban ends, on the frame clock
};

inline ChatLimits& chatLimits() { return *ChatLimits::instance(); }
