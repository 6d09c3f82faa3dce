/*
 * Stands in for the phone's services in tests: the questions about the device are answered from
 * public fields, and the actions do nothing. The fields are read at the time of the call, so a
 * test can change an answer after the object has been handed out.
 */
#pragma once
#include "runtime/system/PhoneExtensions.h"

// The information that a phone provides about itself.
struct FakeGameServices : GameServices {
    std::string model, device, mac;
    // With these defaults the Android device in ConfigurationTest counts as fast until a test
    // lowers cores. The value of system is what versionName returns.
    int cores = 8, system = 30, network = 0;

    void startAtLaunch(bool) override {}
    void signIn() override {}
    void signOut() override {}
    bool isLogin() override { return false; }
    std::optional<Player> getActivePlayerName() override { return {}; }
    void reportScore(const std::string&, int32_t) override {}
    void reportAchievemnt(const std::string&, double) override {}
    void showStandardLeaderboard() override {}
    void showStandardAchievements() override {}
    std::string getDeviceID() override { return device; }
    std::string getMacAddress() override { return mac; }
    std::string getBuildModel() override { return model; }
    int getCPUNumber() override { return cores; }
    int getNetWorkType() override { return network; }
    int versionName() override { return system; }
    void loadAchievements(Achievements) override {}
    bool getCanShowRate() override { return false; }
    void showRate() override {}
    std::string IDFA() override { return {}; }
};
