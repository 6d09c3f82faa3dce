#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

// Native functions of a phone: the user agreement, the size of the notch, and the system's log. Does nothing
// on a device without them.
class Tools : public Single<Tools>, public Tracked {
public:
    Tools();

    bool isSupported() const;

    // Sets the callback that is called once, when the player has accepted the agreement.
    void setBrakmoorMain(Callback<> postUserAgreement) { _postUserAgreement = std::move(postUserAgreement); }
    void getUserAgreement();  // throws an Error if the device can't ask the player

    void getNotchCount();
    bool getNotchCountFinish() const { return _notchCount.has_value(); }
    bool hasNotch() const { return _notchCount.value_or(0) > 0; }
    // The first value is the margin for the notch at the left and right edges of the screen, in pixels.
    std::vector<std::string> getNotchSize() const;

    void nativeLogOut(const std::string& text);

private:
    void onStatus(const std::string& code, const std::string& level);

    std::optional<uint32_t> _notchCount;
    Callback<> _postUserAgreement;
};
