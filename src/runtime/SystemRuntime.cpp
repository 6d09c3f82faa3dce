/*
 * Builds the desktop's runtime on SDL's event subsystem as one block of members that are made and
 * destroyed together. Outside::poll empties SDL's queue: an event goes first to the application
 * object, which turns window changes into activate and deactivate, then to the listeners of
 * onEvent. The subsystem is started before the block and released after it.
 */
#include "runtime/SystemRuntime.h"

#include <SDL.h>

#include "runtime/Error.h"
#include "runtime/Runtime.h"
#include "runtime/Sockets.h"

namespace {

class Desktop : public Application {
public:
    Desktop(EventLoop& loop, const Program& program)
        : Application(loop), _version(program.version), _bundleId(program.bundleId) {}

    std::string version() const override { return _version; }
    std::string bundleId() const override { return _bundleId; }
    // Only the first preferred locale counts. Chinese is split by country: zh with HK gives zh-TW,
    // zh without a country gives zh-CN, while de with AT stays de.
    std::string language() const override {
        const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(), SDL_free);
        if (!locales || !locales->language) return "en";
        const std::string language = locales->language, country = locales->country ? locales->country : "";
        if (language != "zh") return language;
        return country == "TW" || country == "HK" || country == "MO" ? "zh-TW" : "zh-CN";
    }
    DeviceKind device() const override { return DeviceKind::Desktop; }

    void tell(const SDL_Event& event) {
        if (event.type == SDL_QUIT) exit(0);
        if (event.type != SDL_WINDOWEVENT) return;
        const auto change = event.window.event;
        if (change == SDL_WINDOWEVENT_MINIMIZED || change == SDL_WINDOWEVENT_HIDDEN) setActive(false);
        if (change == SDL_WINDOWEVENT_RESTORED || change == SDL_WINDOWEVENT_SHOWN) setActive(true);
    }

private:
    void browse(const std::string& url) override {
        if (SDL_OpenURL(url.c_str()) != 0) logLine("no browser opens " + url + ": " + SDL_GetError());
    }
    void setActive(bool active) {
        // The state is stored before anybody is told, and a repeated one stops here: a window
        // minimised and then hidden raises deactivate once.
        if (std::exchange(_active, active) == active) return;
        (active ? activate : deactivate).tell();
    }

    const std::string _version, _bundleId;
    bool _active = true;
};

// Rests on the sockets and hands over what SDL has to tell.
struct Outside : Sockets {
    using OnEvent = Listeners<const SDL_Event&>;
    Outside(const Clock& clock, OnEvent& onEvent) : Sockets(clock), onEvent(onEvent) {}
    void poll() override {
        for (SDL_Event event; SDL_PollEvent(&event);) {
            app->tell(event);
            onEvent.tell(event);
        }
    }
    OnEvent& onEvent;
    // Set late because of a circle: Desktop needs the loop, and the loop needs this object. poll()
    // uses it unchecked, so it must be set before the first poll.
    Desktop* app = nullptr;
};

std::filesystem::path userData(const std::string& folder) {
    const std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetPrefPath("", folder.c_str()), SDL_free);
    if (!path) throw Error(std::string("[Runtime] no folder for the user's data: ") + SDL_GetError());
    return path.get();
}

}  // namespace

// The order of the members matters: later ones take references to earlier ones, and destruction
// runs in reverse, so scope goes before the runtime it refers to.
struct SystemRuntime::Inside {
    SystemClock clock;
    Outside outside;
    EventLoop loop{clock, outside};
    Desktop app;
    const std::unique_ptr<Network> network = outside.network(loop);
    const std::unique_ptr<Http> http = openHttp(loop);
    DiskFiles files;
    SharedStore store{files};
    SecretStore secrets{loop, openKeyring()};
    const std::unique_ptr<Audio> audio = openAudio(loop, files);
    Extensions extensions;
    Runtime runtime{clock, loop, app, *network, *http, files, store, secrets, *audio, extensions};
    const RuntimeScope scope{runtime};

    Inside(const Program& program, const std::filesystem::path& data, Outside::OnEvent& onEvent)
        : outside(clock, onEvent), app(loop, program), files(program.assets, data, data) {
        outside.app = &app;
        // The function holds its own copy of the agreement, so it doesn't depend on how long the
        // caller keeps program.
        extensions.add(DeviceTools::Name,
                       [agreement = program.agreement] { return desktopTools(agreement); });
    }
};

SystemRuntime::SystemRuntime(const Program& program) {
    if (SDL_InitSubSystem(SDL_INIT_EVENTS) != 0) throw Error(std::string("[Runtime] ") + SDL_GetError());
    _inside = std::make_unique<Inside>(program, userData(program.folder), onEvent);
}
SystemRuntime::~SystemRuntime() {
    // Done by hand, since the member would otherwise go only after this body, with the subsystem
    // already released.
    _inside.reset();
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}
