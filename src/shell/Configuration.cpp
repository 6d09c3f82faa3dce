/*
 * Tells the rest of the program on which device, in which edition and with which servers it runs.
 * Values that follow from the device and the bundle id are computed together on first use and kept
 * until reset(), while the performance and screen checks ask again on each call. The edition is
 * found by a piece of text in the bundle id, and its platform number helps to choose the servers.
 * The server getters return references, so a caller can replace an address or the port until the
 * next reset().
 */
#include "shell/Configuration.h"

#include <algorithm>
#include <array>

#include "runtime/display/Stage.h"
#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"
#include "shell/LocalData.h"
#include "shell/ServerSetting.h"

ServerSetting Configuration::serverSetting;

namespace {

bool has(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

struct Edition {
    std::string_view mark;  // the bundle id of the edition contains this
    uint32_t platform = 0, analytics = 0, social = 0;
};

// The Android editions. The first one whose `mark` is in the bundle id applies.
constexpr std::array<Edition, 14> Editions{{{"pennaril", 0, 11, 1},
                                            {"nemmert", 1},
                                            {"qe", 3},
                                            {"corvana", 2},
                                            {"vossik", 5},
                                            {"kestiv", 6},
                                            {"glimmerby", 7},
                                            {"ambrel", 9},
                                            {"pelliston", 14},
                                            {"farrowby", 16},
                                            {"wendrel", 19},
                                            {"com.brakmoor.am", 11},
                                            {"sorvath", 13},
                                            {"dunmarrow", 18}}};

Edition editionOf(const std::string& bundleId) {
    if (!Configuration::isAndroidDevice()) return {"", 0, 11, 1};
    const auto found = std::find_if(Editions.begin(), Editions.end(),
                                    [&](const Edition& e) { return has(bundleId, e.mark); });
    if (found != Editions.end()) return *found;
    // An unknown bundle id has platform 0 either way, and so the same game server; only the
    // analytics and social types differ.
    return Configuration::IS_TEST_CN ? Edition{} : Edition{"", 0, 9, 1};
}

// Returns the edition's folder on the resource server: "pennaril" for the publisher's own builds, "yarrowin"
// for all others.
std::string_view platformOf(const std::string& bundleId) {
    constexpr std::array<std::string_view, 8> others{"yarrowingames", "ambrel",    "glimmerby",
                                                     "farrowby",      "pelliston", "com.brakmoor.am",
                                                     "wendrel",       "dunmarrow"};
    const bool other =
        std::any_of(others.begin(), others.end(), [&](auto mark) { return has(bundleId, mark); });
    // One of the other marks outweighs "pennaril": an id with both "pennaril" and "ambrel" gets
    // the folder "yarrowin", although editionOf() on Android picks the "pennaril" entry for it.
    return has(bundleId, "pennaril") && !other ? "pennaril" : "yarrowin";
}

// A count below 1 is read as one core, so such an Android device counts as slow.
int cores() { return std::max(rt().extensions.ask<GameServices>(&GameServices::getCPUNumber), 1); }
std::string deviceModel() { return rt().extensions.ask<GameServices>(&GameServices::getBuildModel); }
// Compares the exact size without turning it: 320 x 480 is not 480 x 320. Without a stage the
// answer is false.
bool screenIs(int width, int height) {
    return rt().stage && rt().stage->width() == width && rt().stage->height() == height;
}

// Returns whether `model` is an old Apple device. The name must not be followed by another digit: "iPad2,5"
// is an "iPad2", but "iPad13,4" is not an "iPad1".
bool isOldAppleModel(const std::string& model) {
    constexpr std::array<std::string_view, 12> old{"iPad1",   "iPad2",   "iPad3", "iPad4", "iPad5", "iPhone1",
                                                   "iPhone2", "iPhone3", "iPod1", "iPod2", "iPod3", "iPod4"};
    return std::any_of(old.begin(), old.end(), [&](std::string_view name) {
        const auto at = model.find(name);
        // If the name ends the text, the index equals the size, where std::string yields a null
        // character. That is no digit, so a plain "iPad2" matches.
        return at != model.npos && !std::isdigit(static_cast<unsigned char>(model[at + name.size()]));
    });
}

// Values that depend on the device and the bundle id, computed together on first use.
struct DeviceValues {
    // The order of the members matters, since they are initialized from top to bottom: `edition`
    // and `platform` need `bundleId`, and the addresses need `edition`.
    const std::string version = rt().app.version(), bundleId = rt().app.bundleId();
    const Edition edition = editionOf(bundleId);
    const std::string_view platform = platformOf(bundleId);
    // 24 on Android and on slow iOS devices, otherwise 30. As it is computed once, a later change
    // of the performance setting affects it only after reset().
    const double frameRate = Configuration::isAndroidDevice() || (Configuration::isMobileDevice() &&
                                                                  Configuration::isLowPerformanceDevice())
                                 ? 24
                                 : 30;
    std::string serverAddress = !Configuration::isAndroidDevice() ? "hall.brakmoor.example"
                                : edition.platform == 0           ? "hall-android.brakmoor.example"
                                                                  : "hall-android-cn.brakmoor.example";
    uint16_t serverPort = 8103;
    // Unlike the game server's address, this one also depends on IS_TEST_CN, so a test build with
    // platform 0 combines servers of both kinds.
    std::string resourceServer =
        Configuration::isAndroidDevice() && (edition.platform != 0 || Configuration::IS_TEST_CN)
            ? "https://content-cn.brakmoor.example"
            : "https://content.brakmoor.example";
};
std::optional<DeviceValues> values;

// While DeviceValues is being built, `values` is still empty, so its initializers must not call a
// getter that comes back here; that would recurse without end. editionOf() and platformOf()
// therefore get the bundle id as an argument.
DeviceValues& deviceValues() { return values ? *values : values.emplace(); }

// `ids` must be in lower case, since only the program's own id is converted.
bool isLaunchOf(std::initializer_list<std::string_view> ids) {
    std::string id = Configuration::bundleId();
    std::transform(id.begin(), id.end(), id.begin(), [](unsigned char c) { return std::tolower(c); });
    return rt().extensions.has<GameServices>() && std::find(ids.begin(), ids.end(), id) != ids.end();
}

}  // namespace

void Configuration::reset() {
    // References returned earlier by getters such as serverAddress() are invalid after this; the
    // next call computes everything anew.
    values.reset();
    serverSetting = {};
    BATTLE_FOV = DefaultBattleFov;
    NetDebugMode = NORMAL;
}

bool Configuration::isAndroidDevice() { return rt().app.device() == DeviceKind::Android; }
bool Configuration::isIOSDevice() { return rt().app.device() == DeviceKind::IOS; }
bool Configuration::isMobileDevice() { return rt().app.device() != DeviceKind::Desktop; }

bool Configuration::isLowPerformanceDevice() {
    const std::string chosen = LocalData::loadString(LocalData::LOW_PERFORMANCE_DEVICE);
    // A stored choice outweighs the detection, and any text other than "true" means a fast device.
    if (!chosen.empty()) return chosen == "true";
    return isIOSDevice() ? isOldAppleModel(deviceModel()) : isAndroidDevice() && cores() <= 4;
}

bool Configuration::FIX_QUESSA_CRASH() {
    const std::string model = deviceModel();
    const std::string system = rt().extensions.ask<GameServices>(
        [](GameServices& services) { return std::to_string(services.versionName()); });
    // A list from the server replaces the built-in rule completely: model and version must then
    // match exactly, and an empty list turns the fix off.
    const auto& listed = serverSetting.unlit_shader;
    if (!listed) return has(model, "QE") && system == "16";
    return std::any_of(listed->begin(), listed->end(), [&](const auto& device) {
        return device.model_name == model && device.version == system;
    });
}

bool Configuration::USE_SCALE_SCREEN_RENDER() {
    if (!isAndroidDevice()) return false;
    // The width must exceed 2048: three cores with 2048 pixels don't qualify, with 2049 they do.
    return screenIs(480, 320) || (cores() < 4 && rt().stage && rt().stage->width() > 2048);
}
uint32_t Configuration::textureMaxSize() { return isAndroidDevice() && screenIs(480, 320) ? 1024 : 4096; }

std::string_view Configuration::controllerType() {
    return isMobileDevice() || (rt().stage && rt().stage->touchMode()) ? TOUCH : KEYBOARD;
}
double Configuration::CLIENT_FRAME_RATE() { return deviceValues().frameRate; }

const std::string& Configuration::clientVersion() { return deviceValues().version; }
const std::string& Configuration::bundleId() { return deviceValues().bundleId; }
std::string_view Configuration::osName() {
    return isIOSDevice() ? "iOS" : isAndroidDevice() ? "Android" : "Unknown";
}
std::string_view Configuration::PLATFORM() { return deviceValues().platform; }
uint32_t Configuration::PACKAGE_PLATFORM() { return deviceValues().edition.platform; }
uint32_t Configuration::ANALYTICS_TYPE() { return deviceValues().edition.analytics; }
uint32_t Configuration::SOCIAL_TYPE() { return deviceValues().edition.social; }

bool Configuration::isApplicationKoreaLaunch() {
    return isLaunchOf({"com.pennaril.brakmoortanks", "com.yarrowingames.brakmoortanks"});
}
bool Configuration::isApplicationVIZLaunch() {
    return isLaunchOf({"com.pennaril.brakmoor.android.zirerare"});
}

std::string& Configuration::serverAddress() { return deviceValues().serverAddress; }
uint16_t& Configuration::serverPort() { return deviceValues().serverPort; }
std::string& Configuration::resourceServer() { return deviceValues().resourceServer; }

std::string Configuration::resourceFile(const std::string& name) {
    // Must be a copy, because resourceServer() returns a reference to the stored address and the
    // loop appends to it. The parts give a path such as "/iOS/<resVersion>/pennaril/version.inf".
    std::string address = Configuration::resourceServer();
    for (const std::string_view part : {Configuration::osName(), std::string_view(Configuration::resVersion),
                                        Configuration::PLATFORM(), std::string_view(name)})
        address.append("/").append(part);
    return address;
}
std::string Configuration::URI_RESOURCE_PRIMARY_VERSION() { return resourceFile("version.inf"); }
std::string Configuration::URI_RESOURCE_FULL_LIST() { return resourceFile("list.inf"); }

void Configuration::setFOVByWidthHeightRatio(double ratio) {
    // 16:9 (about 1.78) widens the view to GARAGE_FOV, while 3:2 (exactly 1.5) and 4:3 change
    // nothing. A later narrow ratio doesn't restore the old value; reset() does.
    if (ratio > 1.5) BATTLE_FOV = GARAGE_FOV;
}
