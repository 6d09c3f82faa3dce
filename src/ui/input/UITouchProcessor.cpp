#include "ui/input/UITouchProcessor.h"

#include <glm/geometric.hpp>

#include "runtime/system/Runtime.h"
#include "shell/NotifyCenter.h"
#include "ui/core/UIWindow.h"

void UITouchProcessor::enqueue(int32_t id, UITouchPhase phase, glm::dvec2 pos) {
    if (phase != UITouchPhase::HOVER) _queue.push_back({id, phase, pos});
}

Ref<UITouch> UITouchProcessor::getCurrentTouch(int32_t id) const {
    const auto found = std::ranges::find(_currentTouches, id, &UITouch::id);
    return found == _currentTouches.end() ? nullptr : *found;
}

void UITouchProcessor::update() {
    watchLastPress();
    while (!_queue.empty()) pass();
}

void UITouchProcessor::watchLastPress() {
    constexpr int64_t Watched = 2000;
    const int64_t now = rt().clock.ms();
    if (_lastPress && now - _lastPress->at > Watched) forgetLastPress();
    if (!_lastPress) return;
    UIView* view = UIWindow::instance()->hitTest(_lastPress->pos);
    if (view == _lastPress->now.get()) return;
    _lastPress->now = view;
    _lastPress->changedAt = now;
}

bool UITouchProcessor::isAtLastPress(glm::dvec2 pos) const {
    constexpr double SamePlace = 24;  // units
    return _lastPress &&
           glm::length((pos - _lastPress->pos) / UIWindow::instance()->screenAdaptRatio()) < SamePlace;
}

bool UITouchProcessor::isTooSoon(glm::dvec2 pos) {
    constexpr int64_t Moment = 300, DoubleClick = 250;
    watchLastPress();
    if (!forgivesDoubleClicks || !isAtLastPress(pos)) return false;
    const UIView *target = _lastPress->target.get(), *now = _lastPress->now.get();
    if (now == target) return false;
    // Cards that roll on under the finger are still the same cards: one may walk along them by quick presses.
    const bool rollsOn = now && target && target->visible() && now->parent() == target->parent();
    const int64_t time = rt().clock.ms();
    return rollsOn ? time - _lastPress->at < DoubleClick : time - _lastPress->changedAt < Moment;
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
        process(_queue.front());
        _processedTouchIDs.push_back(_queue.front().id);
        _queue.pop_front();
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

void UITouchProcessor::process(const Record& record) {
    auto touch = getCurrentTouch(record.id);
    if (!touch) touch = _currentTouches.emplace_back(make<UITouch>(record.id, record.pos, record.phase));
    touch->setPos(record.pos);
    touch->phase = record.phase;
    if (record.phase == UITouchPhase::MOVED && !isAtLastPress(record.pos)) forgetLastPress();  // it drags
    if (record.phase != UITouchPhase::BEGAN) return;
    if (isTooSoon(record.pos)) {
        touch->target = nullptr;
        touch->taken = false;
        return;
    }
    aim(*touch);
    const int64_t now = rt().clock.ms();
    if (forgivesDoubleClicks && touch->target && touch->target->hasEventListener(UITouchEvent::TOUCH))
        _lastPress = Press{record.pos, touch->target, touch->target, now, now};
}

void UITouchProcessor::tell(const UITouch& touch, const Touches& touches) {
    if (!touch.target) return;
    UITouchEvent event(UITouchEvent::TOUCH, touches);
    touch.target->dispatchEvent(event);
}

void UITouchProcessor::clearQueue() {
    _queue.clear();
    _processedTouchIDs.clear();
    const Touches ended = std::exchange(_currentTouches, {});  // a handler may clear again
    for (const auto& touch : ended) touch->phase = UITouchPhase::DEACTIVED;
    for (const auto& touch : ended) tell(*touch, ended);
}
