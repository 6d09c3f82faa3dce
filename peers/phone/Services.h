#pragma once
#include <map>

#include "runtime/system/PhoneExtensions.h"

// Simulates the smaller native extensions of a phone. They record their calls for tests.
namespace phone {

struct InvocationLog {
    std::vector<std::string> lines;
    bool prints = false;  // whether note() also writes to the program's log
    void note(std::string line);
};

struct Services : GameServices {
    std::string mac = "0A0B0C0D0E0F";  // if empty, the game generates an address
    std::optional<Player> account;     // the account that signs in; if there is none, signing in fails
    bool asks = false;  // if true, a dialog asks whether to sign in, and agreeing sets `account`
    bool signedIn = false;
    int cores = 8;
    std::optional<std::string> brokenBoard;  // reporting a score to this leaderboard throws
    std::vector<std::string> achievements, scores;

    void startAtLaunch(bool signIn) override;
    void signIn() override;
    void signOut() override;
    bool isLogin() override { return signedIn; }
    std::optional<Player> getActivePlayerName() override { return signedIn ? account : std::nullopt; }
    void reportScore(const std::string& board, int32_t value) override;
    void reportAchievemnt(const std::string& id, double) override { achievements.push_back(id); }
    void showStandardLeaderboard() override;
    void showStandardAchievements() override;

    std::string getDeviceID() override { return "device"; }
    std::string getMacAddress() override { return mac; }
    std::string getBuildModel() override { return "Desk phone"; }
    int getCPUNumber() override { return cores; }
    int getNetWorkType() override { return 2; }
    int versionName() override { return 30; }
    void loadAchievements(Achievements done) override;
    bool getCanShowRate() override { return asks; }
    void showRate() override;
    std::string IDFA() override { return {}; }

private:
    void answer(bool agreed);
};

struct Notices : PushNotices, InvocationLog {
    struct Notice {
        std::string title, text;
        int64_t inSeconds;
    };
    std::map<uint32_t, Notice> scheduled;

    bool isSupported() override { return true; }
    void registerDevice(const std::string& senderId) override;
    void schedule(const std::string& text, uint32_t at, const std::string& title, int, uint32_t id) override;
    void cancel(uint32_t id) override { scheduled.erase(id); }
    void cancelAll() override { scheduled.clear(); }
    void setBadge(int) override {}
    void setIsAppInForeground(bool) override {}
};

struct Wall : OffersWall, InvocationLog {
    void open() override { note("offers open"); }
    void show() override { note("offers show"); }
    void hide() override { note("offers hide"); }
    void close() override { note("offers close"); }
};

// The next three classes simulate analytics services. They record a line for each event: its name, then its
// values as JSON.
struct Events : EventAnalytics, InvocationLog {
    std::string key;
    void start(const std::string& given, const std::string&) override { key = given; }
    void logEvent(const std::string& name, const Json& parameters) override {
        note(name + " " + parameters.write());
    }
};

struct Purchases : PurchaseAnalytics, InvocationLog {
    void start(const std::string&) override {}
    void logEvent(const std::string& name, const Json& parameters, const Json& variables) override {
        note(name + " " + parameters.write() + " " + variables.write());
    }
    void logPurchase(Validated, const std::string& price, const std::string& currency,
                     const std::string& product, const std::string&, const std::string&) override {
        note(product + " " + price + " " + currency);
    }
};

struct Origins : Attribution, InvocationLog {
    void configure(const std::string&) override {}
    bool isAvailable() override { return true; }
    void logEvent(const std::string& name, const Json& value) override { note(name + " " + value.write()); }
    void logReceipt(const std::string&, const std::string&) override { note("Purchase"); }
};

}  // namespace phone
