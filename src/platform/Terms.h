#pragma once
#include <string>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

// The publisher's terms and age check, shown before the game connects to the game server. The result
// doesn't matter: the player may enter in any case, and immediately if the device has no such check.
class Terms : public OnDemand<Terms>, public Tracked {
public:
    Terms();
    bool isSupported() const { return _isSupported; }
    bool allowEnterGame() const { return _allowEnterGame; }

    void start();
    void onResume();  // called when the game returns from the background

private:
    void onStatus(const std::string& code);
    void show();
    void complete();

    const bool _isSupported;
    bool _displayTermsUIOnResume = false, _allowEnterGame = false;
};
