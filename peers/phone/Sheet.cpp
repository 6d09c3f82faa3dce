/*
 * Draws a phone dialog as nodes of the stage and shows such dialogs one at a time. Sheet::ask()
 * hands the sheet to the shared Sheets object, whose add() queues it and opens it if no other is
 * open. A click or the back key leads to close(), which clears the page, opens the next sheet and
 * then passes on the answer.
 */
#include "peers/phone/Sheet.h"

#include <deque>

#include "runtime/display/Display.h"
#include "runtime/display/Stage.h"
#include "runtime/system/Runtime.h"
#include "runtime/text/Text.h"
#include "shell/Single.h"
#include "ui/input/InputController.h"

namespace phone {
namespace {

// Lengths in 1/640 of the stage's height. The origin is the middle of the stage's lower edge.
constexpr double StageHeight = 640, Width = 580, Margin = 32, Leading = 1.3;
constexpr uint32_t Paper = 0xF5F6F8, Ink = 0x1B1E24, Faint = 0x5B616C, Accent = 0x2F6FDE, Quiet = 0xDFE2E8;

Ref<Shape> plate(const Box& place, std::array<double, 4> radii, uint32_t rgb, double alpha = 1) {
    const auto shape = make<Shape>();
    shape->beginFill(rgb, alpha);
    shape->roundRect(place.x, place.y, place.width, place.height, radii);
    return shape;
}

// Wraps the text to 580 - 2 * 32 = 516 units. The first line stands on the given baseline and each
// further one 1.3 * size lower, so 27.3 units for size 21.
std::vector<Ref<TextLine>> lines(const std::string& text, double size, uint32_t rgb, double x,
                                 double baseline) {
    TextBlock block;
    block.setReading(true);
    block.setContent({TextRun{text, {.size = size, .rgb = rgb}}});
    const auto composed = block.compose(Width - 2 * Margin);
    for (const auto& line : composed) {
        line->x = x;
        line->y = std::exchange(baseline, baseline + Leading * size);
    }
    return composed;
}

Ref<Node> button(const char* name, const std::string& text, uint32_t fill, uint32_t ink, double x,
                 Task onClick) {
    // Two buttons and a gap of 16 share the 516 units, so each is 250 wide: one spans -258 to -8,
    // the other 8 to 258.
    const Box place{x, -Margin - 56, (Width - 2 * Margin - 16) / 2, 56};
    const auto face = [&](double alpha) {
        const auto group = make<NodeGroup>();
        group->add(plate(place, {14, 14, 14, 14}, fill, alpha));
        for (const auto& line : lines(text, 23, ink, 0, place.y + 36)) {
            line->x = place.x + (place.width - line->width()) / 2;
            group->add(line);
        }
        return group;
    };
    const auto button = make<SimpleButton>(face(1), face(0.7));
    button->name = name;
    button->onClick = std::move(onClick);
    return button;
}

class Sheets : public OnDemand<Sheets>, public Tracked {
public:
    ~Sheets() override { _page->removeFromParent(); }

    void add(const Sheet& sheet, std::function<void(bool)> answer) {
        _waiting.emplace_back(sheet, std::move(answer));
        // A size of 1 means that nothing was open before. Later sheets wait until close() opens
        // them.
        if (_waiting.size() == 1) open();
    }

private:
    void open() {
        const Sheet& sheet = _waiting.front().first;
        const double left = Margin - Width / 2;
        // Composed at baseline 0 first, because the number of lines decides how high the sheet is.
        // Two lines give top = -190 - 54.6 = -244.6, and the loop below then moves them into
        // place.
        const auto text = lines(sheet.text, 21, Faint, left, 0);
        const double top = -190 - Leading * 21 * double(text.size());  // high enough for the text
        _page->add(plate({-2000, -StageHeight, 4000, StageHeight}, {}, 0x000000, 0.55));
        _page->add(plate({-Width / 2, top, Width, -top}, {22, 22, 0, 0}, Paper));
        _page->add(plate({-24, top + 10, 48, 5}, {2, 2, 2, 2}, Quiet));
        for (const auto& line : lines(sheet.title, 30, Ink, left, top + 62)) _page->add(line);
        for (const auto& line : text) {
            line->y += top + 102;
            _page->add(line);
        }
        _page->add(button("phone_no", sheet.no, Quiet, Ink, left, [this] { close(false); }));
        _page->add(button("phone_yes", sheet.yes, Accent, 0xFFFFFF, 8, [this] { close(true); }));

        Stage& stage = *rt().stage;
        stage.root->add(_page);
        stage.onResize.add(this, &Sheets::layOut);
        stage.onKey.add(this, &Sheets::onKey);
        // Takes the stage away from the game's input. close() must give it back, or the game would
        // stay deaf.
        InputController::instance()->setStage(nullptr);
        layOut();
    }

    void close(bool yes) {
        // The answer is moved out before pop_front() destroys its entry. It is called last, when
        // queue and page are in order again, so that it can itself ask for another sheet.
        const auto answer = std::move(_waiting.front().second);
        _waiting.pop_front();
        _page->removeFromParent();
        _page->clear();
        rt().stage->onKey.remove(this, &Sheets::onKey);
        InputController::instance()->setStage(rt().stage);
        if (!_waiting.empty()) open();
        answer(yes);
    }

    void layOut() {
        // On a stage 720 high the scale is 720 / 640 = 1.125, which makes the sheet 652.5 wide.
        _page->scaleX = _page->scaleY = rt().stage->height() / StageHeight;
        _page->x = rt().stage->width() / 2.0;
        _page->y = rt().stage->height();
    }
    void onKey(KeyEvent& key) {
        // Reacts to the release of the key, not to the press.
        if (!key.down && (key.code == Key::Escape || key.code == Key::Back)) close(false);
    }

    std::deque<std::pair<Sheet, std::function<void(bool)>>> _waiting;  // the first is open
    const Ref<NodeGroup> _page = make<NodeGroup>();
};

}  // namespace

void Sheet::ask(std::function<void(bool)> answer) const { Sheets::instance()->add(*this, std::move(answer)); }

}  // namespace phone
