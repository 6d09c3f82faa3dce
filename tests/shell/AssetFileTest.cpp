/*
 * Checks how files are found in the cache and the installed app, how short texts are stored, and
 * how downloads queue, retry and are cancelled. Loads issues the requests and logs each outcome as
 * text; since outcomes are told from the loop, end() has to run it before the log is compared.
 */
#include "shell/AssetFile.h"

#include <gtest/gtest.h>

#include "runtime/base/Codecs.h"
#include "tests/TestRuntime.h"

namespace {

using Names = std::vector<std::string>;

struct Loads : Tracked {
    TestRuntime runtime;
    AssetFile& files = assetFiles();
    Names log;

    void succeeded(uint32_t, const std::string& uri, Bytes bytes) {
        log.push_back(uri + "=" + std::string(view(bytes)));
    }
    void failed(uint32_t, const std::string& uri) { log.push_back(uri + " failed"); }
    uint32_t load(const std::string& uri, uint32_t tries = 0) {
        return files.loadFile(uri, {{this, &Loads::succeeded}}, {{this, &Loads::failed}}, tries);
    }
    // Installed files are packed with lzma, while cache() writes plain bytes; loading has to cope
    // with both.
    void ship(const std::string& name, std::string_view text) { runtime.files.app[name] = lzma(span(text)); }
    void cache(const std::string& name, std::string_view text) {
        runtime.files.write(Root::Cache, name, span(text));
    }
    HttpAnswer page(Bytes body) { return {std::move(body), 200}; }
    // Returns what was told so far and empties the log, so each comparison covers just the steps
    // since the last one.
    Names end() {
        runtime.loop.runFor(0);
        return std::exchange(log, {});
    }
};

TEST(AssetFile, LaysTheCacheOverTheInstalledFiles) {
    Loads loads;
    loads.ship("assets/a.txt", "installed");
    loads.ship("assets/b.txt", "installed");
    loads.cache("assets/b.txt", "newer");
    loads.load("/assets/a.txt");
    loads.load("assets/b.txt");
    loads.load("assets/none.txt");
    // Nothing may be told from within loadFile(), not even a failure.
    EXPECT_TRUE(loads.log.empty());
    EXPECT_EQ(loads.end(), (Names{"assets/a.txt=installed", "assets/b.txt=newer", "assets/none.txt failed"}));
    EXPECT_FALSE(loads.files.isCacheFileExist("assets/a.txt"));

    EXPECT_EQ(view(*loads.files.syncLoadFile("/assets/a.txt")), "installed");
    EXPECT_EQ(view(*loads.files.syncLoadFileFromCacheFolder("assets/a.txt")), "installed");
    // Passes over the newer cached file, whereas the cache folder's load above falls back to the
    // installed one.
    EXPECT_EQ(view(*loads.files.syncLoadFileFromAppFolder("assets/b.txt")), "installed");
    EXPECT_FALSE(loads.files.syncLoadFile("assets/none.txt"));
}

TEST(AssetFile, KeepsTextsButNoEmptyOnes) {
    Loads loads;
    EXPECT_EQ(loads.files.syncLoadString("NAME"), "");
    EXPECT_TRUE(loads.files.syncSaveString("NAME", "Örs"));
    EXPECT_FALSE(loads.files.syncSaveString("NAME", ""));
    EXPECT_FALSE(loads.files.syncSaveString("NAME", std::string(65536, 'x')));
    EXPECT_EQ(loads.files.syncLoadString("/NAME"), "Örs");
    // Two bytes of length come before the UTF-8 text, in which Ö takes two bytes: 0, 4. A text of
    // 65536 bytes is beyond that length, and a refused save leaves the old text in place.
    EXPECT_EQ(loads.runtime.files.storage.at("localdata/NAME"), (Bytes{0, 4, 0xC3, 0x96, 'r', 's'}));
}

TEST(AssetFile, StartsTheOldestWaitingLoadBeforeItTellsOfTheFinishedOne) {
    Loads loads;
    loads.files.MAX_URL_TASK = 1;
    EXPECT_EQ(loads.files.loadFile("", {}), 0u);
    // Runs while the first load is being reported; by then the second must have been asked for,
    // and the third not.
    const auto finished = [&](auto&&...) {
        EXPECT_EQ(loads.runtime.http.asked, (Names{"http://host/1", "HTTPS://host/2"}));
    };
    const uint32_t first = loads.files.loadFile("http://host/1", AssetFile::Succeeded(&loads, finished));
    EXPECT_EQ(loads.load("HTTPS://host/2"), first + 1);
    loads.load("http://host/3");
    EXPECT_EQ(loads.files.getCurrentTaskCount(), 3u);
    loads.runtime.http.answer("http://host/1", loads.page({}));
    loads.end();
    EXPECT_EQ(loads.files.getCurrentTaskCount(), 2u);
}

// The 3 tries include the first request. A body that isn't packed passes as it is, but a cut one
// is a failure, and so is a good body with status 404.
TEST(AssetFile, TriesADownloadAgainThatFailsOrIsDamaged) {
    const Bytes packed = lzma(span("a long text, a long text, a long text, a long text"));
    Bytes cut(packed.begin(), packed.end() - 9);
    const struct {
        HttpAnswer answer;
        Names told;
        size_t requests;
    } cases[]{
        {{packed, 200}, {"http://host/f=a long text, a long text, a long text, a long text"}, 1},
        {{{'p', 'l', 'a', 'i', 'n'}, 200}, {"http://host/f=plain"}, 1},
        {{cut, 200}, {"http://host/f failed"}, 3},
        {{{}, 0, "no route"}, {"http://host/f failed"}, 3},
        {{packed, 404, "HTTP status 404"}, {"http://host/f failed"}, 3},
    };
    for (const auto& c : cases) {
        Loads loads;
        loads.runtime.http.pages["http://host/f"] = c.answer;
        loads.load("http://host/f", 3);
        loads.runtime.loop.runFor(1);
        EXPECT_EQ(loads.end(), c.told);
        EXPECT_EQ(loads.runtime.http.asked.size(), c.requests);
    }
}

TEST(AssetFile, CancelsWhatRunsAndWhatWaits) {
    Loads loads;
    loads.ship("a", "a");
    loads.files.MAX_URL_TASK = 1;
    const uint32_t running = loads.load("http://host/1");
    const uint32_t waiting = loads.load("http://host/2");
    loads.load("http://host/3");
    loads.files.clearTask(waiting);
    loads.files.clearTask(running);
    // Clearing a task that is already gone must not report it twice.
    loads.files.clearTask(running);
    EXPECT_EQ(loads.end(), (Names{"http://host/2 failed", "http://host/1 failed"}));
    EXPECT_EQ(loads.runtime.http.asked.back(), "http://host/3");

    loads.load("http://host/4");
    loads.load("a");
    loads.files.clearAllTask();
    // The running download comes first, then the file, and the waiting download last, although it
    // was requested before the file.
    EXPECT_EQ(loads.end(), (Names{"http://host/3 failed", "a failed", "http://host/4 failed"}));
    loads.load("a");
    // With false the tasks end without a word to their callers.
    loads.files.clearAllTask(false);
    EXPECT_EQ(loads.end(), Names{});
    EXPECT_TRUE(loads.runtime.http.waiting.empty());
}

}  // namespace
