/*
 * Visits stops of the tour, prints the flaws found at each and saves a picture of each game that
 * could be built. drawTour() picks the stops and builds a new Game for each of them. For the whole
 * tour it also passes the pictures to ContactSheets, which saves a page as soon as it is full and
 * the last, partly filled one in its destructor.
 */
#include "TourShots.h"

#include <cairo.h>

#include "runtime/base/Error.h"
#include "tests/fixture/Sight.h"
#include "tests/fixture/Tour.h"

namespace {

// Pages with twelve pictures each, and their names.
class ContactSheets {
public:
    ContactSheets(int width, int height) : _height(Width * height / width) {}
    ~ContactSheets() { finish(); }

    void add(const Image& picture, const std::string& name) {
        if (_sheet.empty()) _sheet = Image(Columns * Width, Rows * (_height + Caption));
        // Places run row by row and start again on each page. For pictures of 1280 x 720,
        // `_height` is 360, so place 7 is column 1 of row 2, at x = 640 and y = 2 * 380 = 760.
        const int place = _count++ % (Columns * Rows);
        const double x = place % Columns * Width, y = place / Columns * (_height + Caption);
        _sheet.draw(picture.scaled(Width - 4, _height, true), {1, 0, 0, 0, 1, 0, x + 2, y + Caption, 1});
        _sheet.paint([&](cairo_t* canvas) {
            cairo_set_source_rgb(canvas, 1, 1, 1);
            cairo_rectangle(canvas, x, y, Width, Caption);
            cairo_fill(canvas);
            cairo_set_source_rgb(canvas, 0, 0, 0);
            cairo_set_font_size(canvas, 15);
            cairo_move_to(canvas, x + 4, y + Caption - 5);
            cairo_show_text(canvas, name.c_str());
        });
        if (place + 1 == Columns * Rows) finish();
    }

private:
    static constexpr int Columns = 3, Rows = 4, Width = 640, Caption = 20;
    void finish() {
        // The exchange leaves an empty sheet behind, so the next add() starts a new page and the
        // destructor doesn't save this one again.
        if (!_sheet.empty()) sight::save(std::exchange(_sheet, {}), "tour-" + std::to_string(++_pages));
    }
    const int _height;
    Image _sheet;
    int _count = 0, _pages = 0;
};

// Returns whether the word is a language code such as "de" or "zh-cn", not the name of a group.
bool isLanguage(const std::string& word) { return word.size() == 2 || (word.size() > 2 && word[2] == '-'); }

}  // namespace

std::optional<bool> drawTour(const std::string& name, std::vector<std::string> rooms, int width, int height) {
    const bool tour = name == "tour";
    for (std::string& room : rooms) std::ranges::replace(room, '_', '-');
    const auto named = std::ranges::find_if(rooms, isLanguage);
    const std::string language = named == rooms.end() ? "en" : *named;
    if (named != rooms.end()) rooms.erase(named);
    // Stays empty if no stop matches. Otherwise one flaw at any stop makes the result false,
    // whatever follows.
    std::optional<bool> good;
    ContactSheets sheets(width, height);
    for (const Stop* stop : Stop::all()) {
        const bool wanted =
            rooms.empty() || std::ranges::count(rooms, stop->group) || std::ranges::count(rooms, stop->name);
        if (tour ? !wanted : stop->name != name) continue;
        GameSetup setup = stop->setupIn(language);
        setup.drawn = true;
        if (setup.device == DeviceKind::Desktop) {
            setup.width = width, setup.height = height;
            // On a desktop, the game's aspect ratio is always 16:10. Any other ratio is that of a phone or a
            // tablet.
            if (width * 10 != height * 16) setup.device = DeviceKind::Android;
            // Must come after the test for 16:10, which has already turned a window of 2436 x 1125
            // into an Android device.
            if (width * 1125 == height * 2436) setup.device = DeviceKind::IOS;  // a phone with a notch
        }
        std::vector<std::string> flaws;
        std::optional<Game> game;
        try {
            // The game lives outside the try block: if the visit throws, its picture can still be
            // drawn. If the constructor throws, `game` stays empty and only the flaw is reported.
            stop->visit(game.emplace(setup));
            flaws = game->flaws();
        } catch (...) {
            flaws = {describe(std::current_exception())};
        }
        for (const std::string& flaw : flaws) std::printf("%s: %s\n", stop->name.c_str(), flaw.c_str());
        good = good.value_or(true) && flaws.empty();
        if (!game) continue;
        game->expectsErrors = true;  // draws the picture even if something has gone wrong
        const Image picture = game->image();
        sight::save(picture, stop->name);
        if (tour) sheets.add(picture, stop->name);
    }
    return good;
}
