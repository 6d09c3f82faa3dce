/*
 * Checks the rules for file names, the files on disk, and the strings and settings kept in files.
 * The disk tests work in a folder named after the process and cut writes short with the system's
 * limit on file size. The tests of the stored formats use MemoryFiles and change its bytes
 * directly. In both groups, content that was valid before a failed write must still be readable
 * afterwards.
 */
#include "runtime/system/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "tests/TestRuntime.h"

namespace fs = std::filesystem;

namespace {

struct DiskFilesTest : testing::Test {
    // Must stay above `files`, whose initializer uses it. The process id keeps test programs that
    // run side by side apart.
    const fs::path folder = fs::path(testing::TempDir()) / ("brakmoor-files-" + std::to_string(getpid()));
    DiskFiles files{folder / "app", folder / "storage", folder / "storage"};
    ~DiskFilesTest() override { fs::remove_all(folder); }
    std::string text(const std::string& name) {
        const auto bytes = files.read(Root::Storage, name);
        return bytes ? std::string(view(*bytes)) : "none";
    }
};

TEST(Files, RefuseNamesThatWouldLeaveTheRoot) {
    using namespace std::string_literals;
    // The s suffix keeps the zero byte in the last name. As a plain literal it would end there and
    // become the valid name "a".
    for (const std::string& name :
         {""s, "/"s, "//etc/passwd"s, ".."s, "a/../../b"s, "./a"s, "a\\b"s, "a\0b"s}) {
        EXPECT_EQ(safeName(name), std::nullopt) << name;
    }
    // One leading slash is dropped, and two dots inside a longer name are harmless. Below, a
    // doubled slash is joined and a trailing one removed.
    EXPECT_EQ(safeName("/assets/db/tank..model.db"), "assets/db/tank..model.db");
    EXPECT_EQ(safeName("assets//maps/"), "assets/maps");
}

TEST_F(DiskFilesTest, KeepTheOldContentWhenAWriteIsInterrupted) {
    ASSERT_TRUE(files.write(Root::Storage, "/localdata/A", span("old")));
    // Simulates a disk that is full after 4 KiB.
    signal(SIGXFSZ, SIG_IGN);
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    // Lowers the soft limit alone, since an ordinary process may not raise its hard limit again.
    const rlimit small{4096, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    const bool written = files.write(Root::Storage, "localdata/A", Bytes(10000));
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_FALSE(written);
    EXPECT_EQ(text("localdata/A"), "old");
    // The two entries are the folder localdata and the file A in it.
    EXPECT_EQ(std::distance(fs::recursive_directory_iterator(folder / "storage"), {}), 2)
        << "an interrupted write must leave no file behind";
}

TEST_F(DiskFilesTest, ClearAwayWhatAKilledWriterHasLeft) {
    ASSERT_TRUE(files.write(Root::Storage, "a/b", span("old")));
    const auto killedWriter = [&] {
        // _exit() leaves in the middle of the write without running destructors, so write() cannot
        // clean up after itself.
        signal(SIGXFSZ, [](int) { _exit(3); });
        const rlimit small{4096, 4096};
        setrlimit(RLIMIT_FSIZE, &small);
        files.write(Root::Storage, "a/b", Bytes(10000));
    };
    // The writer runs in a child process, so its signal handler and limits do not affect the other
    // tests.
    EXPECT_EXIT(killedWriter(), testing::ExitedWithCode(3), "");
    // Opening the same storage again is what removes the remains, which leaves the folder a and
    // the file b.
    DiskFiles(folder / "app", folder / "storage", folder / "storage");
    EXPECT_EQ(std::distance(fs::recursive_directory_iterator(folder / "storage"), {}), 2);
    EXPECT_EQ(text("a/b"), "old");
}

TEST_F(DiskFilesTest, RemoveWhatIsNamedAndNothingElse) {
    files.write(Root::Storage, "maps/1/a", span("a"));
    files.write(Root::Storage, "maps/b", span("b"));
    // This name means the root itself, which must not be removed. The next lines show that the
    // app's root takes no writes, that exists() is false for a folder, and that removing a missing
    // file counts as success.
    EXPECT_FALSE(files.removeTree(Root::Storage, "/"));
    EXPECT_FALSE(files.write(Root::App, "a", span("a")));
    EXPECT_FALSE(files.exists(Root::Storage, "maps/1"));
    EXPECT_TRUE(files.remove(Root::Storage, "never there"));
    EXPECT_TRUE(files.removeTree(Root::Storage, "maps/1"));
    EXPECT_EQ(text("maps/1/a"), "none");
    EXPECT_EQ(text("maps/b"), "b");
}

TEST(Files, KeepTextsAndSharedFields) {
    MemoryFiles files;
    EXPECT_TRUE(writeString(files, Root::Storage, "localdata/A", "abc"));
    // Two bytes of length, the higher one first, precede the text. The longest text is therefore
    // 65535 bytes, and one byte more is refused without touching the stored value.
    EXPECT_EQ(files.storage["localdata/A"], (Bytes{0, 3, 'a', 'b', 'c'}));
    EXPECT_TRUE(writeString(files, Root::Storage, "localdata/B", std::string(65535, 'x')));
    EXPECT_FALSE(writeString(files, Root::Storage, "localdata/A", std::string(65536, 'x')));
    EXPECT_EQ(readString(files, Root::Storage, "localdata/A"), "abc");
    EXPECT_EQ(readString(files, Root::Storage, "localdata/B")->size(), 65535u);
    // The length still says 3 but two bytes follow, so the text must be rejected instead of being
    // returned short.
    files.storage["localdata/A"].pop_back();
    EXPECT_EQ(readString(files, Root::Storage, "localdata/A"), std::nullopt);

    DeviceSettings store(files);
    EXPECT_EQ(store.get("NET_FEATURE", "mac_address"), std::nullopt);
    store.set("NET_FEATURE", "mac_address", "0F0F12345678");
    store.set("NET_FEATURE", "other", "x");
    EXPECT_EQ(store.get("NET_FEATURE", "mac_address"), "0F0F12345678");
}

TEST(DeviceSettings, OutlivesADamagedFileAndWritesOverNone) {
    constexpr const char *File = "shared/NET_FEATURE.json", *Copy = "shared/NET_FEATURE.copy.json";
    // Each entry damages a file in place, by flipping one bit or by cutting the content.
    const std::pair<const char*, void (*)(Bytes&)> damages[]{
        {"a bit of the value", [](Bytes& file) { file[view(file).find("12345678")] ^= 1; }},
        {"a bit of the name", [](Bytes& file) { file[view(file).find("mac_address")] ^= 1; }},
        {"a bit of the form", [](Bytes& file) { file[0] ^= 1; }},
        {"its end", [](Bytes& file) { file.resize(file.size() / 2); }},
        {"all of it", [](Bytes& file) { file.clear(); }}};
    for (const auto& [what, damage] : damages) {
        SCOPED_TRACE(what);
        MemoryFiles files;
        DeviceSettings store(files);
        store.set("NET_FEATURE", "mac_address", "0F0F12345678");
        for (const char* name : {File, Copy}) {
            // With one of the two files damaged, get() must return the value from the other and
            // also restore the damaged file to exactly these bytes. The second pass depends on
            // that repair.
            const Bytes sound = files.storage[name];
            damage(files.storage[name]);
            EXPECT_EQ(store.get("NET_FEATURE", "mac_address"), "0F0F12345678");
            EXPECT_EQ(files.storage[name], sound);
        }
        for (const char* name : {File, Copy}) damage(files.storage[name]);
        // Without a sound file there is no value, yet set() must still work. The last check finds
        // these damaged bytes under some name, so they were set aside and not overwritten.
        const Bytes damaged = files.storage[File];
        EXPECT_EQ(store.get("NET_FEATURE", "mac_address"), std::nullopt);
        EXPECT_TRUE(store.set("NET_FEATURE", "mac_address", "0F0F87654321"));
        EXPECT_EQ(store.get("NET_FEATURE", "mac_address"), "0F0F87654321");
        EXPECT_TRUE(
            std::ranges::any_of(files.storage, [&](const auto& file) { return file.second == damaged; }));
    }

    // A file without a checksum, as older clients wrote it, is accepted, and copied when it is read.
    MemoryFiles files;
    files.storage[File] = {'{', '"', 'a', '"', ':', '"', 'b', '"', '}'};
    // Reading makes the copy, so the second object finds the value there after the file has been
    // emptied.
    EXPECT_EQ(DeviceSettings(files).get("NET_FEATURE", "a"), "b");
    files.storage[File].clear();
    EXPECT_EQ(DeviceSettings(files).get("NET_FEATURE", "a"), "b");
}

}  // namespace
