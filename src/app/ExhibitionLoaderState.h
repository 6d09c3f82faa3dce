#pragma once
#include <optional>

#include "app/LoaderState.h"

class ExhibitionWorld;

// Builds the lobby behind the loading screen, and waits for the sign-in or for a battle's result. Its
// arguments: whether it comes from the splash screen, and the page to open.
class ExhibitionLoaderState : public LoaderState {
public:
    ExhibitionLoaderState();
    void init(const StateArguments& args) override;
    void enterStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;

private:
    bool buildLobby();
    bool knowsThePlayer() const;
    bool preparePage();
    bool awaitResult();
    bool enterLobby();
    void timeOut() override;

    struct Entry {
        bool fromSplash = false;
        uint32_t page = 0;
        Ref<ExhibitionWorld> world;
    } _entry;
    std::optional<int64_t> _waitGameResuit;  // the end of the wait, on the frame clock
};
