/*
 * Starts the whole program on a simulated Android phone, once for each of several editions, and
 * follows it from the logo to the loader of the lobby. The phone's answers about the agreement and
 * the notch are given by hand, in that order, because the start waits for them. The path is then
 * read from the states that the splash screen has written to the log.
 */
#include "app/BrakmoorMain.h"

#include <gtest/gtest.h>

#include "peers/phone/Firm.h"
#include "runtime/base/Codecs.h"
#include "shell/Configuration.h"
#include "shell/StateController.h"
#include "tests/TestGpu.h"
#include "tests/content/Installed.h"

namespace {

// A phone on which the game is installed and up to date.
struct Phone : Installed {
    GpuRecord record;
    // The factory refers to the record through this object, so the phone must stay where it was
    // constructed.
    Stage3D layer{[this](const std::string&) { return std::make_unique<FakeGpu>(record); }};

    explicit Phone(const std::string& bundle) {
        services.stage3D = &layer;
        app.kind = DeviceKind::Android;
        app.bundle = bundle;
        // Configuration is reset once the bundle is set, so that the queries below see this
        // edition.
        Configuration::reset();
        // Not every edition has a store; without one, no extension is added.
        if (const auto* edition = StoreEdition::of(Configuration::PACKAGE_PLATFORM())) {
            const auto firm = make<phone::Firm>(*edition, "");
            firm->asks = false;
            extensions.add(edition->extensionName(), [firm] { return firm; });
        }
        install("version.inf");
        // Serves the unpacked content of the installed version file as the current version, so
        // there is nothing to update.
        http.pages[Configuration::URI_RESOURCE_PRIMARY_VERSION()] = {unlzma(files.app["version.inf"]).bytes,
                                                                     200};
    }
    // Joins the logged states, so that a line ending in "_state:13" adds "13 ".
    std::string steps() const {
        const std::string mark = "SplashState::update _state:";
        std::string steps;
        for (const std::string& line : tools->log) {
            if (line.starts_with(mark)) steps += line.substr(mark.size()) + " ";
        }
        return steps;
    }
};

TEST(BrakmoorMain, LeadsEveryEditionToTheLobbyInItsOwnWay) {
    struct Case {
        std::string bundle, steps;
        int64_t logoMs;  // minimum time that the logo is shown
    };
    for (const auto& [bundle, steps, logoMs] : {Case{"com.pennaril.brakmoor", "13 11 2 5 6 1 4 7 8 9 ", 2500},
                                                {"com.brakmoor.corvana", "13 11 2 5 6 12 10 1 4 7 8 9 ", 500},
                                                {"com.brakmoor.nemmert", "13 11 2 5 6 10 1 4 7 8 9 ", 0}}) {
        Phone phone(bundle);
        const BrakmoorMain game([] {});
        phone.answer("GetUserAgreement", "1");
        phone.loop.runFor(1000);
        EXPECT_FALSE(StateController::instance());  // waits for the notch count, which affects the layout
        phone.answer("GetNotchCount", "0");
        phone.loop.runFor(logoMs);
        // No step may be logged while the logo is still due, which is 2500 ms for the first
        // edition.
        EXPECT_EQ(phone.steps(), "");
        phone.loop.runFor(9000);
        EXPECT_EQ(phone.steps(), steps);
        EXPECT_EQ(StateController::instance()->currentType(), StateType::ExhibitionLoaderState);
    }
    // Configuration outlives the phone, so the last edition must not leak into other tests.
    Configuration::reset();
}

}  // namespace
