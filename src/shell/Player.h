#pragma once
#include <cstdint>
#include <string>

// What the lower floors ask about the player. The player state hub answers; before it exists, nobody is
// signed in.
struct Player {
    virtual ~Player() = default;
    virtual uint32_t roleId() const { return 0; }        // 0: not signed in
    virtual bool inBackground() const { return false; }  // the application is deactivated
    virtual bool justBack() const { return false; }      // back from the background, nothing received since
    virtual void noteReceived() {}                       // a message came: `justBack` ends
    virtual int64_t playTimeMs() const { return 0; }     // since the sign-in
    virtual std::string tutorialStep() const {
        return {};
    }  // the rookie tutorial's current step, empty without one

    static Player& current();
    static void setCurrent(Player* player);  // null: nobody
};
