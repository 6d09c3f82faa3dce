// brakmoor-hall [PORT [FILE]] [OPTION...]: the game hall and the battle server for playing alone. The world
// is saved in FILE, or lost if there is none.
//     veteran             unknown devices get a veteran's role, as they always do on the second port
//     quiet               pushes nothing that opens a window by itself
//     --now=SECONDS       sets the calendar, in seconds since 1970
//     --war-stage=N       restarts the land war at this stage
//     --war-pace=N        makes each of its stages N times as long
//     --battle-seconds=N  limits the duration of every battle
//     --content=ADDRESS   the content server, which has the pages of the promotions
//     --kick-after=N      bots expel a player from their legion N seconds after joining
#include <iostream>

#include "peers/battle/Battle.h"
#include "peers/hall/Battles.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Hall.h"
#include "peers/hall/LandWarFeature.h"
#include "peers/hall/Legions.h"
#include "peers/hall/Port.h"
#include "peers/hall/StoreFirms.h"
#include "runtime/base/Error.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/SystemRuntime.h"

namespace {

class WorldFile {
public:
    explicit WorldFile(std::filesystem::path path)
        : _path(std::move(path)),
          _folder({}, std::filesystem::absolute(_path / "..").lexically_normal(), {}) {}

    // Creates the hall with the saved world, or with a new one if there is no file yet. Throws if the file
    // can't be read, since a new world would replace it.
    hall::Hall openHall(const Clock& clock) {
        if (!std::filesystem::exists(_path)) return hall::Hall(clock);
        try {
            const auto bytes = _folder.read(Root::Storage, _path.filename());
            if (!bytes || bytes->empty()) throw Error("[Hall] the saved world can't be read");
            return hall::Hall(clock, view(*bytes));
        } catch (const std::exception& error) {
            throw Error(std::string(error.what()) +
                        ". The file was not changed. To begin a new world, move it away: " + _path.string());
        }
    }
    void write(hall::Hall& hall) {
        if (_path.empty() || !hall.touched()) return;
        if (!_folder.write(Root::Storage, _path.filename(), span(hall.save())))
            logLine("[Hall] cannot write " + _path.string());
    }

private:
    const std::filesystem::path _path;
    DiskFiles _folder;
};

// Passes the connections of one port to the hall. Each port creates its own kind of role for unknown devices.
struct HallEntrance : hall::Server {
    HallEntrance(hall::Hall& hall, hall::Role::Kind newRoleKind) : hall(hall), newRoleKind(newRoleKind) {}
    void opened(const Ref<hall::ClientConnection>& connection) override { hall.opened(connection); }
    void closed(const Ref<hall::ClientConnection>& connection) override { hall.closed(connection); }
    void received(const Ref<hall::ClientConnection>& connection, const Ref<XMO_Interface>& message) override {
        if (!hall.roleOn(connection)) hall.newRoleKind = newRoleKind;
        hall.received(connection, message);
    }
    hall::Hall& hall;
    const hall::Role::Kind newRoleKind;
};

// The system's clock with an offset.
struct ShiftedClock : Clock {
    int64_t aheadMs = 0;
    int64_t ms() const override { return rt().clock.ms(); }
    int64_t wallMs() const override { return rt().clock.wallMs() + aheadMs; }
};

// Removes "--NAME=VALUE" from the words and returns the value.
std::optional<std::string> takeText(std::vector<std::string>& words, const std::string& name) {
    const auto found =
        std::ranges::find_if(words, [&](const auto& word) { return word.starts_with(name + "="); });
    if (found == words.end()) return {};
    const std::string value = found->substr(name.size() + 1);
    words.erase(found);
    return value;
}
std::optional<uint32_t> takeOption(std::vector<std::string>& words, const std::string& name) {
    const auto text = takeText(words, name);
    return text ? std::optional(toU32(toNumber(*text))) : std::nullopt;
}

}  // namespace

int main(int argc, char** argv) try {
    std::vector<std::string> words(argv + 1, argv + argc);
    const bool veterans = std::erase(words, "veteran"), quiet = std::erase(words, "quiet");
    setenv("SDL_AUDIODRIVER", "dummy", 1);  // a server plays no sound
    const auto warStage = takeOption(words, "--war-stage"), warPace = takeOption(words, "--war-pace");
    const auto kickAfter = takeOption(words, "--kick-after");
    const auto content = takeText(words, "--content");
    const auto now = takeOption(words, "--now"), battleSeconds = takeOption(words, "--battle-seconds");
    const SystemRuntime system({.version = "1", .folder = "brakmoor-hall"});
    EventLoop& loop = rt().loop;

    WorldFile file(words.size() > 1 ? words[1] : "");
    ShiftedClock clock;
    if (now) clock.aheadMs = int64_t{*now} * 1000 - clock.wallMs();
    hall::Hall hall = file.openHall(clock);
    hall.part<hall::Economy>().contentServer = content.value_or("");
    if (kickAfter) hall.part<hall::Legions>().kickAfterMs = int64_t{*kickAfter} * 1000;
    if (warStage || warPace) {
        hall::startLandWar(hall, LAND_WAR_STAGE_TYPE(std::min(warStage.value_or(1), 7u)),
                           std::clamp(warPace.value_or(1), 1u, 10'000u));
    }
    if (battleSeconds) hall.part<hall::Battles>().limitTo(*battleSeconds);
    hall.onSignedIn.add([](hall::Role& role) { logLine("a player is here: " + std::to_string(role.id())); });
    hall.part<hall::Economy>().popUps = !quiet;
    hall.part<hall::Economy>().onPaid.add(
        [](hall::Role& role, const auto&) { logLine("a player has paid: " + std::to_string(role.id())); });

    HallEntrance front(hall, veterans ? hall::Role::Veteran : hall::Role::Newcomer),
        side(hall, hall::Role::Veteran);
    const hall::Port veteransPort(loop, side, 0);
    const hall::Port port(loop, front,
                          static_cast<uint16_t>(words.empty() ? 8103 : toU32(toNumber(words[0]))));
    hall.port = port.number();
    std::optional<hall::Port> battlePort;
    if (hall.battleServer) hall.battlePort = battlePort.emplace(loop, *hall.battleServer, 0).number();

    const hall::WebPort payments(loop, std::bind_front(hall::servePayments, std::ref(hall)));
    hall::announcePayments(hall, payments.address());

    loop.every(2, [&] { hall.update(); });
    loop.every(2000, [&] { file.write(hall); });
    std::cout << "game hall listening on " << hall.host << ':' << hall.port << std::endl;
    std::cout << "veterans come in at " << hall.host << ':' << veteransPort.number() << std::endl;
    std::cout << "payments are taken at " << payments.address() << std::endl;
    const int code = loop.run();
    file.write(hall);
    return code;
} catch (const std::exception& error) {
    logLine(error.what());
    return 1;
}
