#pragma once
#include <gtest/gtest.h>

#include "data/rows/StoreRows.h"
#include "game/player/GameTables.h"
#include "game/store/IAPManager.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/Platform.h"
#include "shell/ServiceKeys.h"
#include "tests/fixture/DeskPhone.h"
#include "ui/core/UIViewManager.h"

namespace edition {

using Status = StoreEdition::Status;
using Calls = std::vector<std::string>;

constexpr uint32_t Diamonds100 = 100'201;
inline const std::string Maker = "com.yarrowingames.brakmoor.";

// Sets the keys for the SDKs of all firms with their own app store. The values are marked, so that tests find
// any leaked key.
inline void giveKeys(TestRuntime& runtime) {
    Json keys;
    for (uint32_t id = 1; id < 20; ++id) {
        for (const std::string name : {"app_id", "app_key", "app_secret", "api_key", "cpid", "private_key"}) {
            if (const auto* edition = StoreEdition::of(id))
                keys.set(edition->lowerCaseFirm() + "." + name, "KEY-" + name);
        }
    }
    keys.set("corvana.app_id", "7654321");
    keys.set("kestiv.game_id", "654321");
    for (const char* name :
         {"billing_key_row", "push.row", "flurry.android", "fuse.android", "kochava.row", "social.app_id"})
        keys.set(name, "KEY-global");
    const std::string text = keys.write();
    runtime.files.app[ServiceKeys::FILE_NAME] = Bytes(text.begin(), text.end());
}

// Runs the game's edition for a firm with its own app store on a phone, until the firm's sign-in opens.
struct Played : Tracked {
    DeskPhone phone;
    Game game;
    bool ended = false;

    explicit Played(const std::string& bundle, std::function<void(phone::Firm&)> befall = {})
        : game(phone.setup(DeviceKind::Android, bundle.starts_with("com.") ? bundle : Maker + bundle,
                           {.toLobby = false, .setUpDevice = [this, befall](TestRuntime& runtime) {
                                giveKeys(runtime);
                                if (befall) befall(*phone.firm);
                            }})) {
        rt().app.exiting.add(this, [this] { ended = true; });
    }
    phone::Firm& firm() { return *phone.firm; }

    void signIn(const char* account = "phone_yes") {
        game.press(account);
        game.awaitState(StateType::ExhibitionState);
        game.settle();
    }
    void buy() {
        IAPManager::instance()->buyMerchandise(
            *GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_id, Diamonds100));
    }
    // Sends an event of the SDK, and returns the calls that the SDK receives afterwards.
    Calls tell(const char* code, const std::string& info) {
        firm().calls.clear();
        firm().tell(code, info);
        game.wait(100);
        return firm().calls;
    }
    // Sends an event of the SDK. Returns the status that the client then reports to the hall, or -1 if it
    // reports none.
    int reported(const char* code, const std::string& info) {
        const size_t before = game.requestsOf<XMO_Anti_Addiction>().size();
        tell(code, info);
        const auto reports = game.requestsOf<XMO_Anti_Addiction>();
        return reports.size() > before ? static_cast<int>(reports.back()->player_status) : -1;
    }
    bool isUnderage() {
        XMO_Anti_Addiction overTime;
        overTime.anti_status = 1;
        game.role().send(overTime);
        game.wait(500);
        const bool told = game.sees("ANTI_ADDICTION_OVER_TIME_LIMIT");
        views().clear();
        return told;
    }

    void expectNoSecret(const std::string& log) {
        std::vector<std::string> seen = game.runtime().tools->log;
        seen.push_back(log);
        for (const auto& [name, bytes] : game.runtime().files.storage) seen.emplace_back(view(bytes));
        for (const phone::InvocationLog* log : phone.invocationLogs())
            seen.insert(seen.end(), log->lines.begin(), log->lines.end());
        for (const auto& report : game.requestsOf<XMO_Log_Runtime_216>())
            seen.push_back(hall::toJson(report->describe(), report.get()).write());
        for (const auto& request : game.runtime().http.waiting) {
            seen.push_back(request.url + request.body);
            for (const auto& field : request.fields) seen.push_back(field.second);
        }
        for (const std::string& text : seen) {
            for (const char* secret : {"KEY-", "654321", phone::Firm::Session, "token of the"})
                EXPECT_EQ(text.find(secret), text.npos) << text;
        }
    }
};

}  // namespace edition
