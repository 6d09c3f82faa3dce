/*
 * Checks what Configuration derives from the device, the app's bundle name, the player's stored
 * choice and the server's settings, and how ServerSetting::parse reads the JSON behind those
 * settings. Phone builds a runtime of the wanted kind and registers fake game services in it. A
 * test changes the app, the stage or the fake and then asks Configuration again, which works
 * because the tested answers follow the current values. The battle view and serverSetting are
 * static, so they are not tied to the life of one Phone.
 */
#include "shell/Configuration.h"

#include <gtest/gtest.h>

#include "shell/LocalData.h"
#include "shell/ServerSetting.h"
#include "tests/TestRuntime.h"
#include "tests/shell/FakeGameServices.h"

namespace {

// The lambda hands out the one object kept in about, so a test may still set its model, cores or
// system after the Phone is built. It captures this, so a Phone has to stay where it was
// constructed.
struct Phone : TestRuntime {
    const Ref<FakeGameServices> about = make<FakeGameServices>();
    explicit Phone(DeviceKind kind) {
        app.kind = kind;
        extensions.add(GameServices::Name, [this] { return about; });
    }
};

// The three numbers and the directory in the address do not follow from one another:
// com.pennaril.yarrowingames gets the numbers of com.pennaril.qe, 0, 11 and 1, but the directory
// yarrowin. The host depends on the device here, with content-cn in the Android rows and content
// in the other two.
TEST(Configuration, KnowsTheEditionByDeviceAndBundle) {
    constexpr auto Desktop = DeviceKind::Desktop, Android = DeviceKind::Android, IOS = DeviceKind::IOS;
    const struct {
        DeviceKind device;
        const char* bundle;
        // The names in the loop below bind to these fields by position. Three neighbours have the
        // same type, so swapping two of them would still compile and compare the wrong numbers.
        uint32_t edition, analytics, social;
        const char* list;
    } cases[] = {
        {Desktop, "com.yarrowingames.brakmoor", 0, 11, 1, "content.brakmoor.example/Unknown/2.8.5/yarrowin"},
        {IOS, "com.pennaril.brakmoortanks", 0, 11, 1, "content.brakmoor.example/iOS/2.8.5/pennaril"},
        {Android, "com.pennaril.qe", 0, 11, 1, "content-cn.brakmoor.example/Android/2.8.5/pennaril"},
        {Android, "com.yarrowingames.qe", 3, 0, 0, "content-cn.brakmoor.example/Android/2.8.5/yarrowin"},
        {Android, "com.pennaril.yarrowingames", 0, 11, 1,
         "content-cn.brakmoor.example/Android/2.8.5/yarrowin"},
        {Android, "com.brakmoor.am", 11, 0, 0, "content-cn.brakmoor.example/Android/2.8.5/yarrowin"},
        {Android, "", 0, 0, 0, "content-cn.brakmoor.example/Android/2.8.5/yarrowin"},
    };
    for (const auto& [device, bundle, edition, analytics, social, list] : cases) {
        Phone phone(device);
        phone.app.bundle = bundle;
        EXPECT_EQ(Configuration::PACKAGE_PLATFORM(), edition) << bundle;
        EXPECT_EQ(Configuration::ANALYTICS_TYPE(), analytics) << bundle;
        EXPECT_EQ(Configuration::SOCIAL_TYPE(), social) << bundle;
        EXPECT_EQ(Configuration::URI_RESOURCE_FULL_LIST(), "https://" + std::string(list) + "/list.inf");
    }
}

// The number of cores alone does not decide: a desktop with 2 cores is not slow, while an Android
// device with 4 is. The player's choice outweighs the device in both directions, as the rows with
// "true" and "false" show. The frame rate does not simply follow from the result, since Android
// stays at 24 even where it is not slow.
TEST(Configuration, SparesASlowDevice) {
    constexpr auto Desktop = DeviceKind::Desktop, Android = DeviceKind::Android, IOS = DeviceKind::IOS;
    const struct {
        DeviceKind device;
        const char* model;
        int cores;
        const char* chosen;  // the player's choice whether the device is slow, or ""
        bool slow;
        double frameRate;
    } cases[] = {
        {Desktop, "", 2, "", false, 30},     {Desktop, "", 2, "true", true, 30},
        {IOS, "iPad2,5", 2, "", true, 24},   {IOS, "iPad13,4", 8, "", false, 30},
        {IOS, "iPhone3,1", 1, "", true, 24}, {IOS, "iPhone12,1", 6, "", false, 30},
        {Android, "", 4, "", true, 24},      {Android, "", 4, "false", false, 24},
        {Android, "", 8, "", false, 24},
    };
    for (const auto& [device, model, cores, chosen, slow, frameRate] : cases) {
        // A new Phone for each row keeps the model and cores of one row out of the next.
        Phone phone(device);
        phone.about->model = model;
        phone.about->cores = cores;
        LocalData::saveString(LocalData::LOW_PERFORMANCE_DEVICE, chosen);
        EXPECT_EQ(Configuration::isLowPerformanceDevice(), slow) << model << cores << chosen;
        EXPECT_EQ(Configuration::CLIENT_FRAME_RATE(), frameRate) << model << cores << chosen;
    }
}

// Either a small stage or a weak processor is enough for scaled rendering. The stage of 480 by 320
// causes it with 8 cores, and 2 cores cause it on a stage of 2560 by 1440.
TEST(Configuration, DrawsWhatTheDeviceCanBear) {
    Phone phone(DeviceKind::Android);
    EXPECT_FALSE(Configuration::USE_SCALE_SCREEN_RENDER());
    phone.stage.resize(480, 320);
    EXPECT_TRUE(Configuration::USE_SCALE_SCREEN_RENDER());
    EXPECT_EQ(Configuration::textureMaxSize(), 1024u);
    phone.stage.resize(2560, 1440);
    EXPECT_FALSE(Configuration::USE_SCALE_SCREEN_RENDER());
    phone.about->cores = 2;
    EXPECT_TRUE(Configuration::USE_SCALE_SCREEN_RENDER());

    phone.about->model = "QE-7";
    phone.about->system = 16;
    EXPECT_TRUE(Configuration::FIX_QUESSA_CRASH());
    // An empty list is not the same as no list. Without one, model QE-7 with system 16 gets the
    // fix. Once a list is present, it decides alone: empty it turns the fix off, and the entry for
    // this model and system turns it on again.
    Configuration::serverSetting.unlit_shader.emplace();
    EXPECT_FALSE(Configuration::FIX_QUESSA_CRASH());
    Configuration::serverSetting.unlit_shader->push_back({"QE-7", "16"});
    EXPECT_TRUE(Configuration::FIX_QUESSA_CRASH());
}

// A ratio of 2048 / 1536, about 1.33, gives a view of 35 degrees, and 1136 / 640, about 1.78,
// gives 30 degrees. The expected values are in radians. The scope's view is a third of 35 degrees
// and is read before the ratio changes.
TEST(Configuration, NarrowsTheBattleViewOnAWideScreen) {
    const double scope = Configuration::SCOPE_FOV;
    Configuration::setFOVByWidthHeightRatio(2048.0 / 1536);
    EXPECT_DOUBLE_EQ(Configuration::BATTLE_FOV, 35 * 3.141592653589793 / 180);
    Configuration::setFOVByWidthHeightRatio(1136.0 / 640);
    EXPECT_DOUBLE_EQ(Configuration::BATTLE_FOV, 3.141592653589793 / 6);
    EXPECT_DOUBLE_EQ(scope, 35 * 3.141592653589793 / 180 / 3);
    // The view is static and would outlast this test, hence the reset at its end.
    Configuration::reset();
}

// Values of a neighbouring type are converted: "3" becomes 3 and the number 1 becomes true. A text
// that is no number gives 0 for limit_ping_task_time and leaves max_attack unset. Keys that are
// absent keep their defaults, such as true for force_use_sound and 1 for renewals_discount, and an
// unknown key does not spoil the rest.
TEST(ServerSetting, TakesWhatTheGameHallSends) {
    const auto setting = ServerSetting::parse(R"({
        "SERVER_USER_CMD_BATCH_CNT": "3", "send_stat": true, "special_event_sound_enable": 1,
        "limit_ping_task_time": "soon", "ffa_winner": [0, 1, 1, 2], "land_avai_map": ["12", "14"],
        "max_property": {"max_armor": 900, "max_attack": "high"}, "Offers": {"isAllow": false},
        "facebook": {"friend_list": {"allow_commit": true, "limit_per_commit": 50}},
        "unlit_shader": [], "renewals_time": 0.25, "a_newer_key": {}})");
    ASSERT_TRUE(setting);
    EXPECT_TRUE(setting->arrived);
    EXPECT_EQ(setting->SERVER_USER_CMD_BATCH_CNT, 3u);
    EXPECT_TRUE(setting->send_stat && setting->special_event_sound_enable && setting->force_use_sound);
    EXPECT_EQ(setting->limit_ping_task_time, 0);
    EXPECT_EQ(setting->ffa_winner, (std::vector<uint32_t>{0, 1, 1, 2}));
    EXPECT_EQ(setting->land_avai_map, (std::vector<std::string>{"12", "14"}));
    EXPECT_EQ(setting->max_property.max_armor, 900);
    EXPECT_FALSE(setting->max_property.max_attack);
    EXPECT_FALSE(setting->Offers.isAllow);
    EXPECT_EQ(setting->facebook.friend_list.limit_per_commit, 50u);
    EXPECT_TRUE(setting->unlit_shader && setting->unlit_shader->empty());
    EXPECT_EQ(setting->renewals_time, 0.25);
    EXPECT_EQ(setting->renewals_discount, 1);
    EXPECT_EQ(setting->min_tech_rank, ServerSetting::Never);

    // The last two texts are valid JSON but not objects, and they are refused like the incomplete
    // ones.
    for (const char* damaged : {"", "{\"send_stat\":", "[1]", "7"})
        EXPECT_FALSE(ServerSetting::parse(damaged));
}

}  // namespace
