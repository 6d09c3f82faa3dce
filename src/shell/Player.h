#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "shell/Provided.h"

// What the lower floors ask about the player. The session answers; before the first, nobody is
// signed in.
struct Player : Provided<Player> {
    virtual ~Player() = default;
    virtual uint32_t roleId() const { return 0; }  // 0: not signed in
    virtual std::string nickName() const { return {}; }
    virtual bool inBackground() const { return false; }     // the application is deactivated
    virtual int64_t activeMs() const { return INT64_MAX; }  // since it came back from there
    virtual bool justBack() const { return false; }  // back from the background, nothing received since
    virtual void noteReceived() {}                   // a message came: `justBack` ends
    virtual std::optional<int64_t> playTimeMs() const { return {}; }  // in all, once the server has told it
    virtual std::string tutorialStep() const { return {}; }  // of the rookie tutorial, empty without one
};
