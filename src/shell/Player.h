#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "shell/Provided.h"

// What lower floors can ask about the player. The session implements it; before the first session nobody is
// signed in.
struct Player : Provided<Player> {
    virtual ~Player() = default;
    virtual uint32_t roleId() const { return 0; }  // 0: not signed in
    virtual std::string nickName() const { return {}; }
    virtual bool inBackground() const { return false; }     // the application is deactivated
    virtual int64_t activeMs() const { return INT64_MAX; }  // since it was last activated
    virtual bool justBack() const { return false; }         // activated again, but nothing received since
    virtual void onMessageReceived() {}  // called for each received message; ends `justBack`
    virtual std::optional<int64_t> playTimeMs() const { return {}; }  // total, once the server has sent it
    // The current step of the rookie tutorial; empty outside it.
    virtual std::string tutorialStep() const { return {}; }
};
