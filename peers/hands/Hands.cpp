/*
 * Turns commands into small closures queued in _steps, which step() runs at most one per call.
 * Methods such as press() and drag() only append steps, so no input is sent until the queue
 * reaches them. Selectors are resolved when a step runs: first among the views below the window,
 * then among the nodes of the stage. aim() leaves the position it found in _at, and the pointer
 * and wheel steps queued behind it work from there.
 */
#include "peers/hands/Hands.h"

#include <sstream>

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"
#include "ui/core/UIWindow.h"
#include "ui/input/InputController.h"
#include "ui/widgets/text/UIText.h"

namespace {

using Phase = PointerEvent::Phase;
using Views = std::vector<UIView*>;

// Searches depth first, and a hidden or fully transparent node rules out everything below it. A
// match with an empty box gives no position, but the search goes on through its children and the
// nodes after it. A content box with x = 10 and width = 40 gives 30 as x before the conversion to
// stage coordinates.
std::optional<glm::dvec2> findNode(const Node& node, const std::string& name) {
    if (!node.visible || node.alpha == 0) return {};
    if (node.name == name) {
        const Box box = node.contentBox();
        if (!box.empty()) return node.toStage({box.x + box.width / 2, box.y + box.height / 2});
    }
    if (const auto* group = dynamic_cast<const NodeGroup*>(&node)) {
        for (const auto& child : group->children()) {
            if (const auto found = findNode(*child, name)) return found;
        }
    }
    return {};
}

// Appends matches in depth-first order, a parent before its children; an index like "row[2]"
// counts in this order. The view passed in is not tested itself, only what lies below it.
void gather(const UIView& above, const std::string& word, const std::string& translated, Views& found) {
    for (const auto& view : above.children()) {
        if (!view->visible() || view->alpha() == 0) continue;
        const auto* text = dynamic_cast<const UIText*>(view.get());
        // A lone "~" matches every visible text, since an empty string is found in any string.
        const bool says =
            text && (word.starts_with('~') ? text->text().find(word.substr(1)) != word.npos
                                           : text->text() == word || text->text() == translated);
        if (says || view->name() == word) found.push_back(view.get());
        gather(*view, word, translated, found);
    }
}

// Returns the text with this key as it is shown, with what the client itself fills in, such as "#{key_W}".
std::string translate(const std::string& key) {
    const std::string text = LTString(key);
    if (text.find("#{") == text.npos) return text;
    std::string shown;
    for (const auto& piece : LT(text, "T20")) {
        if (const auto* run = std::get_if<TextRun>(&piece)) shown += run->text;
    }
    return shown;
}

// The whole selector is tried first, so a displayed text such as "3/5" is found as it stands
// before the slash is taken as a separator. Otherwise "row[2]/buy" is split at its first slash:
// "row[2]" is resolved below the roots, then "buy" below the result. If the left part finds
// nothing, the search for the right part has no roots and comes back empty.
Views findBelow(const Views& roots, const std::string& selector) {
    Views found;
    const std::string translated = translate(selector);
    for (const UIView* root : roots) gather(*root, selector, translated, found);
    if (!found.empty()) return found;
    if (const size_t slash = selector.find('/'); slash != selector.npos)
        return findBelow(findBelow(roots, selector.substr(0, slash)), selector.substr(slash + 1));
    const size_t open = selector.rfind('[');
    if (open == selector.npos || !selector.ends_with(']')) return {};
    found = findBelow(roots, selector.substr(0, open));
    // The index counts from 0, so "row[2]" takes found[2]. Brackets without digits read as 0, the
    // first match, and an index past the end gives no view.
    const size_t place = std::strtoul(selector.c_str() + open + 1, nullptr, 10);
    return place < found.size() ? Views{found[place]} : Views{};
}

Views findViews(const std::string& selector) {
    auto* window = Single<UIWindow>::instance();  // doesn't exist yet while the user agreement is shown
    return window ? findBelow({window}, selector) : Views{};
}

// Returns why a press on the view's centre would not reach it, or an empty string if it would.
std::string obstacleToPress(UIView& view) {
    const glm::dvec2 middle = view.absCenterPos();
    // This touch is never sent; it only lets the guard judge a press that would begin now at this
    // point.
    UITouch press(0, middle, UITouchPhase::BEGAN);
    press.target = uiWindow().hitTest(middle);
    const UIView* hit = press.target.get();
    if (!hit) return "nothing in the window accepts a touch there";
    if (!InputController::instance()->touches().guard().counts(press))
        return "it appeared there too recently to be pressed";
    // A hit inside the view means that the press arrives. The window itself as the hit is
    // excluded, because that means no view below it took the touch.
    if (hit != UIWindow::instance() && view.contains(hit)) return {};
    if (!view.isEffectiveLayer()) return "a dialog or the loading indicator blocks it";
    // Another view may get the press instead: a list or carousel gets it for its rows, and the view around or
    // behind a text gets it for the text, which accepts no touches.
    const bool label = dynamic_cast<const UIText*>(&view);
    if (!label && !view.touchable()) return "it does not accept touches";
    // A view scrolled out of an ancestor still has a centre position, but a press there would land
    // on something else.
    for (const UIView* above = view.parent(); above; above = above->parent()) {
        if (!above->absRect().contains(middle)) return "it lies outside " + above->name();
    }
    if (hit == UIWindow::instance()) return "no view accepts touches there";
    if (hit->contains(&view) || (label && view.parent()->contains(hit))) return {};
    return "it is covered by " + hit->name();
}

// A single character gives its upper-case code, so "w" and "W" both yield 87. Longer names must
// match the table exactly, including case.
uint32_t keyNamed(const std::string& name) {
    static const std::map<std::string, uint32_t> keys{
        {"Space", Key::Space}, {"Enter", Key::Enter}, {"Escape", Key::Escape}, {"Backspace", Key::Backspace},
        {"Left", Key::Left},   {"Right", Key::Right}, {"Up", Key::Up},         {"Down", Key::Down}};
    if (name.size() == 1) return std::toupper(name[0]);
    if (!keys.contains(name)) throw Error("[Hands] unknown key " + name);
    return keys.at(name);
}

// The kind of pointer is chosen when the event is sent, so a queued press follows the mode that
// the stage has by then.
void sendPointer(Phase phase, glm::dvec2 at) {
    const auto kind = rt().stage->touchMode() ? PointerEvent::Kind::Touch : PointerEvent::Kind::Mouse;
    rt().stage->pointer({kind, phase, 0, at.x, at.y});
}

}  // namespace

UIView* Hands::view(const std::string& selector) {
    const Views found = findViews(selector);
    return found.empty() ? nullptr : found.front();
}

bool Hands::sees(const std::string& selector) {
    return view(selector) || findNode(*rt().stage->root, selector);
}

// A step that returns false stays in front and runs again at the next call, with the state its
// closure has kept. One that throws stays there too. The hindrance is cleared first, so that a
// step that sets none doesn't show the text of the step before it.
void Hands::step() {
    if (_steps.empty()) return;
    _hindrance.clear();
    if (_steps.front()()) _steps.pop_front();
}

void Hands::then(std::function<void()> act) {
    _steps.push_back([act = std::move(act)] { return act(), true; });
}

void Hands::wait(int64_t ms) {
    // The end is fixed at the first run, so the time counts from when the queue gets here, not
    // from when the command was queued. With ms = 500 and a first run at 2000, it finishes at the
    // first frame from 2500 on. wait(0) finishes at once but still uses up one step.
    _steps.push_back([ms, end = std::optional<int64_t>()]() mutable {
        if (!end) end = rt().clock.ms() + ms;
        return rt().clock.ms() >= *end;
    });
}

void Hands::see(const std::string& selector) {
    // The text is set before the check and stays when the check succeeds, so hindrance() is
    // meaningful only while busy().
    _steps.push_back([=, this] { return _hindrance = selector + " is not visible", sees(selector); });
}

void Hands::waitUntilGone(const std::string& selector) {
    _steps.push_back([=, this] { return _hindrance = selector + " is still visible", !sees(selector); });
}

void Hands::aim(const std::string& selector, bool uncovered) {
    // Needs at least two runs, since the first has no earlier position to compare with. A shift
    // from (100, 50) to (101, 50.5) sums to 1.5 and counts as still; a shift of 2 does not.
    _steps.push_back([=, this, before = std::optional<glm::dvec2>()]() mutable {
        const Views views = findViews(selector);
        std::optional<glm::dvec2> place =
            views.empty() ? findNode(*rt().stage->root, selector) : std::nullopt;
        _hindrance = selector + " is not visible";
        // The first view without an obstacle gives the position. The position of a node is taken
        // without checking whether something covers it.
        for (UIView* view : views) {
            const std::string obstacle = uncovered ? obstacleToPress(*view) : "";
            if (obstacle.empty() && !place) place = view->absCenterPos();
            if (!obstacle.empty()) _hindrance = selector + " cannot be pressed: " + obstacle;
        }
        // An empty place is stored as well, so a view that vanishes for a frame must be seen twice
        // again.
        const auto last = std::exchange(before, place);
        if (!place) return false;
        _hindrance = selector + " is still moving";
        _at = *place;
        return last && std::abs(last->x - _at.x) + std::abs(last->y - _at.y) < 2;
    });
}

// The offset is added to _at when the step runs, so successive moves build on each other.
void Hands::pointer(Phase phase, glm::dvec2 by) {
    then([=, this] { sendPointer(phase, _at += by); });
}

void Hands::press(const std::string& selector) {
    aim(selector, true);
    pointer(Phase::Down);
    pointer(Phase::Up);
    wait(0);  // until the next frame, which handles the press
}

void Hands::reach(const std::string& selector) {
    // Nothing may cover the view for this many frames before it is pressed, since another window may open a
    // frame after the last one has closed.
    constexpr int QuietFrames = 4;
    _steps.push_back([=, this, quiet = 0]() mutable {
        const auto isFree = [](UIView* view) { return obstacleToPress(*view).empty(); };
        _hindrance = selector + " cannot be reached";
        const Views closers = findViews("close");
        // A free "close" is pressed whether or not the target is free by now, so reach() suits
        // views outside any window with such a button. Down and Up go out in the same frame and
        // leave _at alone.
        if (const auto closer = std::ranges::find_if(closers, isFree); closer != closers.end()) {
            for (const Phase phase : {Phase::Down, Phase::Up}) sendPointer(phase, (*closer)->absCenterPos());
        }
        // A single frame in which every match is blocked starts the count again.
        quiet = std::ranges::any_of(findViews(selector), isFree) ? quiet + 1 : 0;
        return quiet >= QuietFrames;
    });
    press(selector);
}

void Hands::pressAt(glm::dvec2 pixel) {
    // _at is set in a step of its own, because commands queued earlier still need its present
    // value.
    then([=, this] { _at = pixel; });
    pointer(Phase::Down);
    pointer(Phase::Up);
    wait(0);
}

void Hands::drag(const std::string& selector, glm::dvec2 pixels, int64_t holdMs) {
    constexpr int Moves = 8;
    aim(selector, false);
    pointer(Phase::Down);
    // Dragging by (80, 0) makes eight moves of 10 in eight frames, and the release happens 80
    // pixels from the start.
    for (int i = 0; i < Moves; ++i) pointer(Phase::Move, pixels / double(Moves));
    if (holdMs > 0) wait(holdMs);
    pointer(Phase::Up);
    wait(0);
}

void Hands::wheel(const std::string& selector, int notches) {
    aim(selector, false);
    // Each notch is an event in its own frame: -3 sends -1 three times, and 0 only aims and waits.
    for (int i = 0; i < std::abs(notches); ++i)
        then([=, this] { rt().stage->wheel({_at.x, _at.y, notches > 0 ? 1 : -1}); });
    wait(0);
}

void Hands::type(const std::string& text) {
    then([=] { rt().stage->text({text}); });
    wait(0);
}

void Hands::hold(uint32_t key, int64_t ms) {
    then([=] { rt().stage->key({key, true}); });
    wait(ms);
    then([=] { rt().stage->key({key, false}); });
    wait(70);  // so that at least one tick of the battle sees the key
}

// Numbers are read before rest(), which takes everything left, so a selector or text may contain
// spaces. A malformed line throws before anything is queued.
void Hands::execute(const std::string& line) {
    std::istringstream in(line);
    std::string word;
    in >> word;
    const auto rest = [&] {
        std::string text;
        std::getline(in >> std::ws, text);
        return text;
    };
    const auto number = [&] {
        int value = 0;
        if (!(in >> value)) throw Error("[Hands] a number is missing in: " + line);
        return value;
    };
    if (word == "see") return see(rest());
    if (word == "miss") return waitUntilGone(rest());
    if (word == "press") return press(rest());
    if (word == "reach") return reach(rest());
    if (word == "type") return type(rest());
    if (word == "wait") return wait(number());
    if (word == "drag") {
        const int x = number(), y = number();
        return drag(rest(), {x, y});
    }
    if (word == "pressAt") {
        const int x = number(), y = number();
        return pressAt({x, y});
    }
    if (word == "wheel") {
        // Read into a variable first, since the order in which function arguments are evaluated is
        // not fixed.
        const int notches = number();
        return wheel(rest(), notches);
    }
    if (word != "hold") throw Error("[Hands] unknown command: " + line);
    in >> word;
    hold(keyNamed(word), number());
}
