#include "ui/input/PressGuard.h"

#include "content/UIImageNumber2D.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UITouchEvent.h"
#include "ui/widgets/Scroller.h"
#include "ui/widgets/text/UIInputText.h"
#include "ui/widgets/text/UIText.h"

namespace {

// Seconds
constexpr double DoubleClick = 0.3, Found = 0.3, Glanced = 0.6, Noticed = 1, Weighed = 1.5, Pause = 2.5,
                 Glide = 5;
constexpr double Longest = 0.1;  // nobody sees a page while a long frame builds it

// Where a second press means the same.
Box around(glm::dvec2 pos) {
    constexpr double Apart = 40;  // units: those of a thumb lie some millimetres apart
    const glm::dvec2 reach = Apart * uiWindow().screenAdaptRatio();
    return {pos.x - reach.x, pos.y - reach.y, 2 * reach.x, 2 * reach.y};
}

bool isDigit(char letter) { return letter >= '0' && letter <= '9'; }

double numberIn(std::string_view text) {
    double number = 0;
    for (const char letter : text) {
        if (isDigit(letter)) number = number * 10 + (letter - '0');
    }
    return number;
}

struct Reading {
    uint64_t words = 1;  // a hash
    Price price;

    explicit Reading(const UIView& face) { read(face); }

private:
    void read(const UIView& view) {
        if (!view.visible()) return;
        if (const auto* text = dynamic_cast<const UIText*>(&view)) {
            readWords(text->text());
            _bare = 0;
            if (count(*text->container(), text->text())) price.all += _bare;
        }
        if (const auto* field = dynamic_cast<const UIInputText*>(&view))
            price.all += numberIn(field->textField()->text());  // a bid
        for (const auto& child : view.children()) read(*child);
    }
    // A word with a digit does not count: "59m" becomes "58m 59s" by itself.
    void readWords(std::string_view text) {
        for (size_t from = 0; from < text.size();) {
            const size_t to = std::min(text.find_first_of(" \n", from), text.size());
            const std::string_view word = text.substr(from, to - from);
            if (std::ranges::none_of(word, isDigit)) words = words * 31 + std::hash<std::string_view>()(word);
            from = to + 1;
        }
    }
    // A price is a picture of its digits, which is called "=1,250", or stands in the words beside an icon.
    // Without any icon in its text it is none: his balance, or a day's gift. Gives whether there is one.
    bool count(const Node& node, std::string_view beside) {
        const auto* group = dynamic_cast<const NodeGroup*>(&node);
        if (const auto* amount = dynamic_cast<const UIImageNumber2D*>(group)) {
            const double number = numberIn(node.name.starts_with('=') ? node.name : beside);
            (amount->isBare() ? _bare : price.all) += number;
            if (amount->isOfDiamonds()) price.diamonds += number;
            return !amount->isBare();
        }
        bool hasIcon = false;
        if (group) {
            for (const auto& child : group->children()) hasIcon |= count(*child, beside);
        }
        return hasIcon;
    }

    double _bare = 0;  // digits of one text that have no icon of their own
};

bool isInWindow(const UIView& view) { return view.effectiveLayer() >= UIViewManager::POP_LAYER; }
bool isInDialog(const UIView& view) { return view.effectiveLayer() >= UIViewManager::DIALOG_LAYER; }

// Of a list, which may grow at any time.
bool isRow(const UIView& view) {
    const UIView* above = view.parent();
    while (above && !dynamic_cast<const Scrollable*>(above)) above = above->parent();
    return above;
}

}  // namespace

void PressGuard::setOpen(bool open) {
    _open = open;
    _controls.clear();
    _last.reset();
}

// --- What is in sight ---

void PressGuard::update(double dt) {
    dt = std::min(dt, Longest);
    if (_last) _last->ago += dt;
    if (_taps) _taps->ago += dt, _taps->before += dt;
    _sinceAnswer = views().haveWaitingView() ? 0 : _sinceAnswer + dt;
    if (!_open || views().haveWaitingView())
        return;  // all stands still below the sign, and an answer is still his doing
    if (views().shownReward())
        _sinceReward = 0;  // what follows it is still his doing, too
    else
        _sinceReward += dt, _sinceAct += dt, _sinceOwnAct += dt;
    if (_taps) _taps->since += dt;
    ++_frame;
    look(uiWindow(), 0, dt);
    std::erase_if(_controls, [this](const auto& each) { return each.second.frame != _frame; });
}

void PressGuard::look(const UIView& view, uint32_t layer, double dt) {
    if (!view.visible()) return;
    layer = std::max(layer, view.layer());
    if (const UIView* face = view.face(); face && views().isEffectiveLayer(layer)) watch(view, *face, dt);
    for (const auto& child : view.children()) look(*child, layer, dt);
}

void PressGuard::watch(const UIView& view, const UIView& face, double dt) {
    const Reading now(face);
    const Box place = view.absRect();
    const auto [found, isNew] = _controls.try_emplace(view.id(), Control{.place = place});
    Control& control = found->second;
    const bool moved = std::abs(place.x - control.place.x) > place.width / 2 ||
                       std::abs(place.y - control.place.y) > place.height / 2;
    if (moved) control.place = place, glides();
    // A clock that costs something gets cheaper by itself.
    const bool changed = isNew || now.words != control.words || !now.price.isWithin(control.price);
    control.here = changed || moved ? 0 : control.here + dt;
    control.read = control.here > 0 && (control.read || std::min(control.here, calm()) >= Noticed);
    if (changed || (moved && !isAsked())) {
        control.seconds = 0;
        control.needed = isAsked()                       ? 0
                         : now.price || isInDialog(view) ? Noticed
                         : isRow(view)                   ? Found
                                                         : Glanced;
        control.paid = false;
    } else {
        control.seconds += dt;
    }
    control.words = now.words;
    control.price = now.price;
    control.frame = _frame;
}

void PressGuard::acted() {
    if (!views().haveWaitingView()) _sinceAct = _sinceOwnAct = 0;
}

// What moves for ever, as a busy chat does, is not his doing for ever.
void PressGuard::glides() {
    if (isAsked() && _sinceOwnAct < Glide && !views().haveWaitingView()) _sinceAct = 0;
}

// --- What he presses ---

bool PressGuard::counts(const UITouch& touch) const {
    UIView* target = touch.target.get();
    if (!_open || !target) return true;
    const bool again = _last && _last->area.contains(touch.pos());
    const auto found = target->face() ? _controls.find(target->id()) : _controls.end();
    const bool isFree = found != _controls.end() && !found->second.price;
    // Who taps one reward after the other away may tap once too often.
    const double apart = !again ? Found : isFree ? Glanced : Noticed;
    if (_sinceReward < apart && target->effectiveLayer() < UIViewManager::WAITING_LAYER) return false;
    // The second half of a double-click. After a near miss beside it in a list it is only better aimed.
    const bool sameAim = _last && _last->target && _last->target->contains(target);
    if (again && _last->ago < DoubleClick && (_last->screenChanged || !sameAim)) return false;
    if (!target->face()) return true;
    // The page may still show what it did before the answer: a crate as free that costs something by now.
    if (again && sameAim && _sinceAnswer < DoubleClick) return false;
    if (found == _controls.end()) return !again && isAsked();
    const Control& control = found->second;
    const bool isPointedAt = _pointedAt == target;
    const bool isBoughtAgain =
        _bought.target == target && _bought.words == control.words && _bought.price == control.price;
    // Nobody pays diamonds for what he has had no calm second to read, nor for what has come up under his
    // finger since he began to tap there. Behind a reward that holds for all prices but those that he has
    // paid before.
    const bool isUnder = tapsOn(touch) && control.here <= _taps->since;
    const bool isBlind = control.price.diamonds > 0 ? isUnder || !isRead(control, touch)
                                                    : isUnder && _sinceReward < Pause && !isBoughtAgain;
    if (control.price && isBlind && !isPointedAt) return false;
    // A window that comes up there is not pressed away unseen either.
    const bool risesOver = _last && isUnder && isInWindow(*target);
    if (!again && !risesOver) return control.seconds >= control.needed;
    // He means the control that he began on, and pays once.
    if (tapsOn(touch) && _taps->ago < DoubleClick && (!sameAim || _last->price)) return false;
    double needed = Noticed;
    if (!control.price && !isInWindow(*target)) needed = Glanced;
    if (control.price && !_last->price && !isBoughtAgain && !isPointedAt)
        needed = control.price.diamonds > 0 ? Pause : Weighed;
    if (control.seconds >= (control.paid ? Noticed : std::min(_last->ago, needed)))
        return true;  // as it was then
    // He walks on from page to page, or takes one reward after the other, but he buys nothing unseen and
    // closes no window.
    const bool walks =
        control.needed == 0 && _last->screen != target->getMoleculeView() && !isInWindow(*target);
    return !control.price && (walks || _last->words == control.words);
}

bool PressGuard::tapsOn(const UITouch& touch) const {
    if (!_taps || _taps->ago >= Pause) return false;
    const UIView* target = touch.target.get();
    return _taps->area.contains(touch.pos()) || (target && target->face() && _taps->target == target);
}

// Who presses a price once more has not tapped elsewhere meanwhile.
bool PressGuard::isRead(const Control& control, const UITouch& touch) const {
    return control.read || std::min(control.here, tapsOn(touch) ? _taps->before : calm()) >= Noticed;
}

void PressGuard::tapped(const UITouch& touch) {
    const Box place = around(touch.pos());
    _taps = tapsOn(touch) ? Taps{place, touch.target, _taps->since, _taps->before}
                          : Taps{place, touch.target, 0, calm()};
}

void PressGuard::pressed(UITouch& touch) {
    UIView* target = touch.target.get();
    if (!_open || !touch.counts || !target || !target->hasEventListener(UITouchEvent::TOUCH))
        return;  // a near miss
    const auto found = _controls.find(target->id());
    _last = Press{around(touch.pos()), target, target->getMoleculeView()};
    if (found == _controls.end()) return;
    Control& control = found->second;
    touch.price = control.price;
    _sinceReward = Never;  // he goes on
    _last->words = control.words;
    _last->price = control.price;
    if (!control.price) return;
    control.paid = true;
    control.seconds = control.here = 0;
    control.read = false;
    _bought = *_last;
}

bool PressGuard::hasRisen(const UITouch& touch) const {
    const auto found = touch.target && touch.counts ? _controls.find(touch.target->id()) : _controls.end();
    return found != _controls.end() && !found->second.price.isWithin(touch.price);
}

void PressGuard::closed(const UITouch& touch) {
    if (_open) _last = Press{.area = around(touch.pos()), .screenChanged = true};
}

void PressGuard::moved(const UITouch& touch) {
    if (_last && !_last->area.contains(touch.pos())) _last.reset();
    if (_taps && !_taps->area.contains(touch.pos())) _taps.reset();
}

void PressGuard::screenChanged() {
    if (_last) _last->screenChanged = true;
}
