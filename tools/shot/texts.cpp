/*
 * Draws contact sheets of texts and images. The first shot switches through twelve languages and
 * composes the same messages on one plate per language. The other two walk folders of PNG files
 * and lay the decoded images out in rows, page by page. A Content object comes first in all three,
 * because texts and files are read through its runtime. Full pages are saved on the way, while the
 * last page of a sheet stays in the shot's root for the caller.
 */
#include <algorithm>

#include "Shot.h"
#include "content/EmbedImageResources.h"
#include "content/LT.h"
#include "runtime/base/Error.h"
#include "runtime/display/Display.h"
#include "runtime/display/Shape.h"
#include "runtime/system/Files.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/SystemRuntime.h"
#include "shell/AssetFile.h"
#include "shell/Player.h"
#include "shell/Single.h"

namespace {

// The shipped files, read by the same services as in the game.
struct Content {
    // The destructor body runs before this member is destroyed, so the singles are dropped while
    // the runtime still exists.
    SystemRuntime system{{.version = "shot", .bundleId = "shot", .folder = "brakmoor-shots"}};
    ~Content() { dropSingles(); }
};

struct Veteran : Player {
    Veteran() { setCurrent(this); }
    std::string nickName() const override { return "Ironfox"; }
    uint32_t roleId() const override { return 1024; }
};

// Switches the language and runs the loop until the callback reports that the texts are there. It
// allows 100 turns of 10 ms, about a second, and then throws.
void speak(const std::string& code) {
    struct Wait : Tracked {
        bool over = false;
        void end() { over = true; }
    } wait;
    LTOption::setCurrentLanguageCode(code);
    LTOption::setLanguage(Callback<>(&wait, &Wait::end));
    for (int i = 0; i < 100 && !wait.over; ++i) rt().loop.runFor(10);
    if (!wait.over) throw Error("no texts for " + code);
}

Ref<Shape> plate(double x, double y, double width, double height, uint32_t rgb = 0x1F272B) {
    auto shape = make<Shape>();
    shape->beginFill(rgb);
    shape->rect(x, y, width, height);
    return shape;
}

// Composes the pieces as one block, adds its lines to the group from y downwards, and returns the
// y for the next block. A plain string among the pieces is taken as the alignment; the last one
// wins, and without one the lines start at the left.
double show(const Ref<NodeGroup>& group, const LTPieces& pieces, double width, double y) {
    std::vector<TextPiece> content;
    std::string align;
    for (const auto& piece : pieces) {
        if (const auto* run = std::get_if<TextRun>(&piece)) content.push_back(*run);
        if (const auto* picture = std::get_if<TextInline>(&piece)) {
            content.push_back(*picture);
            std::get<TextInline>(content.back()).format.baseline = TextFormat::Baseline::IdeographicCenter;
        }
        if (const auto* word = std::get_if<std::string>(&piece)) align = *word;
    }
    TextBlock block;
    block.setContent(std::move(content));
    for (const auto& line : block.compose(width)) {
        // A line is placed by its baseline, so the ascent is added first. A line of height 20 and
        // ascent 16 that starts at y 0 gets its baseline at 19 and leaves y at 24.
        y += line->height() * 0.15 + line->ascent;
        line->y = y;
        line->x = align == "center"  ? (width - line->width()) / 2
                  : align == "right" ? width - line->width()
                                     : 0;
        group->add(line);
        y += line->height() * 0.25;
    }
    return y + 2;
}

}  // namespace

// The same few texts in the twelve languages.
SHOT(texts) {
    const Content content;
    const Veteran player;
    LTOption::init();
    // The layout below counts in units of a picture 720 high. Its four columns and three rows end
    // at 1264 and 704, which leaves a margin of 16 on a 1280 by 720 picture.
    const double unit = shot.height / 720.0;
    shot.root->scaleX = shot.root->scaleY = unit;
    const char* codes[]{"en", "de", "fr", "es", "it", "pt-br", "tr", "ru", "ko", "ja", "zh-cn", "zh-tw"};
    for (int i = 0; i < 12; ++i) {
        speak(codes[i]);
        const double x = 16 + i % 4 * 314, y = 16 + i / 4 * 232;
        shot.root->add(plate(x, y, 306, 224));
        auto group = make<NodeGroup>();
        group->x = x + 12;
        group->y = y + 6;
        double at = show(group, LT(LTString("BATTLE_START_BATTLE"), "T30", "COLOR_GREEN"), 282, 0);
        at = show(group,
                  LT(LTString("SALE_END_TIME"), "T24", {"COLOR_LIGHTKHAKI", "ALIGN_LEFT"},
                     {{"time", {"2d 05:45", "", "COLOR_LIGHTYELLOW"}}}),
                  282, at);
        at = show(group, LT(LTString("GARAGE_HAS_BETTER_TANK"), "T20", {"COLOR_LIGHTKHAKI", "ALIGN_LEFT"}),
                  282, at);
        at = show(group,
                  LT(LTString("ENERGY_CLICK_CONTENT"), "T20", {"COLOR_WHITE", "ALIGN_LEFT"},
                     {{"diamond", {1250, "number.diamond", "NUMBER_MODE_SMALL"}}}),
                  282, at);
        at = show(group,
                  LT("#{playername}, Łukasz, Иван, 김철수, さくら, 王伟", "T18",
                     {"COLOR_WHITE", "FONT_MIX", "ALIGN_LEFT"}),
                  282, at);
        // Joins three results into one list, so that they are composed together instead of as
        // three blocks below each other.
        LTPieces amounts = LT(1284000, "number.fund", "NUMBER_MODE_SMALL");
        for (const LTPieces& more : {LT("   #{fuel_icon} ", "T20"),
                                     LT("+12/20", "number.exp", {"NUMBER_ICON_LAST", "NUMBER_MODE_SMALL"})})
            std::ranges::copy(more, std::back_inserter(amounts));
        show(group, amounts, 282, at);
        shot.root->add(group);
    }
}

namespace {

// Shows many pictures side by side on a few pages. Wide pictures are made smaller.
class Sheet {
public:
    Sheet(Shot& shot, std::string name, const std::vector<uint32_t>& colours)
        : _shot(shot), _name(std::move(name)), _colours(colours) {
        begin();
    }
    void add(const Image& image) {
        auto node = make<ImageNode>(image);
        if (node->width() > 300) node->setWidth(300), node->scaleY = node->scaleX;
        // The row is closed before the page check, which needs the new _y. With a width of 1280,
        // pictures 300 wide start at 8, 316, 624 and 932; a fifth would reach 1540 and moves to
        // the next row.
        if (_x + node->width() > _shot.width) _x = Gap, _y += _row + Gap, _row = 0;
        // A picture taller than the page is still placed if it is in the first row; otherwise a
        // page would be saved without it.
        if (_y + node->height() > _shot.height && _y > Gap) {
            _shot.save(_name + std::to_string(++_pages));
            begin();
        }
        node->x = _x;
        node->y = _y;
        _x += node->width() + Gap;
        _row = std::max(_row, node->height());
        _shot.root->add(node);
    }

private:
    static constexpr double Gap = 8;
    // Empties the root, so a page has to be saved before this. The backgrounds become equal
    // stripes: three colours on a height of 720 give 240 each.
    void begin() {
        _shot.root->clear();
        const double height = double(_shot.height) / double(_colours.size());
        for (size_t i = 0; i < _colours.size(); ++i)
            _shot.root->add(plate(0, height * double(i), _shot.width, height, _colours[i]));
        _x = _y = Gap;
        _row = 0;
    }
    Shot& _shot;
    const std::string _name;
    const std::vector<uint32_t> _colours;
    double _x = 0, _y = 0, _row = 0;
    int _pages = 0;
};

std::vector<std::string> pngsIn(const std::string& folder) {
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / folder)) {
        if (entry.path().extension() == ".png")
            names.push_back(std::filesystem::relative(entry.path(), appFolder()).generic_string());
    }
    // Directory iteration has no fixed order; sorting keeps the pages the same from run to run.
    std::ranges::sort(names);
    return names;
}

}  // namespace

// All images that are available before any file is loaded, on the backgrounds that they will have.
SHOT(images) {
    const Content content;
    // Building a sheet clears the root, so the page of large images has to be saved before the
    // second sheet is made. An image exactly 400 wide counts as small.
    const auto show = [&](Sheet sheet, bool large) {
        for (const std::string& name : pngsIn("images")) {
            const Image image = EmbedImageResources::image(std::filesystem::path(name).stem());
            if (image.empty()) throw Error(name + " is damaged");
            if (large == (image.width() > 400)) sheet.add(image);
        }
    };
    show({shot, "images-large", {0xFFFFFF}}, true);
    shot.save("images-large");
    show({shot, "images", {0x14191C, 0xF07D1A, 0xC2B280}}, false);
}

// All pictures that screens load.
SHOT(pictures) {
    const Content content;
    Sheet sheet(shot, "pictures", {0x1F272B});
    for (const std::string& name : pngsIn("assets")) {
        const auto png = assetFiles().syncLoadFileFromAppFolder(name);
        const auto image = png ? Image::decode(*png) : std::nullopt;
        if (!image) throw Error(name + " is damaged");
        sheet.add(*image);
    }
}
