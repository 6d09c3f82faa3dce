#include "tests/Game.h"

#include "app/BrakmoorMain.h"
#include "app/ExceptionManager.h"
#include "content/ResourceController.h"
#include "engine/resource/ResourceLibrary.h"
#include "engine/scene/MainScene.h"
#include "game/player/NotificationManager.h"
#include "game/store/MarketManager.h"
#include "net/messages/LoginMessages.h"
#include "peers/hall/Economy.h"
#include "runtime/base/Codecs.h"
#include "runtime/base/Strings.h"
#include "runtime/display/LazyImageDecoding.h"
#include "runtime/display/ScreenRefresher.h"
#include "runtime/gpu/FastSoftwareRendering.h"
#include "runtime/gpu/GlDevice.h"
#include "runtime/gpu/Gpu.h"
#include "runtime/system/Window.h"
#include "shell/QXUtility.h"
#include "shell/StateController.h"
#include "tests/fixture/Sight.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"

namespace {

constexpr uint16_t HallPort = 8103, BattlePort = 8104;
constexpr int64_t FrameMs = 34;
constexpr const char* PromotionServer = "https://content.brakmoor.example";

// Serves the shipped files of promotions/ at the same addresses as the content server.
void servePromotions(FakeHttp& http) {
    DiskFiles disk(appFolder(), {}, {});
    for (const auto& file : std::filesystem::directory_iterator(appFolder() / "promotions")) {
        const std::string name = "promotions/" + file.path().filename().string();
        Bytes body = disk.read(Root::App, name).value();
        if (name.ends_with(".xml")) {
            const std::string page = replaceAll(std::string(view(body)), "@server@", PromotionServer);
            body.assign(page.begin(), page.end());
        }
        http.pages[PromotionServer + ("/" + name)] = {std::move(body), 200};
    }
}

struct NoCard : GpuDevice {
    std::string info() const override { return "No card"; }
    int maxTextureSize() const override { return 4096; }
};

// Draws with the real graphics card. This is slow, so nothing is drawn into the back buffer unless image() is
// taking a picture.
class ScreenshotDevice : public GlDevice {
public:
    ScreenshotDevice(Window& window, const bool& isEnabled)
        : GlDevice(window.context()), _isEnabled(isEnabled) {}

    void clear(const GpuState& state, uint32_t changes, const GpuClear& clear) override {
        if (passes(state, changes)) GlDevice::clear(state, changes, clear);
    }
    void draw(const GpuState& state, uint32_t changes, int first, int count) override {
        if (passes(state, changes)) GlDevice::draw(state, changes, first, count);
    }
    void present() override {
        if (_isEnabled) GlDevice::present();
    }

private:
    bool passes(const GpuState& state, uint32_t& changes) {
        const bool passes = _isEnabled || state.target.texture;
        if (std::exchange(_missed, !passes)) changes = GpuChange::All;
        return passes;
    }
    const bool& _isEnabled;
    bool _missed = false;
};

}  // namespace

// The hall's clock. It has the client's time, but continues when the client restarts.
struct Game::HallClock : Clock {
    const Clock* client = nullptr;
    int64_t before = 0;
    int64_t ms() const override { return before + (client ? client->ms() : 0); }
    int64_t wallMs() const override { return 1'773'140'400'000 + ms(); }  // a Tuesday, 11:00 UTC
};

// A connection between the client and a server, which run in the same process.
struct Game::Wire {
    Ref<FakePeer> peer;
    Ref<hall::ClientConnection> connection;
    std::deque<std::pair<int64_t, Task>> underWay;  // messages on their way, with their times of arrival
    bool wasConnected = false, over = false;
};

struct Game::Client : Tracked {
    std::optional<FastSoftwareRendering> speed;
    std::optional<LazyImageDecoding> lazyDecoding;
    // Declared before the runtime: the graphics context must outlive everything that the runtime destroys.
    std::optional<Window> window;
    std::optional<ScreenPainter> painter;
    std::optional<ScreenRefresher> refresher;
    bool looking = false, behindIsStill = false;
    Image seen;  // reused, since fresh memory for each picture would take a third of a frame's time
    Stage stage;
    std::optional<Stage3D> stage3D;
    std::optional<TestRuntime> runtime{std::in_place};
    std::optional<BrakmoorMain> main;
    Subscription frames;

    explicit Client(const GameSetup& setup)
        : stage(setup.width, setup.height, 96, setup.device == DeviceKind::Desktop) {
        if (setup.shown) speed.emplace();
        if (setup.drawn || setup.shown) {
            setenv("SDL_VIDEODRIVER", "offscreen", 0);
            painter.emplace(window.emplace("Brakmoor", setup.width, setup.height));
        } else {
            lazyDecoding.emplace();
        }
        if (setup.shown) {
            refresher.emplace(*window, *painter);
            stage3D.emplace(*window);
        } else {
            stage3D.emplace([this](const std::string&) -> std::unique_ptr<GpuDevice> {
                if (window) return std::make_unique<ScreenshotDevice>(*window, looking);
                return std::make_unique<NoCard>();
            });
        }
        runtime->services.stage = &stage;
        runtime->services.stage3D = &*stage3D;
        frames = runtime->loop.onFrame([this] { frame(); });
        stage.onActivate.add(this, [] { rt().app.activate.tell(); });
        stage.onDeactivate.add(this, [] { rt().app.deactivate.tell(); });
    }
    void frame() {
        const uint64_t before = stage3D->picture().revision;
        stage.frame();
        if (!refresher || !stage.active()) return;
        behindIsStill = stage3D->picture().revision == before;
        refresher->refresh(*stage.root, stage3D->picture());
        stage3D->invalidate();
        stage3D->dark = refresher->shaded();
    }
    ~Client() {
        dropSingles();
        stage.root->clear();
    }
};

Game::Game(GameSetup given) : setup(std::move(given)), _clock(std::make_unique<HallClock>()) {
    makeHall({});
    _roleId = _hall->create(setup.role).id();
    if (setup.prepare) setup.prepare(*this);
    start({});
}

Game::~Game() = default;

TestRuntime& Game::runtime() { return *_client->runtime; }

StateType Game::state() const {
    const auto* states = StateController::instance();
    return states ? states->currentType() : StateType::None;
}

// --- Start and end ---

void Game::makeHall(std::string_view saved) {
    _hall = std::make_unique<hall::Hall>(*_clock, saved);
    _hall->port = HallPort;
    _hall->part<hall::Economy>().popUps = false;
    _hall->part<hall::Economy>().contentServer = PromotionServer;
    _hall->battlePort = BattlePort;
    _hall->onHeard.add([this](const Ref<XMO_Interface>& request) {
        requests.push_back(request);
        // The role is created before the client's MAC address is known, so it gets the address now.
        const auto* login = dynamic_cast<const XMO_Login*>(request.get());
        if (login && role().mac_address.empty()) role().mac_address = login->mac_address;
    });
}

// Returns whether the client may look for this installed file although it doesn't exist:
// - The build's settings, which are in no folder, are optional.
// - A downloaded package file is compared with the installed one, if there is any.
// - A flag is looked up in two spellings before the blank flag is used.
static bool mayBeMissing(const std::string& name) {
    return name.find('/') == name.npos || name.starts_with("packages/") ||
           (name.starts_with(ResourceController::COUNTRY_FLAG_PATH) && !name.ends_with("/XB.png"));
}

void Game::start(const std::map<std::string, Bytes>& storage) {
    _client = std::make_unique<Client>(setup);
    TestRuntime& device = runtime();
    device.clock.setWall(_clock->wallMs());
    _clock->client = &device.clock;
    device.app.kind = setup.device;
    device.app.bundle = setup.bundle;
    device.app.versionText = "2.8.0";
    device.files.storage = storage;
    device.files.shipped = [this, disk = DiskFiles(appFolder(), {}, {})](const std::string& name) mutable {
        auto file = disk.read(Root::App, name);
        if (file) filesRead.push_back(name);
        if (!file && !runtime().files.storage.contains(name) && !mayBeMissing(name))
            errors.push_back("the client ships no " + name);
        return file;
    };
    Configuration::reset();
    device.http.pages[Configuration::URI_RESOURCE_PRIMARY_VERSION()] = {
        unlzma(device.files.read(Root::App, "version.inf").value()).bytes, 200};
    servePromotions(device.http);
    device.network.accepting = false;
    device.network.onConnect = [this](FakePeer& peer) { connect(peer); };
    device.loop.every(11, [this] { carry(); });
    if (setup.setUpDevice) setup.setUpDevice(device);

    _client->main.emplace([] {});
    device.answer("GetUserAgreement", "1");
    if (setup.device == DeviceKind::Android) device.answer("GetNotchCount", "0");
    for (int i = 0; i < 100 && !StateController::instance(); ++i) device.loop.runFor(10);
    device.loop.onError([this](std::exception_ptr error) {
        errors.push_back(describe(error));
        if (expectsErrors) ExceptionManager::instance()->uncaughtErrorHandler(error);
    });
    QXUtility::onAssert([this](const std::string& report) { errors.push_back(report); });
    if (!setup.toLobby) return;
    awaitState(StateType::ExhibitionState);
    settle();
}

void Game::restart() {
    const auto storage = runtime().files.storage;
    for (const auto& wire : std::exchange(_wires, {})) wire->connection->ended();
    _clock->before = _clock->ms();
    _clock->client = nullptr;
    _client = nullptr;
    start(storage);
}

void Game::killServers() {
    _serving = false;
    for (const auto& wire : std::exchange(_wires, {})) {
        wire->connection->ended();
        wire->peer->onData = nullptr;
        wire->peer->close();
    }
}

void Game::openServers() {
    killServers();
    makeHall(_hall->save());
    _serving = true;
}

// --- The network ---

void Game::connect(FakePeer& peer) {
    const bool battle = peer.port == BattlePort;
    hall::Server* const server = battle ? _hall->battleServer : _hall.get();
    if (!_serving || !server) return peer.fail("connection refused");
    peer.accept();
    const Ref<Wire> wire = _wires.emplace_back(make<Wire>(Wire{runtime().network.peers.back()}));
    const auto pass = [this, weak = std::weak_ptr(wire)](std::function<void(Wire&)> arrive) {
        if (const auto wire = weak.lock())
            wire->underWay.emplace_back(_clock->ms() + setup.delayMs, std::bind(arrive, std::ref(*wire)));
    };
    const auto send = [pass](Span bytes) {
        pass([bytes = Bytes(bytes.begin(), bytes.end())](Wire& wire) { wire.peer->send(bytes); });
    };
    const auto close = [pass] { pass([](Wire& wire) { wire.peer->close(), wire.over = true; }); };
    wire->connection = make<hall::ClientConnection>(*server, hall::ClientConnection::Carrier{send, close});
    if (battle) battleConnections.push_back(wire->connection);
    peer.onData = [pass](Span bytes) {
        pass([bytes = Bytes(bytes.begin(), bytes.end())](Wire& wire) { wire.connection->arrived(bytes); });
    };
}

void Game::carry() {
    if (!_serving) return;
    _hall->update();
    for (const Ref<Wire>& wire : std::vector(_wires)) {
        while (!wire->underWay.empty() && wire->underWay.front().first <= _clock->ms()) {
            const Task arrive = std::move(wire->underWay.front().second);
            wire->underWay.pop_front();
            arrive();
        }
        wire->peer->received.clear();
        wire->wasConnected |= wire->peer->connected();
        // The server learns of the disconnection only after the client's last messages have arrived.
        if (wire->over && wire->underWay.empty()) {
            wire->connection->ended();
            std::erase(_wires, wire);
        }
        if (wire->wasConnected && !wire->peer->connected() && !wire->over) {
            wire->over = true;
            wire->underWay.emplace_back(_clock->ms() + setup.delayMs, [] {});
        }
    }
}

// --- Time ---

void Game::fail(const std::string& why) {
    _hands.giveUp();
    std::string story = why + " (in " + std::string(stateName(state())) + ")\n";
    for (const std::string& name : _hall->unanswered) story += "the hall has no handler for " + name + "\n";
    throw std::runtime_error(story + screen());
}

// The client creates these notifications by itself, so the hall can't prevent them from opening over a test.
static void dropReminders() {
    using enum Notification::Type;
    constexpr Notification::Type Dropped[]{SHOW_TASK, SHOW_ACHIEVEMENT, SHOW_CHALLENGE_MODE, SHOW_PICKUP,
                                           SALES_PROMOTION};
    NotificationManager& queue = notifications();
    std::vector<Notification> others;
    while (auto next = queue.popNotification()) {
        if (!std::ranges::count(Dropped, next->type)) others.push_back(std::move(*next));
    }
    for (Notification& other : others) queue.pushNotification(std::move(other));
}

void Game::frame() {
    const bool quiet = MarketManager::instance() && !_hall->part<hall::Economy>().popUps;
    if (quiet) {
        MarketManager::firstLoginShow() = true;
        dropReminders();
        // Queues notifications that open no window, one for each frame that may run in this step. The client
        // handles one per frame, so a reminder that it creates meanwhile is still queued behind them when
        // dropReminders() is called below.
        constexpr int MostFrames = 4;
        for (int i = 0; i < MostFrames; ++i)
            notifications().pushNotification({Notification::SALES_PROMOTION, Notification::PRIORITY_LOW});
    }
    runtime().loop.runFor(FrameMs);
    if (quiet) dropReminders();
    if (errors.empty() || expectsErrors) return;
    std::string all;
    for (const std::string& error : std::exchange(errors, {})) all += error + "\n";
    throw std::runtime_error(all);
}

void Game::check() {
    if (expectsErrors) return;
    if (const auto keys = sight::rawKeys(); !keys.empty()) fail("a text is missing: " + keys.front());
}

void Game::wait(int64_t ms) {
    for (; ms >= FrameMs; ms -= FrameMs) frame();
    runtime().loop.runFor(ms);
}

void Game::skip(int64_t ms) {
    // The clock jumps by up to 20 seconds at a time. Between two jumps, a few frames run, so that pings are
    // answered.
    constexpr int64_t Leap = 20'000, Between = 3 * FrameMs;
    for (; ms > Leap; ms -= Leap) {
        runtime().clock.advance(Leap - Between);
        wait(Between);
    }
    runtime().clock.advance(std::max<int64_t>(ms - Between, 0));
    wait(std::min(ms, Between));
}

void Game::until(const std::function<bool()>& done, const std::string& what) {
    for (const int64_t end = _clock->ms() + patienceMs; !done(); frame()) {
        if (_clock->ms() > end) fail("waited in vain for " + what);
    }
}

void Game::awaitState(StateType wanted) {
    until([&] { return state() == wanted; }, std::string(stateName(wanted)));
}

void Game::settle() {
    int64_t busyAt = _clock->ms();
    size_t asked = requests.size();
    until(
        [&] {
            if (views().haveWaitingView() || views().haveLoadingView() ||
                !ResourceLibrary::instance()->isCompleted() || std::exchange(asked, requests.size()) != asked)
                busyAt = _clock->ms();
            return _clock->ms() - busyAt >= 500 + 2 * setup.delayMs;
        },
        "the end of the waiting sign, the loading and the requests");
    check();
}

void Game::finish(int64_t longerMs) {
    for (const int64_t end = _clock->ms() + patienceMs + longerMs; _hands.busy(); frame()) {
        if (_clock->ms() > end) fail(_hands.hindrance());
        _hands.step();
    }
    check();
}

void Game::key(uint32_t key, bool down) { _client->stage.key({key, down}); }

// --- Looking ---

std::string Game::screen() const { return sight::screen(); }
std::vector<std::string> Game::flaws() const { return sight::flaws(); }

std::string Game::text(const std::string& sign) {
    see(sign);
    const UIView* view = Hands::view(sign);
    return view ? sight::textOf(*view) : "";
}

Image Game::image() {
    if (!_client->window) throw Error("[Game] only a drawn game has a picture");
    _client->looking = true;
    // A phone draws fewer frames per second than the test runs, so a single step may not draw one.
    bool drawn = false;
    const Subscription frames = runtime().loop.onFrame([&] { drawn = true; });
    for (int steps = 0; steps < 3 && !drawn; ++steps) frame();
    _client->looking = false;
    const GpuPicture picture = _client->stage3D->picture();
    _client->painter->draw(*_client->stage.root, picture.texture, picture.place);
    _client->stage3D->invalidate();
    return _client->seen = _client->painter->read(std::move(_client->seen));
}

int Game::differenceToRedraw() {
    Client& client = *_client;
    if (!client.refresher) return 0;
    // Redraws what a reply from the hall may have changed since the last frame.
    client.refresher->refresh(*client.stage.root, client.stage3D->picture());
    if (client.refresher->shaded()) return 0;  // the page behind a dialog is redrawn less often
    const Image shown = client.painter->read();
    Viewport* viewport = GraphicsController::instance()->viewport();
    if (client.behindIsStill && viewport && viewport->ready()) {
        viewport->context3D().configureBackBuffer(viewport->width(), viewport->height(), 0);
        MainScene::instance()->render();
    }
    const GpuPicture behind = client.stage3D->picture();
    client.painter->draw(*client.stage.root, behind.texture, behind.place);
    client.stage3D->invalidate();
    const Image fresh = client.painter->read();
    int most = 0;
    for (int i = 0; i < 4 * fresh.width() * fresh.height(); ++i)
        most = std::max(most, std::abs(fresh.pixels()[i] - shown.pixels()[i]));
    if (most > 2) sight::save(shown, "stale-shown"), sight::save(fresh, "stale-fresh");
    return most;
}

void Game::picture(const std::string& name) {
    if (_client->window) sight::save(image(), name);
}
