#pragma once
#include <cstdint>
#include <string>
#include <string_view>

struct ServerSetting;

// Settings that differ between builds and devices, or change while the client runs. Those that depend on the
// device or on the bundle id are functions; some of these compute their value only once.
struct Configuration {
    // Received from the game hall after each login; see "shell/ServerSetting.h".
    static ServerSetting serverSetting;

    // --- Device (an ARM desktop is not a phone) ---
    static bool isAndroidDevice();
    static bool isIOSDevice();
    static bool isMobileDevice();
    // True only on desktops, which follow the Android sale rules.
    static bool isAndroidSetting() { return !isMobileDevice(); }
    static bool isLowPerformanceDevice();   // true for slow devices, unless the player has chosen otherwise
    static bool FIX_QUESSA_CRASH();         // true on devices that draw tanks and maps unlit
    static bool USE_SCALE_SCREEN_RENDER();  // true on devices that draw battles at a reduced resolution
    static uint32_t textureMaxSize();       // pixels; the longest side of a texture in the 3D engine
    static std::string_view controllerType();  // TOUCH or KEYBOARD
    static double CLIENT_FRAME_RATE();         // frames per second

    // --- Build and store edition ---
    static constexpr const char* resVersion = "2.8.5";
    static const std::string& clientVersion();
    static const std::string& bundleId();
    static std::string_view osName();    // the operating system's folder on the resource server
    static std::string_view PLATFORM();  // the edition's folder on the resource server
    static uint32_t PACKAGE_PLATFORM();  // a PLATFORM_SDK_TYPE; 0: the global edition
    static uint32_t ANALYTICS_TYPE();    // an ANALYTICS_SDK_TYPE
    static uint32_t SOCIAL_TYPE();       // a SOCIAL_SDK_TYPE
    // True for all editions except the global one.
    static bool isAndroidCN() { return PACKAGE_PLATFORM() != 0; }
    static bool isApplicationKoreaLaunch();
    static bool isApplicationVIZLaunch();

    // --- Servers: to use others, assign them before the first connection ---
    static std::string& serverAddress();  // the address of the lobby router
    static uint16_t& serverPort();
    static std::string& resourceServer();  // the server of the game's files, like "https://host"
    // Returns the file's URL for this system, version and edition.
    static std::string resourceFile(const std::string& name);
    static std::string URI_RESOURCE_PRIMARY_VERSION();
    static std::string URI_RESOURCE_FULL_LIST();

    // --- Frames and battle ticks ---
    // The limits of the time between two frames, in seconds.
    static constexpr double MIN_DELTA_TIME = 1.0 / 60, MAX_DELTA_TIME = 0.25;
    static constexpr int32_t FRAMES_PER_SECOND = 15;
    static constexpr double SECS_PER_FRAME = 1.0 / FRAMES_PER_SECOND;
    // Length of a battle tick in milliseconds; 15 ticks take nearly a second.
    static constexpr int32_t TICKS_PER_FRAME = 66;
    static constexpr int32_t MAX_FRAMESKIP = 3;  // the most ticks in one frame, except after a long pause
    static constexpr int32_t LOADER_WAIT_FRAMES = 5;

    static constexpr int32_t MOVE_CORRECT_PAUSE_FRAME = 15;

    // Fields of view, in radians.
    static constexpr double GARAGE_FOV = 0.5235987755982988, PHOTO_FOV = 0.7853981633974483;
    static constexpr double DefaultBattleFov = 0.6108652381980153;
    static constexpr double SCOPE_FOV = DefaultBattleFov / 3;
    static inline double BATTLE_FOV = DefaultBattleFov;
    static void setFOVByWidthHeightRatio(double ratio);

    static constexpr std::string_view KEYBOARD = "Keyboard", TOUCH = "Touch";

    // Simulated network faults: LAG delays each message by up to LAG_MSEC, UNSTABLE blocks sending for
    // UNSTABLE_SEC after every UNSTABLE_PERIOD seconds.
    static constexpr std::string_view NORMAL = "Normal", LAG = "Lag", UNSTABLE = "Unstable";
    static inline std::string_view NetDebugMode = NORMAL;
    static constexpr int32_t LAG_MSEC = 2000, UNSTABLE_SEC = 5, UNSTABLE_PERIOD = 10;

    // --- Build switches ---
    static constexpr bool IS_TEST_CN = true;          // if true, unknown Android editions send no analytics
    static constexpr bool IS_COMMIT_CULTURE = false;  // if true, nothing can be bought
    static constexpr bool IS_ANDROID_TEST = false;    // if true, battles report their frame rate
    static constexpr bool EDIT_MODE = false;          // if true, some screens have a variant for developers
    static constexpr bool USE_LOCK = true;            // if true, boost and scope are unlocked by level
    static constexpr bool ENABLE_SOUND = true;
    // If true, the player can aim and zoom the scope by touching the screen beside the buttons.
    static constexpr bool ENABLE_GAMEPLAY_CASEMENT = true;
    static constexpr bool enableMiniMap = true;
    static constexpr bool TEST_MAP = false;  // if true, every battle shows the mini-map
    static constexpr bool OWNER_DISPLAY_HEAD_ICON = false;
    static constexpr bool OVER_LOOK_MODE = false;  // if true, the battle is shown from straight above
    static constexpr bool USE_TEXT_BORDER = false;
    static constexpr bool ENABLE_ASSISTIVE_TOUCH = false;
    static constexpr bool ENABLE_NET_LOGING = false;
    static constexpr bool isIOSSetting = false;  // if true, desktops follow the iOS sale rules
    // The player level from which map packages are downloaded.
    static constexpr uint32_t ENALBE_DOWNLOAD_LEVEL = 2;
    static constexpr uint32_t exhibitionMapID = 0;

    static void reset();  // restores the start values for the next test
};
