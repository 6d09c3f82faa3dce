#pragma once
#include <string>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

// The publisher's terms and age check, which comes before the game hall. Whatever it finds, the player is let
// in; where a device has none, at once.
class Terms : public OnDemand<Terms>, public Tracked {
public:
    Terms();
    bool isSupported() const { return _isSupported; }
    bool allowEnterGame() const { return _allowEnterGame; }

    void start();
    void onResume();  // the game comes back from the background

private:
    void onStatus(const std::string& code);
    void show();
    void complete();

    const bool _isSupported;
    bool _displayTermsUIOnResume = false, _allowEnterGame = false;
};
