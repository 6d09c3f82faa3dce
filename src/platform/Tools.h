#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

// The device's own tools, for the rest of the game. Where a device has none, nothing happens.
class Tools : public Single<Tools>, public Tracked {
public:
    Tools();

    bool isSupported() const;

    // Calls the entry's postUserAgreement, once, as soon as the player has agreed.
    void setBrakmoorMain(Callback<> postUserAgreement) { _postUserAgreement = std::move(postUserAgreement); }
    void getUserAgreement();  // an Error when nobody can ask him

    void getNotchCount();
    bool getNotchCountFinish() const { return _notchCount.has_value(); }
    bool hasNotch() const { return _notchCount.value_or(0) > 0; }
    std::vector<std::string> getNotchSize() const;  // the first is what it takes from each side, in pixels

    void nativeLogOut(const std::string& text);

private:
    void onStatus(const std::string& code, const std::string& level);

    std::optional<uint32_t> _notchCount;
    Callback<> _postUserAgreement;
};
