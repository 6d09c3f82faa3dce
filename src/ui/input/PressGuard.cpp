#include "ui/input/PressGuard.h"

#include "content/UIImageNumber2D.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/text/UIInputText.h"
#include "ui/widgets/text/UIText.h"

namespace {

// Seconds that the player needs to notice a control, or to consider a price or an answer. Slightly less than
// 0.5 and 1, so that a press after that time counts even if a frame is late.
constexpr double NoticeSeconds = 0.45, ConsiderSeconds = 0.9;
// Controls that the player has opened accept presses this many seconds earlier, since he was expecting them.
constexpr double OpenedCreditSeconds = 0.25;
constexpr double DoubleClickSeconds = 0.25;   // after this time, a second tap is meant for the new page
constexpr double GlanceSeconds = 0.2;         // the new page must have been visible for this long, too
constexpr double CausedWithinSeconds = 0.65;  // what appears this soon after a press counts as caused by it

bool isDigit(char letter) { return letter >= '0' && letter <= '9'; }

double numberIn(std::string_view text) {
    double number = 0;
    for (const char letter : text) {
        if (isDigit(letter)) number = number * 10 + (letter - '0');
    }
    return number;
}

struct Reading {
    uint64_t words = 1;  // a hash of the words that the control shows
    double price = 0;

    explicit Reading(const UIView& face) { read(face); }

private:
    void read(const UIView& view) {
        if (!view.visible()) return;
        if (const auto* text = dynamic_cast<const UIText*>(&view)) {
            readWords(text->text());
            _hasIcon = false;
            const double amount = count(*text->container(), text->text());
            if (_hasIcon) price += amount;  // a number without an icon is not a price
        }
        if (const auto* field = dynamic_cast<const UIInputText*>(&view))
            price += numberIn(field->textField()->text());  // here, the player enters a bid
        for (const auto& child : view.children()) read(*child);
    }
    void add(std::string_view word) { words = words * 31 + std::hash<std::string_view>()(word); }
    // Skips words with a digit, since a clock changes "59m" to "58m 59s" by itself.
    void readWords(std::string_view text) {
        for (size_t from = 0; from < text.size();) {
            const size_t to = std::min(text.find_first_of(" \n", from), text.size());
            const std::string_view word = text.substr(from, to - from);
            if (std::ranges::none_of(word, isDigit)) add(word);
            from = to + 1;
        }
    }
    // An amount is a UIImageNumber2D with a name like "=1,250", or the text beside one that is only an icon.
    double count(const Node& node, std::string_view beside) {
        if (const auto* amount = dynamic_cast<const UIImageNumber2D*>(&node)) {
            add(amount->icon());
            _hasIcon |= !amount->icon().empty();
            return numberIn(node.name.starts_with('=') ? node.name : beside);
        }
        double sum = 0;
        if (const auto* group = dynamic_cast<const NodeGroup*>(&node)) {
            for (const auto& child : group->children()) sum += count(*child, beside);
        }
        return sum;
    }

    bool _hasIcon = false;
};

}  // namespace

void PressGuard::playerActed() {
    // Presses below the waiting indicator are lost, so what appears then was not caused by them.
    _acted = views().haveWaitingView() ? Never : _now;
}

void PressGuard::update(double dt) {
    // In seconds. Limits the time that one frame may add: while a long frame builds a page, the player
    // doesn't see that page yet.
    constexpr double Longest = 0.1;
    if (!_open) return;
    _now += std::min(dt, Longest);
    // The time for which the player waits for the server's answer is not counted. So what the answer opens
    // still counts as caused by his press.
    if (views().haveWaitingView()) actionContinues();
    ++_frame;
    look(uiWindow(), 0);
    std::erase_if(_controls, [this](const auto& each) { return each.second.frame != _frame; });
}

void PressGuard::look(const UIView& view, uint32_t layer) {
    if (!view.visible()) return;
    layer = std::max(layer, view.layer());
    if (const UIView* face = view.face(); face && views().isEffectiveLayer(layer)) watch(view, *face);
    for (const auto& child : view.children()) look(*child, layer);
}

void PressGuard::watch(const UIView& view, const UIView& face) {
    const Reading now(face);
    const Box place = view.absRect();
    ControlState& control = _controls[view.id()];
    const bool moved = std::abs(place.x - control.place.x) > place.width / 2 ||
                       std::abs(place.y - control.place.y) > place.height / 2;
    // A lower price doesn't count as a change, since a price that depends on the remaining time falls by
    // itself.
    if (moved || now.words != control.words || now.price > control.price) control = newState(place);
    control.words = now.words, control.price = now.price, control.frame = _frame;
}

bool PressGuard::isCausedByPlayer() const { return _now - _acted < CausedWithinSeconds; }

PressGuard::ControlState PressGuard::newState(const Box& place) const {
    return {isCausedByPlayer() ? std::max(_tapped, _now - OpenedCreditSeconds) : _now, isCausedByPlayer(),
            place};
}

const PressGuard::ControlState* PressGuard::stateOf(const UITouch& touch) const {
    if (!touch.target || !touch.target->face()) return &_page;
    const auto found = _controls.find(touch.target->id());
    return found != _controls.end() ? &found->second : nullptr;
}

bool PressGuard::counts(const UITouch& touch) const {
    constexpr double Apart = 40;  // in layout units; repeated taps of a thumb are some millimetres apart
    const UIView* target = touch.target.get();
    if (!_open || !target) return true;
    const ControlState* state = stateOf(touch);
    if (!state) return false;
    const bool again = glm::length((touch.pos() - _tap) / uiWindow().screenAdaptRatio()) < Apart;
    const bool costs = state->price > 0;
    const uint32_t layer = target->effectiveLayer();
    const bool answers = target->face() && layer >= UIViewManager::DIALOG_LAYER;
    const double pageAge = _now - _pageOpened;
    const bool isOnNewPage =
        pageAge >= GlanceSeconds && pageAge < NoticeSeconds && layer < UIViewManager::POP_LAYER;
    if (costs && again && (_now - _paid < ConsiderSeconds || _now - _tapped < NoticeSeconds)) return false;
    const double needed = costs || answers ? ConsiderSeconds
                          : isOnNewPage    ? DoubleClickSeconds
                                           : NoticeSeconds;
    return (state->causedByPlayer && !again) || _now - state->since >= needed;
}

void PressGuard::began(UITouch& touch) {
    touch.counts = counts(touch);
    if (const ControlState* state = stateOf(touch); touch.counts && state && state->price > 0) _paid = _now;
    touch.since = _tapped = _now;
    _tap = touch.pos();
}

void PressGuard::ended(UITouch& touch) const {
    const ControlState* state = stateOf(touch);
    if (state && state->price > 0 && state->since >= touch.since) touch.counts = false;
}
