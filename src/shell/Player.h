#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "shell/Provided.h"

// Information about the signed-in player, for code that must not depend on the session. The session
// implements this interface; before the first session the defaults below apply.
struct Player : Provided<Player> {
    virtual ~Player() = default;
    virtual uint32_t roleId() const { return 0; }  // 0: not signed in
    virtual std::string nickName() const { return {}; }
    virtual bool inBackground() const { return false; }     // the application is deactivated
    virtual int64_t activeMs() const { return INT64_MAX; }  // time since the application was last activated
    // True if the application is active again, but has received no message yet.
    virtual bool justBack() const { return false; }
    virtual void onMessageReceived() {}  // called for each received message; ends `justBack`
    // The total play time. Empty until the server has sent it.
    virtual std::optional<int64_t> playTimeMs() const { return {}; }
    // The current step of the rookie tutorial; empty outside it.
    virtual std::string tutorialStep() const { return {}; }
};
