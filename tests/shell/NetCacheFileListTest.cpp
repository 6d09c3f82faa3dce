/*
 * Checks how NetCacheFileList names, finds, expires and removes downloaded files, using a fake
 * clock and fake storage. Cache adds the same 7 bytes for each address, so memTotal can be worked
 * out by hand. Its restart discards the index in memory and reads it back from storage, which
 * shows what was really saved.
 */
#include "shell/NetCacheFileList.h"

#include <gtest/gtest.h>

#include "shell/AssetFile.h"
#include "tests/TestRuntime.h"

namespace {

struct Cache {
    TestRuntime runtime;
    NetCacheFileList index;

    // File names are made from the wall clock, so the first one is 1000.dat.
    Cache() { runtime.clock.setWall(1000); }
    void add(const std::string& url, bool avatar = false) { index.addFile(url, span("picture"), avatar); }
    void restart() {
        index = {};
        // An index that cannot be parsed is replaced by an empty Json, so loading starts from
        // nothing.
        index.loadByJSON(Json::parse(index.loadString(AssetFile::NET_CACHE_FILE)).value_or(Json()));
    }
};

TEST(NetCacheFileList, FindsWhatWasDownloadedForThreeDays) {
    Cache cache;
    cache.add("http://host/a");
    cache.add("http://host/b", true);
    cache.add("http://host/c");  // in the same millisecond as "a", so the file needs another name
    cache.restart();
    EXPECT_EQ(cache.index.getCacheFile("http://host/a"), "1000.dat");
    EXPECT_EQ(cache.index.getCacheFile("http://host/b"), "fbicon1000.dat");
    EXPECT_EQ(cache.index.getCacheFile("http://host/c"), "1001.dat");
    EXPECT_EQ(cache.index.getCacheFile("http://host/d"), "");
    EXPECT_EQ(cache.index.memTotal, 21u);

    cache.runtime.clock.advance(1);
    cache.add("http://host/d");
    // This is three days in milliseconds: 3 * 24 * 3,600,000. The first three files are one
    // millisecond older than that and expire, while d is exactly three days old and is kept.
    cache.runtime.clock.advance(259'200'000);
    cache.restart();
    EXPECT_EQ(cache.index.count, 1u);
    EXPECT_EQ(cache.index.memTotal, 7u);
    EXPECT_FALSE(cache.runtime.files.exists(Root::Cache, "1000.dat"));
    EXPECT_NE(cache.index.getCacheFile("http://host/d"), "");
}

// The addresses of over 1000 characters are what fills the cache, since a hundred pictures come to
// just 700 bytes. Older entries make room, and the newest one must survive.
TEST(NetCacheFileList, RemovesTheOldestFileWhenTheCacheIsFull) {
    Cache cache;
    const std::string path(1000, 'x');
    for (int i = 0; i < 100; ++i) cache.add("http://host/" + std::to_string(i) + path);
    cache.restart();
    EXPECT_GT(cache.index.count, 50u);
    EXPECT_LT(cache.index.count, 66u);
    EXPECT_NE(cache.index.getCacheFile("http://host/99" + path), "");
    // The extra file is the index itself.
    EXPECT_EQ(cache.runtime.files.storage.size(), cache.index.count + 1);
}

TEST(NetCacheFileList, FindsTheNextDownloadOfAFileThatWasCleared) {
    Cache cache;
    cache.add("http://host/a");
    cache.runtime.files.remove(Root::Cache, "1000.dat");
    EXPECT_EQ(cache.index.getCacheFile("http://host/a"), "");
    cache.runtime.clock.advance(1);
    cache.add("http://host/a");
    EXPECT_EQ(cache.index.getCacheFile("http://host/a"), "1001.dat");
    // The entry of the lost file gives up its 7 bytes when the new one takes its place, otherwise
    // the total would be 14.
    EXPECT_EQ(cache.index.memTotal, 7u);
}

// A picture that could not be written must not remain in the index, or it would be found without a
// file.
TEST(NetCacheFileList, ForgetsWhatItCouldNotSave) {
    Cache cache;
    cache.runtime.files.full = true;
    cache.add("http://host/a");
    EXPECT_EQ(cache.index.count, 0u);
    cache.runtime.files.full = false;
    cache.add("http://host/a");
    cache.index.deleteFile("http://host/a");
    EXPECT_FALSE(cache.runtime.files.exists(Root::Cache, "1000.dat"));
    EXPECT_EQ(cache.index.memTotal, 0u);
}

}  // namespace
