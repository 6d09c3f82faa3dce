#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

// Access to the device's own tools. Does nothing on a device without them.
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
    // The first value is the width that it takes from each side, in pixels.
    std::vector<std::string> getNotchSize() const;

    void nativeLogOut(const std::string& text);

private:
    void onStatus(const std::string& code, const std::string& level);

    std::optional<uint32_t> _notchCount;
    Callback<> _postUserAgreement;
};
