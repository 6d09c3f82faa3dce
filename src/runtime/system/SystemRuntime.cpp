#include "runtime/system/SystemRuntime.h"

#include <SDL.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "runtime/base/Error.h"
#include "runtime/display/ScreenRefresher.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "runtime/gpu/Gpu.h"
#include "runtime/system/LoopbackHttp.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/Sockets.h"
#include "runtime/system/Window.h"
#include "runtime/system/Worker.h"

namespace {

class Desktop : public Application {
public:
    Desktop(EventLoop& loop, Program program) : Application(loop), _program(std::move(program)) {}

    std::string version() const override { return _program.version; }
    std::string bundleId() const override { return _program.bundleId; }
    std::string language() const override {
        const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(), SDL_free);
        if (!locales || !locales->language) return "en";
        const std::string language = locales->language, country = locales->country ? locales->country : "";
        if (language != "zh") return language;
        return country == "TW" || country == "HK" || country == "MO" ? "zh-TW" : "zh-CN";
    }
    DeviceKind device() const override { return _program.device; }

private:
    // Doesn't use SDL_OpenURL, which doesn't report a missing browser.
    void browse(const std::string& url) override {
        if (_program.browse) return _program.browse(url);
        std::string opener = "xdg-open", page = url;
        char* const words[] = {opener.data(), page.data(), nullptr};
        pid_t process = 0;
        // The browser may outlive this program. If it inherited our connections, they would stay open, and
        // the game server wouldn't notice that the player has left.
        posix_spawn_file_actions_t closing;
        posix_spawn_file_actions_init(&closing);
        posix_spawn_file_actions_addclosefrom_np(&closing, STDERR_FILENO + 1);
        const int error = posix_spawnp(&process, words[0], &closing, nullptr, words, environ);
        posix_spawn_file_actions_destroy(&closing);
        if (error) return onBrowseFailed(url);
        follow(process, url, rt().clock.ms() + BrowserStartMs);
    }
    // Checks the opener's exit code. The opener may run as long as the browser, so after `until` a failure no
    // longer counts.
    void follow(pid_t opener, const std::string& url, int64_t until) const {
        int status = 0;
        if (waitpid(opener, &status, WNOHANG) == 0)
            rt().loop.after(500, [this, opener, url, until] { follow(opener, url, until); });
        else if (status != 0 && rt().clock.ms() < until)
            onBrowseFailed(url);
    }
    void onBrowseFailed(const std::string& url) const {
        logLine("[Application] no browser could open " + url);
        if (_program.onBrowseFailed) _program.onBrowseFailed(url);
    }

    static constexpr int64_t BrowserStartMs = 10'000;
    const Program _program;
};

// The window with its contents, and the steps of each frame.
struct Screen : Tracked {
    const FastSoftwareRendering speed;
    Window window;
    Stage stage{window.width(), window.height(), window.dpi(),
                window.hasCursor() && rt().app.device() == DeviceKind::Desktop};
    Stage3D stage3D{window};
    ScreenPainter painter{window};
    ScreenRefresher refresher{window, painter};
    const Subscription frames = rt().loop.onFrame([this] { frame(); });

    Screen(const std::string& title, int width, int height) : window(title, width, height) {
        // On a desktop the player can resize the window freely. The stage in it keeps its aspect ratio, with
        // black bars beside it, so that the interface isn't stretched.
        if (stage.hasCursor()) window.keepShape(double(width) / height);
        window.onClose = [] { rt().app.exit(0); };
        stage.onActivate.add(this, [] { rt().app.activate.tell(); });
        stage.onDeactivate.add(this, [] { rt().app.deactivate.tell(); });
    }
    void frame() {
        stage.frame();
        if (!stage.active()) return;
        const bool changed = refresher.refresh(*stage.root, stage3D.picture());
        stage3D.invalidate();
        stage3D.dark = refresher.shaded();
        changed ? window.swap() : window.check();
    }
    Image picture() {
        const GpuPicture behind = stage3D.picture();
        painter.draw(*stage.root, behind.texture, behind.place);
        stage3D.invalidate();
        return painter.read();
    }
};

// Waits on the sockets, and delivers the events of the player and the system.
struct Outside : Sockets {
    using Sockets::Sockets;
    std::unique_ptr<Screen> screen;
    void poll() override {
        if (screen) return screen->window.poll(screen->stage);
        for (SDL_Event event; SDL_PollEvent(&event);) {
            if (event.type == SDL_QUIT) rt().app.exit(0);
        }
    }
};

std::filesystem::path userData(const std::string& folder) {
    const std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetPrefPath("", folder.c_str()), SDL_free);
    if (!path)
        throw Error(std::string("[Runtime] cannot create the folder for the user's data: ") + SDL_GetError());
    return path.get();
}

// SDL turns an interrupt signal into SDL_QUIT. SIGPIPE would end the program when nobody reads its output any
// more, so it gets an empty handler, not SIG_IGN, which a browser that we open would inherit.
struct SdlEvents {
    SdlEvents() {
        signal(SIGPIPE, [](int) {});
        if (SDL_InitSubSystem(SDL_INIT_EVENTS) != 0) throw Error(std::string("[Runtime] ") + SDL_GetError());
    }
    ~SdlEvents() { SDL_QuitSubSystem(SDL_INIT_EVENTS); }
};

}  // namespace

struct SystemRuntime::Inside {
    const SdlEvents events;
    bool seesDisplay = false;
    SystemClock clock;
    Outside outside{clock};
    EventLoop loop{clock, outside};
    Desktop app;
    const std::unique_ptr<Network> network = outside.network(loop);
    const std::unique_ptr<Http> web = openHttp(loop);
    LoopbackHttp loopback{*web};
    Http& http;
    DiskFiles files;
    DeviceSettings store{files};
    SecretStore secrets{loop, openKeyring()};
    const std::unique_ptr<Audio> audio = openAudio(loop, files);
    Extensions extensions;
    Worker worker;
    Runtime runtime{clock, loop, app, *network, http, files, store, secrets, *audio, extensions};
    const RuntimeScope scope{runtime};

    Inside(const Program& program, const std::filesystem::path& data)
        : app(loop, program), http(program.loopbackOnly ? loopback : *web), files(appFolder(), data, data) {
        runtime.worker = &worker;
        extensions.add(DeviceTools::Name, [program] { return desktopTools(program.agreement, program.ask); });
    }
    ~Inside() {
        outside.screen = nullptr;
        if (seesDisplay) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
};

SystemRuntime::SystemRuntime(const Program& program)
    : _inside(std::make_unique<Inside>(program, userData(program.folder))) {}
SystemRuntime::~SystemRuntime() = default;

// Doesn't disconnect from the display server: some display servers restart when their only client
// disconnects, and may not be ready again when the window opens.
bool SystemRuntime::hasDisplay() const {
    if (!_inside->seesDisplay && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    _inside->seesDisplay = true;
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

void SystemRuntime::tell(const std::string& title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

void SystemRuntime::show(const std::string& title, int width, int height) {
    auto& screen = _inside->outside.screen = std::make_unique<Screen>(title, width, height);
    rt().stage = &screen->stage;
    rt().stage3D = &screen->stage3D;
    rt().loop.frameRate(30);
}

Image SystemRuntime::picture() { return _inside->outside.screen->picture(); }
