/*
 * Drives the tank and map package controllers through whole download runs on a simulated Android
 * device. A test serves version files, package lists and packed contents as pages, starts a
 * controller, lets the event loop run, and then compares its state, the addresses asked for and
 * the stored files. Pages, request record, storage and clock belong to the TestRuntime in Phone,
 * so a Phone is built before its controller is fetched. Removing a page leaves its request
 * pending, whereas fail() answers it with an error; the tests use this to stop a run at a chosen
 * file.
 */
#include "content/packages/PackageController.h"

#include <gtest/gtest.h>

#include "runtime/base/Codecs.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"
#include "tests/Game.h"

namespace {

using STATE = PackageController::STATE;
using ERROR = PackageController::ERROR;

// A phone, and a server with packages. To keep the tests short, each file's content is also its digest.
struct Phone {
    TestRuntime runtime;
    Json::Object packages;

    // The device kind is set before the reset, so that the configuration made afterwards is the
    // one for Android. On the runtime's default device, start() ends in UNSUPPORT.
    Phone() {
        runtime.app.kind = DeviceKind::Android;
        Configuration::reset();
    }

    // Publishes the same packages for tanks and maps, so that a test can use either controller.
    // Each entry is [digest, name, size, version], and each file counts as 10 bytes whatever its
    // real length, so two files make 20. Pages of an earlier call stay unless they are
    // overwritten. The std::map sorts packages and files by name, and the expected download orders
    // rely on that.
    void serve(double version, std::map<std::string, std::map<std::string, std::string>> content) {
        Json::Object list;
        int files = 0, bytes = 0;
        for (const auto& [package, digests] : content) {
            Json::Array entries;
            for (const auto& [name, digest] : digests) {
                entries.push_back(Json::Array{digest, name, 10, version});
                // The page holds the packed text, while the tests read the plain text from
                // storage, so a controller has to unpack what it receives.
                runtime.http.pages["http://packages/" + name] = {lzma(span(digest)), 200};
                ++files, bytes += 10;
            }
            list.emplace_back(package, std::move(entries));
        }
        // The file count is written as a string and the other totals as numbers, so the controller
        // has to accept both. Two packages with three files give 2, "3" and 30.
        const Json totals = Json::Object{{"version", version},
                                         {"url_root", "http://packages/"},
                                         {"package_count", static_cast<int>(content.size())},
                                         {"file_count", std::to_string(files)},
                                         {"file_size", bytes}};
        for (const std::string kind : {"pkg", "pkgtank"}) {
            page(kind + "ver.inf", totals.write());
            page(kind + "list.inf", Json(list).write());
        }
    }
    void page(const std::string& name, const std::string& text) {
        runtime.http.pages[Configuration::resourceFile(name)] = {Bytes(text.begin(), text.end()), 200};
    }
    // Status 0 with an error text stands for a connection that failed, so the request ends at once
    // instead of staying pending.
    void fail(const std::string& name) {
        runtime.http.pages["http://packages/" + name] = {{}, 0, "no route"};
    }

    std::vector<std::string> downloads() {
        std::vector<std::string> names;
        for (const std::string& url : std::exchange(runtime.http.asked, {})) {
            if (url.starts_with("http://packages/")) names.push_back(url.substr(16));
        }
        return names;
    }
    // A missing file reads as an empty string; where the difference matters, the tests ask
    // exists(). The text is copied because the bytes behind the view end with this statement.
    std::string read(const std::string& name) {
        return std::string(view(runtime.files.read(Root::Cache, name).value_or(Bytes())));
    }
    // Gives the loop 100 ms, enough for a run whose pages are all present. With a request pending,
    // the state returned is the one in which the run is waiting.
    STATE run(PackageController& controller) {
        runtime.loop.runFor(100);
        return controller.getCurrentStatus();
    }
};

using Names = std::vector<std::string>;

// Three runs of one controller: the first fetches everything, the second finds the same version,
// and the third fetches just the differences.
TEST(PackageController, BringsTheDeviceUpToTheServersLists) {
    Phone phone;
    auto& tanks = *ControllerTanks::instance();
    tanks.canDownLoad(true);
    phone.serve(3, {{"fox", {{"fox/a", "1"}, {"fox/b", "2"}}}, {"owl", {{"owl/a", "3"}}}});
    tanks.start();
    EXPECT_EQ(phone.run(tanks), STATE::COMPLETED);
    EXPECT_EQ(phone.downloads(), (Names{"fox/a", "fox/b", "owl/a"}));
    EXPECT_EQ(phone.read("assets/texture/tank/fox/b"), "2");
    // The saved list is compared byte by byte, including tabs and line ends.
    EXPECT_EQ(
        phone.read("pkgtanklist.inf"),
        "{\r\n\t\"fox\":\r\n\t[\r\n\t\t[\"1\",\"fox/a\",10,3],\r\n\t\t[\"2\",\"fox/b\",10,3]\r\n\t],\r\n"
        "\t\"owl\":\r\n\t[\r\n\t\t[\"3\",\"owl/a\",10,3]\r\n\t]\r\n}\r\n");

    // The next check looks at the whole record, not just at package files, so the requests of the
    // first run must go.
    phone.runtime.http.asked.clear();
    tanks.start();
    EXPECT_EQ(phone.run(tanks), STATE::COMPLETED);
    // With an unchanged version, the run ends after the version file and doesn't even ask for the
    // list.
    EXPECT_EQ(phone.runtime.http.asked, Names{Configuration::resourceFile("pkgtankver.inf")});

    // Compared with version 3, fox/a keeps its digest, fox/b has another one, fox/c is new and the
    // package owl is gone.
    phone.serve(4, {{"fox", {{"fox/a", "1"}, {"fox/b", "changed"}, {"fox/c", "new"}}}});
    tanks.start();
    EXPECT_EQ(phone.run(tanks), STATE::COMPLETED);
    EXPECT_EQ(phone.downloads(), (Names{"fox/b", "fox/c"}));
    EXPECT_EQ(phone.read("assets/texture/tank/fox/b"), "changed");
    EXPECT_FALSE(phone.runtime.files.exists(Root::Cache, "assets/texture/tank/owl/a"));
    EXPECT_FALSE(tanks.hasPackage("owl"));
    EXPECT_EQ(tanks.getPackageFileNumber("fox"), 3u);
    // fox/a was not downloaded again, yet its entry in the saved list moves from version 3 to 4.
    EXPECT_NE(phone.read("pkgtanklist.inf").find("[\"1\",\"fox/a\",10,4]"), std::string::npos);
}

// Deleting a damaged file must lead to its download at the next start, even though the server
// still offers the installed version 3.
TEST(PackageController, FetchesAgainWhatWasDamaged) {
    Phone phone;
    auto& tanks = *ControllerTanks::instance();
    tanks.canDownLoad(true);
    phone.serve(3, {{"fox", {{"fox/a", "1"}, {"fox/b", "2"}}}});
    tanks.start();
    phone.run(tanks);
    // Discards the requests of the first run, so that the later check sees just the repair.
    phone.downloads();
    assetFiles().syncDeleteDamagedFile("assets/texture/tank/fox/b");
    tanks.start();
    EXPECT_EQ(phone.run(tanks), STATE::COMPLETED);
    EXPECT_EQ(phone.downloads(), Names{"fox/b"});
    EXPECT_EQ(phone.read("assets/texture/tank/fox/b"), "2");

    // A new controller stands for a restarted client. It works on the same storage, and must learn
    // of the deletion although it hasn't been started yet.
    ControllerTanks& restarted = ControllerTanks::create();
    // Simulates that this file is found damaged on the way to the lobby, before the downloads start.
    assetFiles().syncDeleteDamagedFile("assets/texture/tank/fox/a");
    restarted.canDownLoad(true);
    restarted.start();
    EXPECT_EQ(phone.run(restarted), STATE::COMPLETED);
    EXPECT_EQ(phone.downloads(), Names{"fox/a"});
}

TEST(PackageController, FetchesAgainALookThatIsFoundDamagedOnTheWayToTheLobby) {
    const std::string shadows = "common/TankShadowsA.atf",
                      list = R"({"common": [["1", ")" + shadows + R"(", 10, 1]]})",
                      newest = R"({"ver": 9e15, "count": 1})";  // newer than the installed list
    Game game({.device = DeviceKind::Android, .setUpDevice = [&](TestRuntime& device) {
                   // A single '?' is no texture, but the stored list names this file as installed.
                   device.files.storage["assets/texture/tank/" + shadows] = {'?'};
                   device.files.storage["pkgtanklist.inf"] = {list.begin(), list.end()};
                   device.files.storage["version.inf"] = {newest.begin(), newest.end()};
               }});
    // The damaged file was the only one of the only package, so the list that is written back has
    // no package left.
    EXPECT_EQ(view(game.runtime().files.storage["pkgtanklist.inf"]), "{\r\n}\r\n");
}

// The client must not offer a map whose download was interrupted, now or in an earlier version.
TEST(PackageController, NeverOffersHalfAMap) {
    // In the first round the controller itself leaves the map incomplete; in the second the stored
    // files already look like that before it starts.
    for (const bool leftByAnEarlierVersion : {false, true}) {
        Phone phone;
        phone.serve(1, {{"fen", {{"fen/a", "1"}, {"fen/b", "2"}}}});
        if (leftByAnEarlierVersion) {
            // The old list names just fen/a. Judged by this list alone the map would seem
            // complete, although the server's list also has fen/b.
            const std::string list = R"({"fen": [["1", "fen/a", 10, 1]]})";
            phone.runtime.files.storage["pkglist.inf"] = {list.begin(), list.end()};
            phone.runtime.files.storage["packages/fen/a"] = {'1'};
        }
        // Stands for one start of the client: a new controller on the same storage. Consent and
        // the requested map are set before start(), so that the run can download without waiting
        // for either.
        const auto start = [&]() -> ControllerMaps& {
            ControllerMaps& maps = ControllerMaps::create();
            maps.canDownLoad(true);
            maps.needDownLoadPackages() = {"fen"};
            maps.start();
            phone.run(maps);
            return maps;
        };
        const auto pages = phone.runtime.http.pages;
        // The request for fen/b stays pending, so the first run ends with just fen/a stored.
        phone.runtime.http.pages.erase("http://packages/fen/b");
        start();
        EXPECT_EQ(phone.read("packages/fen/a"), "1");

        // Now the server can't be asked, so the second controller has to judge by what is stored:
        // it knows the map, but must not offer it.
        phone.runtime.http.pages[Configuration::resourceFile("pkgver.inf")] = {{}, 503, "busy"};
        ControllerMaps& maps = start();
        EXPECT_EQ(maps.getCurrentStatus(), STATE::FAILED);
        EXPECT_TRUE(maps.hasPackage("fen"));
        EXPECT_FALSE(maps.isPackageUseable("fen"));

        phone.runtime.http.pages = pages;
        phone.downloads();
        // The first pass fetches fen/b, which was missing all along. Its end deletes fen/a, which
        // is then what the second pass has to fetch.
        for (const char* missing : {"fen/b", "fen/a"}) {
            // The first call follows a failed run and the second a completed one; both must begin
            // a new run.
            maps.tryAgain();
            EXPECT_EQ(phone.run(maps), STATE::COMPLETED);
            EXPECT_EQ(phone.downloads(), Names{missing});
            EXPECT_TRUE(maps.isPackageUseable("fen"));
            // Simulates a battle that has found the file damaged.
            assetFiles().syncDeleteDamagedFile("packages/fen/a");
            EXPECT_FALSE(maps.isPackageUseable("fen"));
        }
    }
}

TEST(PackageController, DownloadsRequestedMapsOnceThePlayerAgrees) {
    Phone phone;
    auto& maps = *ControllerMaps::instance();
    // -1 means that the size isn't known yet, as opposed to 0 for nothing left to load.
    EXPECT_EQ(maps.getUnfinishSize(), -1);
    phone.serve(1, {{"bay", {{"bay/a", "1"}}}, {"fen", {{"fen/a", "2"}, {"fen/b", "3"}}}});
    maps.start();
    // Without consent, the controller waits in DOWNLOADING once it has the lists, even if no map
    // is requested.
    EXPECT_EQ(phone.run(maps), STATE::DOWNLOADING);
    EXPECT_EQ(maps.getUnfinishSize(), 0);
    EXPECT_FALSE(maps.isPackageUseable("fen"));

    // The list of requests is changed in place, so the controller isn't called and has to notice
    // the new entry itself.
    maps.needDownLoadPackages().push_back("fen");
    // Two files of 10 bytes each. The size is right at once, before the loop runs again.
    EXPECT_EQ(maps.getUnfinishSize(), 20);
    // Ten seconds without consent must not lead to a single download.
    phone.runtime.loop.runFor(10'000);
    EXPECT_EQ(phone.downloads(), Names{});
    maps.canDownLoad(true);
    // Consent is also just a flag; the waiting controller must find it while time passes, without
    // another start().
    phone.runtime.loop.runFor(5000);
    EXPECT_EQ(phone.run(maps), STATE::COMPLETED);
    EXPECT_EQ(phone.downloads(), (Names{"fen/a", "fen/b"}));
    EXPECT_TRUE(maps.isPackageUseable("fen"));
    // The server offers bay too, but nobody has requested it.
    EXPECT_FALSE(maps.isPackageUseable("bay"));
    EXPECT_EQ(phone.read("packages/fen/a"), "2");
}

// The run stops at the second of three files, is paused there, and must later ask for the second
// and third only.
TEST(PackageController, GoesOnWhereItWasPaused) {
    Phone phone;
    auto& tanks = *ControllerTanks::instance();
    tanks.canDownLoad(true);
    phone.serve(1, {{"fox", {{"fox/a", "1"}, {"fox/b", "2"}, {"fox/c", "3"}}}});
    const auto pages = phone.runtime.http.pages;
    // Leaves the request for fox/b pending, so that the pause comes in the middle of a download.
    phone.runtime.http.pages.erase("http://packages/fox/b");
    tanks.start();
    phone.run(tanks);
    EXPECT_EQ(tanks.getDownloadingPackageList(), Names{"fox"});
    EXPECT_EQ(tanks.getTaskCompleteNumber(), 1u);
    tanks.pause();
    // A pause withdraws the pending request. Its file returns to the open tasks: of three files
    // one is complete, so two are left.
    EXPECT_TRUE(phone.runtime.http.waiting.empty());
    EXPECT_EQ(tanks.getDownloadingPackageList(), Names{});
    EXPECT_EQ(tanks.getTaskFileNumber(), 2u);

    phone.runtime.http.pages = pages;
    phone.downloads();
    // The lists were already compared before the pause, so the controller goes straight back to
    // DOWNLOADING.
    tanks.Continue();
    EXPECT_EQ(tanks.getCurrentStatus(), STATE::DOWNLOADING);
    EXPECT_EQ(phone.run(tanks), STATE::COMPLETED);
    EXPECT_EQ(phone.downloads(), (Names{"fox/b", "fox/c"}));
}

TEST(PackageController, LeavesAFailedFileToTheNextRun) {
    Phone phone;
    auto& tanks = *ControllerTanks::instance();
    tanks.canDownLoad(true);
    phone.serve(1, {{"fox", {{"fox/a", "1"}, {"fox/b", "2"}}}, {"owl", {{"owl/a", "3"}}}});
    const auto pages = phone.runtime.http.pages;
    phone.fail("fox/a");
    tanks.start();
    EXPECT_EQ(phone.run(tanks), STATE::FAILED);
    // A failed file is tried twice in a row, and then the run goes on with the other files instead
    // of stopping.
    EXPECT_EQ(phone.downloads(), (Names{"fox/a", "fox/a", "fox/b", "owl/a"}));
    EXPECT_EQ(tanks.getFailedTaskNumber("fox"), 1u);
    // The progress counts files that are dealt with, whether loaded or failed, so it reaches 100
    // although fox/a is missing.
    EXPECT_EQ(tanks.getProgressRate(), 100);
    EXPECT_FALSE(tanks.isPackageUseable("fox"));
    EXPECT_TRUE(tanks.isPackageUseable("owl"));

    phone.runtime.http.pages = pages;
    // After a failed run, Continue() takes up the failed files only.
    tanks.Continue();
    EXPECT_EQ(phone.run(tanks), STATE::COMPLETED);
    EXPECT_EQ(phone.downloads(), Names{"fox/a"});

    phone.serve(2, {{"fox", {{"fox/a", "9"}}}});
    // The new fox/a arrives but can't be stored, which must count as a failure. Otherwise the next
    // start would find version 2 installed and leave the old content.
    phone.runtime.files.full = true;
    tanks.start();
    EXPECT_EQ(phone.run(tanks), STATE::FAILED);
    phone.runtime.files.full = false;
    tanks.start();
    EXPECT_EQ(phone.run(tanks), STATE::COMPLETED);
    EXPECT_EQ(phone.read("assets/texture/tank/fox/a"), "9");
}

TEST(PackageController, KeepsTheInstalledPackagesUsableWhileItTriesAgain) {
    Phone phone;
    auto& maps = *ControllerMaps::instance();
    maps.canDownLoad(true);
    maps.needDownLoadPackages() = {"bay"};
    phone.serve(1, {{"bay", {{"bay/a", "1"}}}});
    maps.start();
    EXPECT_EQ(phone.run(maps), STATE::COMPLETED);

    // Takes all pages away but keeps a copy. The version file then answers with an error, which
    // fails the run before any list is compared.
    const auto pages = std::exchange(phone.runtime.http.pages, {});
    for (const char* file : {"pkgver.inf"})
        phone.runtime.http.pages[Configuration::resourceFile(file)] = {{}, 503, "busy"};
    maps.start();
    EXPECT_EQ(phone.run(maps), STATE::FAILED);
    // The argument is the least time since the last attempt. No time has passed on the frame
    // clock, so this call changes nothing.
    maps.tryAgain(15'000);
    EXPECT_EQ(maps.getCurrentStatus(), STATE::FAILED);
    // The frame clock is moved by hand, since the wait is measured by it.
    setFrameClock(frameClock() + 15'000);
    // With no page at all, the version request stays pending, which keeps the controller in
    // CHECKING for the checks below.
    phone.runtime.http.pages.clear();
    maps.tryAgain(15'000);
    phone.run(maps);
    EXPECT_EQ(maps.getCurrentStatus(), STATE::CHECKING);
    // The result of the earlier check stays valid during the new one, so an installed map can be
    // played meanwhile.
    EXPECT_TRUE(maps.isChecked() && maps.isPackageUseable("bay"));
    // Answers the pending request by hand. The version is the installed one, so the run completes
    // although the list has no page.
    phone.runtime.http.answer(Configuration::resourceFile("pkgver.inf"),
                              pages.at(Configuration::resourceFile("pkgver.inf")));
    EXPECT_EQ(phone.run(maps), STATE::COMPLETED);
}

TEST(PackageController, AcceptsRequestsDuringARunAndEndsAfterAPauseAtTheLastFile) {
    Phone phone;
    auto& maps = *ControllerMaps::instance();
    phone.serve(1, {{"bay", {{"bay/a", "1"}}}, {"fen", {{"fen/a", "2"}}}});
    // Takes the page out and keeps its answer, so that bay/a stays pending until the test answers
    // it.
    const HttpAnswer first = phone.runtime.http.pages.extract("http://packages/bay/a").mapped();
    maps.canDownLoad(true);
    maps.needDownLoadPackages() = {"bay"};
    maps.start();
    phone.run(maps);
    // The run is in the middle of a download when the second map is requested; no new start()
    // follows.
    maps.needDownLoadPackages().push_back("fen");
    phone.runtime.http.answer("http://packages/bay/a", first);
    // Runs the loop turn by turn to stop as soon as the last file is done, possibly before the
    // controller reports its end. The limit of 1000 turns keeps a failure from hanging the test.
    for (int turn = 0; maps.getTaskFileNumber() > 0 && turn < 1000; ++turn) phone.runtime.loop.runFor(0);
    EXPECT_TRUE(maps.isPackageUseable("bay") && maps.isPackageUseable("fen"));
    // Both packages are complete, but the controller may not have reported the end of the downloads yet.
    if (maps.getCurrentStatus() == STATE::DOWNLOADING) {
        // A pause without any open file must not lose the end of the run: Continue() has to reach
        // COMPLETED.
        maps.pause();
        maps.Continue();
    }
    EXPECT_EQ(phone.run(maps), STATE::COMPLETED);
}

TEST(PackageController, SkipsInvalidFilesAndRefusesInvalidVersions) {
    Phone phone;
    auto& tanks = *ControllerTanks::instance();
    tanks.canDownLoad(true);
    phone.serve(1, {{"fox", {{"fox/a", "1"}}}});
    // Only the first entry is valid, and its size is a string, which is accepted. The others have
    // a path that leads out of the directory, an empty digest or a size of 0, and "none" isn't a
    // list of files. They are skipped without failing the run.
    phone.page("pkgtanklist.inf",
               R"({"fox": [["1", "fox/a", "10"], ["1", "../a", 10], ["", "b", 10], ["1", "c", 0]],
                                      "bad": [["1", "d/../../e", 10]], "none": 7})");
    tanks.start();
    EXPECT_EQ(phone.run(tanks), STATE::COMPLETED);
    EXPECT_EQ(phone.downloads(), Names{"fox/a"});

    phone.serve(2, {{"fox", {{"fox/a", "1"}}}});
    // A list that isn't an object at all fails the whole run, and the installed package must
    // survive it.
    phone.page("pkgtanklist.inf", "[]");
    tanks.start();
    EXPECT_EQ(phone.run(tanks), STATE::FAILED);
    EXPECT_TRUE(tanks.hasPackage("fox"));

    // In turn: no text, no object, no totals, an empty root address and a negative file count.
    // Each must end in the same error.
    for (const char* version :
         {"", "null", R"({"version": 1})",
          R"({"version": 1, "url_root": "", "package_count": 1, "file_count": 1, "file_size": 1})",
          R"({"version": 1, "url_root": "r", "package_count": 1, "file_count": -1, "file_size": 1})"}) {
        phone.page("pkgtankver.inf", version);
        tanks.start();
        EXPECT_EQ(phone.run(tanks), STATE::FAILED) << version;
        EXPECT_EQ(tanks.getLastErrorDescription(), "Failed to load server packages info.");
    }
}

TEST(PackageController, RefusesCallsThatItsStateDoesNotAllow) {
    {
        // The block ends the desktop runtime before Phone sets up its own.
        const TestRuntime desktop;
        auto& maps = *ControllerMaps::instance();
        maps.start();
        EXPECT_EQ(maps.getLastErrorCode(), ERROR::UNSUPPORT);
        EXPECT_EQ(maps.getCurrentStatus(), STATE::UNSUPPORT);
        // Where packages are unsupported there is nothing to wait for, so even an unknown name
        // counts as usable.
        EXPECT_TRUE(maps.isPackageUseable("any"));
    }
    Phone phone;
    auto& maps = *ControllerMaps::instance();
    // A refused call records an error and leaves the state as it was.
    maps.pause();
    EXPECT_EQ(maps.getLastErrorCode(), ERROR::STATE_ERROR_FOR_PAUSE);
    EXPECT_EQ(maps.getCurrentStatus(), STATE::STOPED);
    maps.start();
    // The loop hasn't run, so the first start() is still checking and the second is refused.
    maps.start();
    EXPECT_EQ(maps.getLastErrorCode(), ERROR::STATE_ERROR_FOR_START);
    maps.Continue();
    EXPECT_EQ(maps.getLastErrorCode(), ERROR::STATE_ERROR_FOR_CONTINUE);
    maps.pause();
    EXPECT_EQ(maps.getCurrentStatus(), STATE::PAUSED);
    EXPECT_TRUE(phone.runtime.http.waiting.empty());
    // The pause came before the check was finished, so the controller returns to CHECKING rather
    // than to DOWNLOADING.
    maps.Continue();
    EXPECT_EQ(maps.getCurrentStatus(), STATE::CHECKING);
    maps.stop();
    EXPECT_EQ(maps.getCurrentStatus(), STATE::STOPED);
    EXPECT_TRUE(phone.runtime.http.waiting.empty());
}

}  // namespace
