/*
 * Exercises the loading of pictures and pages over a fake network. A test asks for a URL, sets or
 * gives the HTTP answer through the runtime, and runs the event loop before it looks at what the
 * answer has changed. Loaders are shared through one library, so what an earlier request left
 * there decides what a later one gets. The last two tests look at the library's count of users and
 * at the handling of URLs by themselves.
 */
#include "engine/resource/ResourceNetLibrary.h"

#include <gtest/gtest.h>

#include "shell/AssetFile.h"
#include "tests/TestRuntime.h"

namespace {

constexpr const char *Url = "https://host/friend.png", *Page = "https://host/mail.xml";

Bytes picture(int width) { return Image(width, 1).png(); }

struct ResourceNetLibraryTest : testing::Test, Tracked {
    TestRuntime runtime;
    std::vector<int> widths;  // the widths of all pictures that have been reported

    ResourceNetLibraryTest() {
        runtime.files.app = {{"assets/ui2d/friend/net_empty.png", picture(1)},
                             {"assets/wait.png", picture(2)}};
    }
    Ref<BitmapDataLoader> load(const std::string& rurl = {}) {
        const Callback<Loader&> callback(this, [this](Loader& loader) {
            widths.push_back(dynamic_cast<BitmapDataLoader&>(loader).bitmapData().width());
        });
        return std::dynamic_pointer_cast<BitmapDataLoader>(ByteArrayLoader::load(Url, rurl, callback, true));
    }
};

TEST_F(ResourceNetLibraryTest, ShowsAnotherPictureUntilTheRealOneHasCome) {
    const auto first = load("assets/wait.png"), second = load();
    runtime.loop.runFor(0);
    EXPECT_EQ(first, second);
    EXPECT_EQ(first->bitmapData().width(), 2);
    EXPECT_EQ(ResourceNetLibrary::instance()->remainXmlNetImage(), 1);
    runtime.http.answer(Url, {picture(9), 200});
    runtime.loop.runFor(0);
    // One answer serves both callbacks, which is why 9 stands here twice.
    EXPECT_EQ(widths, (std::vector{9, 9}));
    EXPECT_EQ(load()->bitmapData().width(), 9);

    dropSingles();  // simulates a restart, after which the picture must come from the cache
    const auto cached = load();
    runtime.loop.runFor(0);
    EXPECT_EQ(cached->bitmapData().width(), 9);
    // Still two entries: the picture from the cache is in place without a report to the callback.
    EXPECT_EQ(widths.size(), 2u);
    EXPECT_EQ(runtime.http.asked.size(), 1u);
}

TEST_F(ResourceNetLibraryTest, KeepsTheOtherPictureWhenTheRealOneFails) {
    runtime.http.pages[Url] = {Bytes{'?'}, 200};
    const auto loader = load();
    runtime.loop.runFor(0);
    EXPECT_EQ(load(), loader);
    EXPECT_EQ(loader->bitmapData().width(), 1);
    EXPECT_TRUE(widths.empty());
}

TEST_F(ResourceNetLibraryTest, DownloadsAPageOnceForAllAndTriesOneAgainThatFailed) {
    std::vector<std::string> pages;
    const auto ask = [&] {
        ByteArrayLoader::loadXML(Page,
                                 {this, [&](Loader& loader) {
                                      const auto& bytes = dynamic_cast<ByteArrayLoader&>(loader).byteArray();
                                      pages.push_back(ByteArrayLoader::getXML(bytes).first_child().name());
                                  }});
    };
    runtime.http.pages[Page] = {{}, 503, "busy"};
    ask();
    runtime.loop.runFor(1000);
    // Without a prepared answer the next requests stay open until answer() is called, so that two
    // of them wait for the same page.
    runtime.http.pages.clear();
    ask();
    ask();
    runtime.http.answer(Page, {Bytes{'<', 'm', '/', '>'}, 200});
    runtime.loop.runFor(0);
    // The page has already come, so this callback must run within the call: the loop does not run
    // again before the check. The failed first request adds no entry, which leaves three.
    ask();
    EXPECT_EQ(pages, (std::vector<std::string>{"m", "m", "m"}));
}

TEST_F(ResourceNetLibraryTest, CountsWhoUsesALoader) {
    auto& library = *ResourceNetLibrary::instance();
    library.addItem("assets/wait.png", make<BitmapDataLoader>());
    library.getItem("assets/wait.png");
    // Each round takes one use and gives back two, so the balance falls by one. The loader must
    // still be found in the third round and be gone after it.
    for (int i = 0; i < 3; ++i) {
        EXPECT_NE(library.getItem("assets/wait.png"), nullptr);
        library.removeItem("assets/wait.png");
        library.removeItem("assets/wait.png");
    }
    EXPECT_EQ(library.getItem("assets/wait.png"), nullptr);
    runtime.loop.runFor(0);
}

TEST(ByteArrayLoader, DetectsHeadImagesAndUsesHttps) {
    TestRuntime runtime;
    const std::pair<const char*, bool> cases[] = {{"fbicon170.dat", true},
                                                  {"170.dat", false},
                                                  {"https://graph.brakmoor.example/7/picture", true},
                                                  {"https://graph.brakmoor.example/7/posts", false},
                                                  {"assets/ui/country/XB.png", false}};
    for (const auto& [url, isHeadImage] : cases)
        EXPECT_EQ(ByteArrayLoader::isHeadImageUrl(url), isHeadImage) << url;

    // The scheme is changed at the start of a URL only, so the second "http" in the query stays.
    // One content host keeps plain http. The third URL merely begins with that host's name and
    // repeats it in the path, so it must be changed like the first.
    ByteArrayLoader::load("http://elsewhere/a.txt?from=http://b");
    ByteArrayLoader::load("http://content.brakmoor.example/a.txt");
    ByteArrayLoader::load("http://content.brakmoor.example.evil/content.brakmoor.example/");
    runtime.loop.runFor(0);
    EXPECT_EQ(runtime.http.asked,
              (std::vector<std::string>{"https://elsewhere/a.txt?from=http://b",
                                        "http://content.brakmoor.example/a.txt",
                                        "https://content.brakmoor.example.evil/content.brakmoor.example/"}));
}

}  // namespace
