/*
 * Plays whole starts of the client against a server with another version of the files below
 * assets/. Content describes one version, Device keeps what survives between starts, and Start is
 * one life of the client, which copies the device's files in and writes the storage back at its
 * end. So a Start has to end before the next one on the same device begins, which is why many
 * tests use blocks. A run asks for the version, then for the list, records the open downloads in
 * update.inf and fetches them. The result is checked through the files that the client would read.
 */
#include "content/SynchroRemoteData.h"

#include <gtest/gtest.h>

#include <future>

#include "runtime/base/Codecs.h"
#include "runtime/base/Md5.h"
#include "runtime/base/Strings.h"
#include "runtime/display/Image.h"
#include "runtime/system/HttpBytesReceived.h"
#include "runtime/system/Worker.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"
#include "tests/TestRuntime.h"

namespace {

std::string textOf(const Bytes& file) { return std::string(view(file)); }
// Changes whenever the text does, but doesn't match the bytes as a real digest would. With it, the
// client has to judge a download by its content.
std::string digestOf(const std::string& text) { return "digest of " + text; }

// The files below assets/, with their contents.
struct Content {
    int version;
    std::map<std::string, std::string> files;
    std::string (*digest)(const std::string& text) = digestOf;

    std::string versionFile() const {
        // The version is a number and the count a string, such as {"ver": 1, "count": "4"}, so the
        // client must accept both forms.
        return R"({"ver": )" + std::to_string(version) + R"(, "count": ")" + std::to_string(files.size()) +
               "\"}";
    }
    std::string listFile() const {
        Json::Array list;
        // Each entry is [digest, name], with the name relative to assets/.
        for (const auto& [name, text] : files) list.push_back(Json::Array{digest(text), name});
        return Json(Json::Object{{"root", "http://content"}, {"resource", std::move(list)}}).write();
    }
};

const std::string Item1 = R"({"name": "item", "data": [[1]]})", Item2 = R"({"name": "item", "data": [[2]]})",
                  Item3 = R"({"name": "item", "data": [[3]]})", Tech = R"({"name": "tech", "data": []})";

// From First to Second, item.db and a.eff change, fresh/b.eff is added, "gone" disappears and
// tech.db stays, which makes three downloads and one removal.
const Content First{1, {{"db/item.db", Item1}, {"db/tech.db", Tech}, {"a.eff", "old"}, {"gone", "x"}}};
const Content Second{2,
                     {{"db/item.db", Item2}, {"db/tech.db", Tech}, {"a.eff", "new"}, {"fresh/b.eff", "b"}}};
// Differs from Second in the item table, and no longer has fresh/b.eff.
const Content Third{3, {{"db/item.db", Item3}, {"db/tech.db", Tech}, {"a.eff", "new"}}};

// What persists between two starts of the client.
struct Device {
    // The files that came with the application, and those that the client has stored itself.
    std::map<std::string, Bytes> app, storage;

    explicit Device(const Content& content) { install(content); }
    // Acts like an update of the application: the installed files are replaced as a whole, while
    // the storage stays and may now be older than they are.
    void install(const Content& content) {
        app.clear();
        for (const auto& [name, text] : content.files) app["assets/" + name] = lzma(span(text));
        app["version.inf"] = lzma(span(content.versionFile()));
        app["list.inf"] = lzma(span(content.listFile()));
    }
};

struct Start {
    Device& device;
    TestRuntime runtime;
    SynchroRemoteData& sync = *SynchroRemoteData::instance();

    // Copies the device's files into a new runtime and puts the server's version, list and packed
    // files online.
    Start(Device& device, const Content& server) : device(device) {
        runtime.files.app = device.app;
        runtime.files.storage = device.storage;
        for (const auto& [name, text] : server.files) page("http://content/" + name, lzma(span(text)));
        page(Configuration::URI_RESOURCE_PRIMARY_VERSION(), server.versionFile());
        page(Configuration::URI_RESOURCE_FULL_LIST(), server.listFile());
    }
    // Only the storage goes back, for the next Start to find.
    ~Start() { device.storage = runtime.files.storage; }

    void page(const std::string& address, const Bytes& bytes) { runtime.http.pages[address] = {bytes, 200}; }
    void page(const std::string& address, const std::string& text) {
        page(address, Bytes(text.begin(), text.end()));
    }
    // The request ends at once with an error, unlike that for a removed page, which stays pending.
    void fail(const std::string& address) { runtime.http.pages[address] = {{}, 500, "HTTP status 500"}; }

    // Starts a synchronization, and returns while its first downloads are pending. The result contains all
    // pages, so that the downloads can be answered later.
    auto holdDownloads() {
        // The copy is taken before the pages are removed. Version and list stay online, so the run
        // gets as far as its downloads, whose requests then remain pending.
        const auto pages = runtime.http.pages;
        std::erase_if(runtime.http.pages,
                      [](const auto& p) { return p.first.starts_with("http://content/"); });
        sync.startSynchronization();
        runtime.loop.runFor(1);
        return pages;
    }
    // Returns whether the synchronization has succeeded.
    bool run() {
        // Every run must end within a second here, also a failed one; the result tells only
        // whether it succeeded.
        sync.startSynchronization();
        runtime.loop.runFor(1000);
        EXPECT_TRUE(sync.isCompleted());
        return sync.isSucceed();
    }
    // Counts requests, not files, so a repeated try counts again. Requests for the version and the
    // list are left out.
    size_t downloads() const {
        return std::ranges::count_if(runtime.http.asked,
                                     [](const auto& url) { return url.starts_with("http://content/"); });
    }
    // Looks into the cache only, whereas read() falls back to the installed files.
    bool has(const std::string& name) { return runtime.files.exists(Root::Cache, name); }
    // Returns the file as the client reads it, from the cache or the installed files.
    std::string read(const std::string& name) {
        return std::string(view(assetFiles().syncLoadFile("assets/" + name).value_or(Bytes())));
    }
    // Checks that each file reads as expected, that the cache has no asset beyond the content, and
    // that update.inf is gone, so no work is left over. The 7 is the length of "assets/":
    // "assets/a.eff" becomes "a.eff".
    void expect(const Content& content) {
        for (const auto& [name, text] : content.files) EXPECT_EQ(read(name), text) << name;
        for (const auto& [name, bytes] : runtime.files.storage) {
            EXPECT_TRUE(!name.starts_with("assets/") || content.files.contains(name.substr(7))) << name;
        }
        EXPECT_FALSE(has("update.inf"));
    }
};

TEST(SynchroRemoteData, DownloadsWhatHasChangedAndNothingTheNextTime) {
    Device device(First);
    // A stored copy of a file that Second no longer has, which the run must delete.
    device.storage["assets/gone"] = {'x'};
    {
        Start start(device, Second);
        const auto files = start.holdDownloads();
        EXPECT_EQ(start.sync.totalTaskCount(), 4u);
        EXPECT_EQ(start.sync.currentTaskCount(), 3u);  // the task that removes old files is finished
        // The record is already stored while all downloads are open, so that a client killed now
        // can go on at its next start.
        EXPECT_EQ(view(start.runtime.files.storage["update.inf"]),
                  "[\r\n"
                  R"({"type":"DOWNLOAD","filename":"/assets/a.eff","url":"http://content/a.eff"},)"
                  "\r\n"
                  R"({"type":"DOWNLOAD","filename":"/assets/db/item.db","url":"http://content/db/item.db"},)"
                  "\r\n"
                  R"({"type":"DOWNLOAD","filename":"/assets/fresh/b.eff","url":"http://content/fresh/b.eff"})"
                  "\r\n]\r\n");
        for (uint32_t left = 3; left > 0;) {
            EXPECT_FALSE(start.sync.isCompleted());
            // Answers the latest request first, since the downloads may finish in any order. Each
            // answer must close exactly one task.
            const std::string address = start.runtime.http.waiting.back().url;
            start.runtime.http.answer(address, files.at(address));
            start.runtime.loop.runFor(0);
            EXPECT_EQ(start.sync.currentTaskCount(), --left);
        }
        EXPECT_TRUE(start.sync.isSucceed());
        EXPECT_EQ(start.downloads(), 3u);
        EXPECT_FALSE(start.has("assets/gone"));
        start.expect(Second);
    }
    Start again(device, Second);
    EXPECT_TRUE(again.run());
    // The second start asks for the version and nothing else.
    EXPECT_EQ(again.runtime.http.asked.size(), 1u);
}

TEST(SynchroRemoteData, ComparesWithTheInstalledListWhenItsOwnIsDamaged) {
    Device device(First);
    // The temporary Start ends with this statement, so the storage is written back before the next
    // line damages it.
    EXPECT_TRUE(Start(device, Second).run());
    // Cut after 20 bytes, the stored list can no longer be parsed.
    device.storage["list.inf"].resize(20);
    // Version 3 has the same files as the installed version, so the downloaded ones are outdated.
    const Content back{3, First.files};
    Start start(device, back);
    EXPECT_TRUE(start.run());
    for (const auto& [name, text] : back.files) EXPECT_EQ(start.read(name), text) << name;
}

TEST(SynchroRemoteData, DownloadsAFileWithASpaceInItsName) {
    Device device(First);
    Start start(device, {2, {{"a b#.eff", "new"}}});
    // The constructor has put "new" at the unescaped address. This page has other content, so the
    // file read in the end shows which address was used.
    start.page("http://content/a%20b%23.eff", lzma(span(std::string("escaped"))));
    EXPECT_TRUE(start.run());
    EXPECT_EQ(start.read("a b#.eff"), "escaped");
}

// The client is killed at every possible moment of a synchronization. The next start must load the version
// that the server offers then, even if the application has been updated in between.
TEST(SynchroRemoteData, GoesOnWhereverItWasKilled) {
    // Each pair gives the application installed after the kill and the version that the server
    // offers to the last start.
    for (const auto& [installed, served] : {std::pair(&First, &Second), std::pair(&First, &Third),
                                            std::pair(&Second, &Second), std::pair(&Third, &Third)}) {
        size_t changes = 0;
        // Each round allows one more file change than the last, starting with none, until a
        // synchronization ends with changes to spare.
        for (bool killed = true; killed; ++changes) {
            Device device(First);
            {
                Start start(device, First);
                EXPECT_TRUE(start.run());
                start.expect(First);  // this also makes the client store uncompressed copies of the files
            }
            {
                Start start(device, Second);
                // From here on only this many changes to files succeed, and what follows is lost
                // as if the client were dead.
                start.runtime.files.changesLeft = changes;
                start.sync.startSynchronization();
                start.runtime.loop.runFor(1000);
                // With nothing left of the allowance the run may have been cut short, so another
                // round with one more change is needed.
                killed = start.runtime.files.changesLeft == 0;
            }
            device.install(*installed);
            Start start(device, *served);
            EXPECT_TRUE(start.run());
            start.expect(*served);
            if (testing::Test::HasFailure()) FAIL() << "killed after " << changes << " changes";
        }
        // Guards the test itself: if the limit had no effect, the loop would end after its first
        // round and prove nothing.
        EXPECT_GT(changes, 10u);
    }
}

TEST(SynchroRemoteData, RetriesFailedDownloadsAtTheNextStart) {
    Device device(First);
    {
        Start start(device, Second);
        start.fail("http://content/a.eff");
        // The old effect is still there, so the game can start without the new one.
        EXPECT_TRUE(start.run());
        EXPECT_EQ(start.downloads(), 4u);  // the failed file is tried twice
        EXPECT_EQ(start.read("a.eff"), "old");
        // The record stays, since it still holds the open download.
        EXPECT_TRUE(start.has("update.inf"));
    }
    Start start(device, Second);
    EXPECT_TRUE(start.run());
    // Only a.eff is asked for again; the other two files were stored by the first start.
    EXPECT_EQ(start.downloads(), 1u);
    start.expect(Second);
}

TEST(SynchroRemoteData, GivesUpAfterThreePassesWithoutATable) {
    Device device(First);
    {
        Start start(device, Second);
        // Unlike an effect, a table is needed for the game to start, so its failure fails the
        // whole run.
        start.fail("http://content/db/item.db");
        EXPECT_FALSE(start.run());
        // The two other files are loaded once. The table is tried twice in each of three passes,
        // which makes 8 requests.
        EXPECT_EQ(start.downloads(), 2u + 3 * 2);
    }
    // The open download recorded by the first start must be dropped, or the client would ask for
    // the missing table forever.
    Content without = Third;  // the server no longer has the table that couldn't be loaded
    without.files.erase("db/item.db");
    Start start(device, without);
    EXPECT_TRUE(start.run());
    start.expect(without);
}

TEST(SynchroRemoteData, RepeatsWhatCouldNotBeSaved) {
    Device device(First);
    {
        Start start(device, Second);
        start.runtime.files.full = true;
        EXPECT_TRUE(start.run());          // the player continues with the old files
        EXPECT_EQ(start.downloads(), 0u);  // no download starts if its record can't be saved
        start.expect(First);
    }
    {
        Start start(device, Second);
        // Putting the pages back doesn't answer the requests that are already waiting, so the loop
        // below does it.
        start.runtime.http.pages = start.holdDownloads();
        // The storage fills up after update.inf has been saved. So the downloads do take place,
        // and it is their files that can't be stored.
        start.runtime.files.full = true;
        // Walks through a copy, because an answer removes the request from the waiting ones.
        for (const auto& request : std::vector(start.runtime.http.waiting))
            start.runtime.http.answer(request.url, start.runtime.http.pages.at(request.url));
        start.runtime.loop.runFor(1000);
        EXPECT_TRUE(start.sync.isSucceed());
        // The new table could not be stored, so the old one from the application is read.
        EXPECT_EQ(start.read("db/item.db"), Item1);
    }
    Start start(device, Second);
    EXPECT_TRUE(start.run());
    start.expect(Second);
}

// Instead of a file, a server may send an error page, and a public network its sign-in page.
TEST(SynchroRemoteData, StoresNoWebPageInsteadOfAFile) {
    Device device(First);
    {
        Start start(device, Second);
        // This page is sent as plain bytes, not packed, as a server would send an error page.
        start.page("http://content/db/item.db", std::string("<html>Sorry!</html>"));
        EXPECT_FALSE(start.run());
        EXPECT_EQ(start.read("db/item.db"), Item1);
    }
    EXPECT_TRUE(Start(device, Second).run());
    const std::string page = "<html>";
    // Simulates a web page, such as an error message, that an earlier client has stored in place of the
    // table.
    device.storage["assets/db/item.db"] = {page.begin(), page.end()};
    {
        Start start(device, Second);
        start.sync.startSynchronization();
        EXPECT_TRUE(assetFiles().syncDeleteDamagedFile("assets/a.eff"))
            << "a damaged file can be deleted during the synchronization";
        start.runtime.loop.runFor(1000);
        // The stored version is current, so the run has nothing to download and doesn't notice the
        // bad table itself.
        EXPECT_TRUE(start.sync.isSucceed());
        // The deletion is reported as true because there was a stored copy; afterwards the
        // installed table is read.
        EXPECT_TRUE(assetFiles().syncDeleteDamagedFile("assets/db/item.db"));
        EXPECT_EQ(start.read("db/item.db"), Item1);
        // There is no such file in the cache, so there is nothing to delete.
        EXPECT_FALSE(assetFiles().syncDeleteDamagedFile("assets/db/none.db"));
    }
    Start start(device, Second);
    // The deletions were remembered, so this start loads both files again although the version
    // hasn't changed.
    EXPECT_TRUE(start.run());
    start.expect(Second);
}

// All of these answers are well-formed files of another kind, or the beginning of a well-formed file.
TEST(SynchroRemoteData, StoresNoOtherContentInsteadOfAFile) {
    // The texture's length is given because its text contains zero bytes, at which the string
    // would otherwise end.
    const std::string busy = R"({"error": "service busy"})", styles = R"({"T24": {"size": 24}})",
                      picture = textOf(Image(2, 2).png()),
                      texture = std::string("ATF\0\0\0\3\2\2\1\x08\0\0\0", 14);
    // In each case the first content must be accepted for the name and the second refused. A table
    // has to name itself correctly, so even the valid table "tech" is refused for item.db.
    const struct {
        std::string name, right, wrong;
    } cases[]{{"db/item.db", Item2, busy},
              {"db/item.db", Item2, Tech},
              {"db/item.db", Item2, R"({"name": {"item": 1}})"},
              {"ui/style/en.json", styles, busy},
              {"a.png", picture, picture.substr(0, picture.size() / 2)},
              {"a.png", picture, textOf(Image(1, 1).png())},
              {"a.atf", texture + "12345678", texture},
              {"a.atf", picture, "<html>"},
              {"a.QXM", std::string("QXMd\0", 5), busy},
              {"a.svg", "<svg/>", busy},
              {"a.mp3", "\xFF\xFB", "<html>"}};
    for (const auto& [name, right, wrong] : cases) {
        // The installed style file differs from the new one by a space only. That changes its
        // digest and causes a download, while both are valid styles.
        Device device({1, {{name, name == "ui/style/en.json" ? styles + " " : "old"}}});
        const Content fresh{2, {{name, right}}};
        {
            Start start(device, fresh);
            const std::string before = start.read(name);
            start.page("http://content/" + name, wrong);
            // Refusing a file fails the run only if it is a table; for the others the client
            // continues with the old one.
            EXPECT_EQ(start.run(), !name.ends_with(".db")) << wrong;
            EXPECT_EQ(start.read(name), before) << wrong;
        }
        Start start(device, fresh);
        // The refused file wasn't recorded as loaded, so the next start asks for it again and gets
        // the right one.
        EXPECT_TRUE(start.run());
        start.expect(fresh);
    }
}

TEST(SynchroRemoteData, AcceptsAnyContentWithTheRightDigest) {
    // The digest may belong to the plain text or to the packed bytes, in lower or upper case, and
    // the client must recognise either.
    const auto plain = [](const std::string& text) { return md5(span(text)); };
    const auto packed = [](const std::string& text) { return upperCase(md5(lzma(span(text)))); };
    // The plus signs turn both lambdas into plain function pointers, since a braced list needs
    // elements of one type.
    for (const auto digest : {+plain, +packed}) {
        Device device(First);
        // Both contents were refused under these names in the test above; here the matching digest
        // outweighs the look of the content.
        const Content odd{2, {{"db/item.db", Tech}, {"a.png", textOf(Image(1, 1).png())}}, digest};
        Start start(device, odd);
        EXPECT_TRUE(start.run());
        start.expect(odd);
    }
}

TEST(SynchroRemoteData, RemembersWhatIsFoundDamagedWhileTheLastListIsStillBeingWritten) {
    Device device(First);
    Worker worker;  // declared before `start`, which uses it until its end
    Start start(device, Second);
    const auto pages = start.holdDownloads();
    for (const char* url :
         {"http://content/a.eff", "http://content/db/item.db", "http://content/fresh/b.eff"})
        start.runtime.http.answer(url, pages.at(url));

    // Keeps the worker busy for a while from the moment when the last file is saved.
    std::promise<void> busy;
    // Posts itself again on each turn until the last file is in the cache. Then it blocks the
    // worker and hands it to the services, so that what is written from now on has to queue.
    const std::function<void()> watch = [&] {
        if (!start.has("assets/fresh/b.eff")) return start.runtime.loop.post(watch);
        worker.add([&] { busy.get_future().wait(); });
        start.runtime.services.worker = &worker;
    };
    watch();
    start.runtime.loop.runFor(10);
    EXPECT_TRUE(start.sync.isCompleted());
    // Deletes a table while the writing of the last list is still held up behind the blocked job.
    EXPECT_TRUE(assetFiles().syncDeleteDamagedFile("assets/db/item.db"));
    busy.set_value();
    std::promise<void> written;
    // This job is added behind the held-up ones, so when it runs, they are done and the stored
    // files can be looked at.
    worker.add([&] { written.set_value(); });
    written.get_future().wait();
    // The late write must not wipe out the note that item.db has to be loaded again.
    EXPECT_NE(view(start.runtime.files.storage["update.inf"]).find("item.db"), std::string::npos);
}

TEST(SynchroRemoteData, GivesUpOnASilentServerWhileThePlayerWaits) {
    Device device(First);
    Start start(device, Second);
    // Without pages every request stays pending, as with a server that accepts connections and
    // says nothing.
    const auto pages = std::exchange(start.runtime.http.pages, {});
    start.sync.startSynchronization();
    // Stays just below the 15 seconds of silence after which the client gives up.
    start.runtime.loop.runFor(14'000);
    // An answer starts the wait anew: 28 seconds after the start the client still waits for the
    // list, and one second later it gives up.
    start.runtime.http.answer(Configuration::URI_RESOURCE_PRIMARY_VERSION(),
                              pages.at(Configuration::URI_RESOURCE_PRIMARY_VERSION()));
    start.runtime.loop.runFor(14'000);
    EXPECT_FALSE(start.sync.isCompleted());
    start.runtime.loop.runFor(1'000);
    EXPECT_TRUE(start.sync.isCompleted());
    EXPECT_FALSE(start.sync.isSucceed());
    EXPECT_EQ(assetFiles().getCurrentTaskCount(), 0u);

    start.runtime.http.pages = pages;
    // The same instance must be able to run again after it has given up.
    EXPECT_TRUE(start.run());
    start.expect(Second);
}

TEST(SynchroRemoteData, WaitsForAListThatComesSlowly) {
    Device device(First);
    Start start(device, Second);
    const std::string list = Configuration::URI_RESOURCE_FULL_LIST();
    const HttpAnswer answer = start.runtime.http.pages.extract(list).mapped();
    start.sync.startSynchronization();
    // The list takes 30 times 13 seconds, 390 in all. Each received piece ends the silence before
    // it reaches 15 seconds, so the client keeps waiting.
    for (int piece = 0; piece < 30; ++piece) {
        start.runtime.loop.runFor(13'000);
        ++httpBytesReceived;
    }
    start.runtime.http.answer(list, answer);
    start.runtime.loop.runFor(1000);
    EXPECT_TRUE(start.sync.isSucceed());
    start.expect(Second);
}

TEST(SynchroRemoteData, AcceptsAnAnswerThatCameWhileTheDeviceSlept) {
    Device device(First);
    Start start(device, Second);
    start.sync.startSynchronization();
    // The clock jumps by an hour without a turn of the loop. The answers must be taken before the
    // silence is judged, or the run would fail on waking up.
    start.runtime.clock.advance(3'600'000);
    start.runtime.loop.runFor(1000);
    EXPECT_TRUE(start.sync.isSucceed());
    start.expect(Second);
}

TEST(SynchroRemoteData, DoesNotTryEachFileOfASilentServer) {
    // Seven files now differ from the installed ones, which would take long if each had to time
    // out by itself.
    Content many = Second;
    for (const char* name : {"c.eff", "d.eff", "e.eff", "f.eff"}) many.files[name] = "new";
    Device device(First);
    Start start(device, many);
    start.holdDownloads();
    // After two rounds of timeouts the run must end. It doesn't begin the further passes that a
    // missing table gets when the server does answer.
    for (const int64_t ms : {15'000, 15'000}) {  // each download is tried twice
        start.runtime.loop.runFor(ms);
        EXPECT_FALSE(start.sync.isCompleted());
        for (const auto& request : std::vector(start.runtime.http.waiting))
            start.runtime.http.answer(request.url, {{}, 0, "timed out"});
        start.runtime.loop.runFor(0);
    }
    EXPECT_TRUE(start.sync.isCompleted());
    EXPECT_FALSE(start.sync.isSucceed());  // the table item.db is missing
    EXPECT_EQ(assetFiles().getCurrentTaskCount(), 0u);
}

TEST(SynchroRemoteData, LosesOneFileOfASlowServerWithoutGivingUpTheOthers) {
    Device device(First);
    Start start(device, Second);
    const auto pages = start.holdDownloads();
    // Open downloads may take longer than the 15 seconds allowed for the version and the list.
    start.runtime.loop.runFor(40'000);
    // Uses up both tries of a.eff, while the other two downloads are still pending.
    for (int tries = 0; tries < 2; ++tries) {
        start.runtime.http.answer("http://content/a.eff", {{}, 0, "connection reset"});
        start.runtime.loop.runFor(10);
    }
    EXPECT_FALSE(start.sync.isCompleted());
    for (const auto& request : std::vector(start.runtime.http.waiting))
        start.runtime.http.answer(request.url, pages.at(request.url));
    start.runtime.loop.runFor(10);
    // The lost file is an effect, so the run succeeds and the old one stays in use.
    EXPECT_TRUE(start.sync.isSucceed());
    EXPECT_EQ(start.read("db/item.db"), Item2);
    EXPECT_EQ(start.read("a.eff"), "old");
}

TEST(SynchroRemoteData, ClearsTheCacheForANewerApplication) {
    Device device(First);
    {
        Start start(device, Second);
        // Without the server's version the run fails, and the client must still read the installed
        // files correctly.
        start.fail(Configuration::URI_RESOURCE_PRIMARY_VERSION());
        EXPECT_FALSE(start.run());
        start.expect(First);
    }
    // The updated application already contains what the server offers.
    device.install(Second);
    {
        Start start(device, Second);
        EXPECT_TRUE(start.run());
        start.expect(Second);
    }
    // Stands for a downloaded tank package, which lies below assets/ and so goes when the cache is
    // cleared for the new application.
    device.storage["assets/texture/tank/tiger/a.atf"] = {};
    device.storage["pkgtanklist.inf"] = device.storage["pkglist.inf"] = {};
    device.install(Third);
    Start start(device, Third);
    EXPECT_TRUE(start.run());
    // The installed files equal those of the server, so clearing the cache must not cause
    // downloads.
    EXPECT_EQ(start.downloads(), 0u);
    EXPECT_FALSE(start.has("assets/texture/tank/tiger/a.atf"));
    EXPECT_FALSE(start.has("pkgtanklist.inf"));  // deleted, since the files that it lists are gone
    // Map packages are stored below packages/, which isn't cleared, so their list stays valid.
    EXPECT_TRUE(start.has("pkglist.inf"));
    start.expect(Third);
}

TEST(SynchroRemoteData, ChangesNothingWhenTheServerMakesNoSense) {
    Content outside = First;
    // Both names lead out of assets/. Everything else equals First, so once they are skipped,
    // nothing is left to load.
    outside.files.insert({{"../a.eff", "1"}, {"db/../../a.eff", "2"}});
    // A version file without a usable version or count means no update: one request, and success.
    // Text that isn't JSON is asked for three times. A bad list repeats version and list in three
    // passes, which makes 6 requests. The last case needs one of each.
    const struct {
        std::string version, list;
        bool succeeds;
        size_t asked;
    } cases[]{
        {R"({"ver": 2})", "", true, 1},
        {R"({"ver": "new", "count": 4})", "", true, 1},
        {R"({"ver": 0, "count": 4})", "", true, 1},
        {"no JSON", "", false, 3},
        {R"({"ver": "2", "count": "4"})", "no JSON", false, 6},
        {R"({"ver": 2, "count": 4})", R"({"root": "r", "resource": [["digest"]]})", false, 6},
        {R"({"ver": 2, "count": 4})", outside.listFile(), true, 2},
    };
    for (const auto& c : cases) {
        Device device(First);
        Start start(device, Second);
        start.page(Configuration::URI_RESOURCE_PRIMARY_VERSION(), c.version);
        start.page(Configuration::URI_RESOURCE_FULL_LIST(), c.list);
        EXPECT_EQ(start.run(), c.succeeds) << c.version << c.list;
        EXPECT_EQ(start.runtime.http.asked.size(), c.asked) << c.version << c.list;
        start.expect(First);
    }
}

TEST(SynchroRemoteData, KeepsNoStateOfThePreviousRun) {
    Device device(First);
    Start start(device, Second);
    // Leaves the first run with its downloads open. The pages put back serve only new requests.
    start.runtime.http.pages = start.holdDownloads();
    // Takes the tasks away from the unfinished run, so the next start can't wait for them.
    assetFiles().clearAllTask();  // the splash screen does this when it opens
    EXPECT_TRUE(start.run());
    start.expect(Second);
}

TEST(SynchroRemoteData, HasNothingToDoWithoutFiles) {
    TestRuntime runtime;
    // Without a file system there is nothing to compare or store. The run is over inside
    // startSynchronization(), before any turn of the loop, and counts as a success.
    runtime.files.there = false;
    SynchroRemoteData::instance()->startSynchronization();
    EXPECT_TRUE(SynchroRemoteData::instance()->isSucceed());
    EXPECT_TRUE(runtime.http.asked.empty());
}

}  // namespace
