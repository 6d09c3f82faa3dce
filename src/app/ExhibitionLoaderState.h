#pragma once
#include <optional>

#include "app/LoaderState.h"

// Builds the lobby behind the loading screen, and waits for the sign-in or for a battle's result.
class ExhibitionLoaderState : public LoaderState {
public:
    ExhibitionLoaderState();
    void init(const StateArguments& args) override;
    void enterStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;

private:
    bool buildLobby();
    bool hasPlayerData() const;
    bool preparePage();
    bool awaitResult();
    bool enterLobby();
    void timeOut() override;

    LobbyEntry _entry;  // passed on to the lobby's state
    // When to stop waiting for the battle's result, in frame clock time.
    std::optional<int64_t> _waitGameResuit;
};
