#include "ui/input/UITouchProcessor.h"

#include "runtime/base/Find.h"
#include "shell/NotifyCenter.h"
#include "ui/core/UIWindow.h"

namespace {

// Where a second tap means the same.
Box around(glm::dvec2 pos) {
    constexpr double Apart = 40;  // units: those of a thumb lie some millimetres apart
    const glm::dvec2 reach = Apart * UIWindow::instance()->screenAdaptRatio();
    return {pos.x - reach.x, pos.y - reach.y, 2 * reach.x, 2 * reach.y};
}

}  // namespace

void UITouchProcessor::enqueue(int32_t id, UITouchPhase phase, glm::dvec2 pos) {
    if (phase != UITouchPhase::HOVER) _queue.push_back({id, phase, pos});
}

Ref<UITouch> UITouchProcessor::getCurrentTouch(int32_t id) const {
    return findBy(_currentTouches, &UITouch::id, id);
}

void UITouchProcessor::update(double dt) {
    constexpr double Longest = 0.1;  // seconds: nobody sees a page while a long frame builds it
    if (_lastPress) _lastPress->left -= std::min(dt, Longest);
    while (!_queue.empty()) pass();
}

void UITouchProcessor::screenChanged() {
    if (!_lastPress) return;
    _lastPress->target = nullptr;
    _lastPress->missed = false;
}

void UITouchProcessor::rowsMoved(const Box& area) { _lastPress = Press{area, nullptr}; }

bool UITouchProcessor::isSecondHalf(glm::dvec2 pos) const {
    return forgivesDoubleClicks && isAtLastPress(pos) && _lastPress->left > 0 && !_lastPress->missed &&
           UIWindow::instance()->hitTest(pos) != _lastPress->target.get();
}

void UITouchProcessor::aim(UITouch& touch) {
    touch.target = UIWindow::instance()->hitTest(touch.pos());
    touch.taken = static_cast<bool>(touch.target);
}

// One record of each touch: whoever goes down, moves and lifts between two updates is seen doing all three.
void UITouchProcessor::pass() {
    _processedTouchIDs.clear();
    for (const auto& touch : _currentTouches) {
        if (touch->phase == UITouchPhase::BEGAN || touch->phase == UITouchPhase::MOVED)
            touch->phase = UITouchPhase::STATIONARY;
        if (touch->taken && !(touch->target && touch->target->window())) aim(*touch);
    }
    while (!_queue.empty() && !isProcessed(_queue.front().id)) {
        const Record record = _queue.front();
        _queue.pop_front();
        _processedTouchIDs.push_back(record.id);
        process(record);
    }
    // By index: a handler may clear all of it.
    for (size_t i = 0; i < _processedTouchIDs.size(); ++i) {
        const auto touch = getCurrentTouch(_processedTouchIDs[i]);
        if (!touch || !touch->target) continue;
        if (auto* center = NotifyCenter::instance()) center->notifyTouchEvent(*touch);
        tell(*touch, _currentTouches);
    }
    std::erase_if(_currentTouches,
                  [](const Ref<UITouch>& touch) { return touch->phase == UITouchPhase::ENDED; });
}

bool UITouchProcessor::isProcessed(int32_t id) const {
    return std::ranges::find(_processedTouchIDs, id) != _processedTouchIDs.end();
}

void UITouchProcessor::process(Record record) {
    if (record.phase == UITouchPhase::MOVED && !isAtLastPress(record.pos)) {
        forgetLastPress();
        if (_heldBack && _heldBack->id == record.id)
            _queue.push_front(std::exchange(record, *std::exchange(_heldBack, std::nullopt)));
    }
    auto touch = getCurrentTouch(record.id);
    if (!touch) touch = _currentTouches.emplace_back(make<UITouch>(record.id, record.pos, record.phase));
    touch->setPos(record.pos);
    touch->phase = record.phase;
    if (record.phase != UITouchPhase::BEGAN) return;
    _heldBack.reset();
    if (isSecondHalf(record.pos)) {
        _heldBack = record;
        _lastPress->area = around(record.pos);  // if it leaves that, it is a swipe
        touch->target = nullptr;
        touch->taken = false;
        return;
    }
    aim(*touch);
    if (!forgivesDoubleClicks) return;
    _lastPress = Press{around(record.pos), touch->target};
    _lastPress->missed = !touch->target || !touch->target->hasEventListener(UITouchEvent::TOUCH);
}

void UITouchProcessor::tell(const UITouch& touch, const Touches& touches) {
    if (!touch.target) return;
    UITouchEvent event(UITouchEvent::TOUCH, touches);
    touch.target->dispatchEvent(event);
}

void UITouchProcessor::clearQueue() {
    _queue.clear();
    _heldBack.reset();
    _processedTouchIDs.clear();
    const Touches ended = std::exchange(_currentTouches, {});  // a handler may clear again
    for (const auto& touch : ended) touch->phase = UITouchPhase::DEACTIVED;
    for (const auto& touch : ended) tell(*touch, ended);
}
