#include "tests/fixture/Tour.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "game/requests/Request.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIWindow.h"

namespace {

const std::filesystem::path Notes = appFolder().parent_path() / "tour";

struct Size {
    int width, height;
    // A desktop scales the same layout to any window. On a phone, a wider screen has a wider layout.
    DeviceKind device = DeviceKind::Desktop;
};

class TourTest : public testing::Test {
public:
    TourTest(std::vector<const Stop*> stops, Size size, std::string language = "en")
        : _stops(std::move(stops)), _size(size), _language(std::move(language)) {}

private:
    void TestBody() override {
        for (int round = 0; round < (_stops.front()->plain ? 2 : 1); ++round) {
            for (const Stop* stop : _stops) visit(*stop, round);
        }
        noteLayouts();
    }
    // Saves the names of the shown layouts for TourStops.ShowEveryScreen, which runs after the whole tour.
    void noteLayouts() const {
        std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
        std::ranges::replace(name, '/', '-');
        std::filesystem::create_directories(Notes);
        std::ofstream note(Notes / name);
        for (const std::string& layout : _layouts) note << layout << '\n';
    }
    void visit(const Stop& stop, int round) try {
        goHome(stop);
        stop.visit(*_game);
        for (const std::string& flaw : _game->flaws()) ADD_FAILURE() << stop.name << ": " << flaw;
        showAgain(stop);
        std::ranges::copy_if(_game->filesRead, std::inserter(_layouts, _layouts.end()),
                             [](const std::string& file) { return file.starts_with("layouts/"); });
    } catch (const std::exception& error) {
        ADD_FAILURE() << stop.name << (round ? ", the second time: " : ": ") << error.what();
        _game.reset();
    }
    // Showing the same screen again must neither request nor change anything.
    void showAgain(const Stop& stop) {
        UIWindow& window = uiWindow();
        window.refreshTree();
        const std::string tree = window.tree(), words = _game->screen();
        const size_t asked = Request::pendingOps()->waiting().size();
        window.refreshTree();
        EXPECT_EQ(window.tree(), tree) << stop.name;
        EXPECT_EQ(_game->screen(), words) << stop.name;
        EXPECT_EQ(Request::pendingOps()->waiting().size(), asked)
            << stop.name << " sends a request when it is refreshed";
    }
    void goHome(const Stop& stop) {
        if (_game && Stop::goHome(*_game)) return;
        GameSetup setup = stop.setupIn(_language);
        if (setup.device == DeviceKind::Desktop)
            setup.width = _size.width, setup.height = _size.height, setup.device = _size.device;
        _game.emplace(setup);
    }

    const std::vector<const Stop*> _stops;
    const Size _size;
    const std::string _language;
    std::optional<Game> _game;
    std::set<std::string> _layouts;
};

// The tour must open every screen. Otherwise no test would open it, and nobody would look at its picture.
TEST(TourStops, ShowEveryScreen) {
    std::set<std::string> shown;
    ASSERT_TRUE(std::filesystem::exists(Notes)) << "run this test with ctest, which runs the tour before it";
    for (const auto& note : std::filesystem::directory_iterator(Notes)) {
        std::ifstream in(note.path());
        for (std::string layout; std::getline(in, layout);) shown.insert(layout);
    }
    // The kit's gallery is not a screen of the game, and the touch mark disappears before the tour checks a
    // page.
    const std::set<std::string_view> without{"kit_gallery", "touch_animation"};
    for (const ScreenLayout* screen : ScreenLayout::all()) {
        const std::string name = screen->document.file ? screen->document.file : "";
        const std::string layout = "layouts/" + name + ".xml";
        if (without.contains(name) || !std::filesystem::exists(appFolder() / layout)) continue;
        EXPECT_TRUE(shown.contains(layout)) << layout << " needs a stop in tests/tour/";
    }
}

}  // namespace

// Errors found by a sanitizer hardly depend on the size and the language. So builds with sanitizers test each
// page with one size and in English only.
static constexpr bool IsSanitized = __has_feature(address_sanitizer);

// A test's name is like Tour.chat/1024x640 for a group of pages, and like Tour.chat/mail_empty/1024x640 for a
// page that needs its own setup.
void registerTour() {
    std::map<std::string, std::vector<const Stop*>> walks;
    for (const Stop* stop : Stop::all())
        walks[stop->group + (stop->plain ? "" : "/" + stop->name)].push_back(stop);
    for (const auto& [name, stops] : walks) {
        for (const Size size : {Size{1024, 640}, {1280, 720, DeviceKind::Android}, {1024, 768}}) {
            std::string title = name + "/" + std::to_string(size.width) + "x" + std::to_string(size.height);
            std::ranges::replace(title, '-', '_');
            testing::RegisterTest("Tour", title.c_str(), nullptr, nullptr, __FILE__, __LINE__,
                                  [stops = stops, size] { return new TourTest(stops, size); });
            if (IsSanitized || stops.front()->setup().device != DeviceKind::Desktop)
                break;  // the test of a phone uses only one size
        }
        if (IsSanitized) continue;
        // German, Russian and Japanese have the widest words and the tallest letters. In other languages,
        // pages that need their own setup are not tested.
        for (const std::string language : {"de", "ru", "ja", "fr", "es", "it", "pt-br", "tr"}) {
            if (!stops.front()->plain && language != "de" && language != "ru" && language != "ja") break;
            std::string title = name + "/" + language;
            std::ranges::replace(title, '-', '_');
            testing::RegisterTest("Tour", title.c_str(), nullptr, nullptr, __FILE__, __LINE__,
                                  [=, stops = stops] { return new TourTest(stops, {1024, 640}, language); });
        }
    }
}
