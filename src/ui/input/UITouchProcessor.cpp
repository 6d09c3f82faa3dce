#include "ui/input/UITouchProcessor.h"

#include "runtime/base/Find.h"
#include "shell/NotifyCenter.h"
#include "ui/core/UIWindow.h"

void UITouchProcessor::enqueue(int32_t id, UITouchPhase phase, glm::dvec2 pos) {
    if (phase != UITouchPhase::HOVER) _queue.push_back({id, phase, pos});
}

Ref<UITouch> UITouchProcessor::getCurrentTouch(int32_t id) const {
    return findBy(_currentTouches, &UITouch::id, id);
}

void UITouchProcessor::update(double dt) {
    _guard.update(dt);
    while (!_queue.empty()) pass();
}

void UITouchProcessor::aim(UITouch& touch) {
    touch.target = uiWindow().hitTest(touch.pos());
    touch.taken = static_cast<bool>(touch.target);
}

// Processes at most one queued record of each touch. So views see a press, a move and a release one after the
// other, even if all three come between two updates.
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
    // By index, since a handler may clear the list.
    for (size_t i = 0; i < _processedTouchIDs.size(); ++i) {
        const auto touch = getCurrentTouch(_processedTouchIDs[i]);
        if (!touch || !touch->target) continue;
        if (auto* center = NotifyCenter::instance(); center && touch->counts)
            center->notifyTouchEvent(*touch);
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
    if (record.phase == UITouchPhase::BEGAN) aim(*touch), _guard.began(*touch);
    if (record.phase == UITouchPhase::ENDED) _guard.ended(*touch);
    _guard.playerActed();  // called last, since what appeared just before this press was not caused by it
}

void UITouchProcessor::tell(const UITouch& touch, const Touches& touches) {
    if (!touch.target) return;
    UITouchEvent event(UITouchEvent::TOUCH, touches);
    touch.target->dispatchEvent(event);
}

void UITouchProcessor::clearQueue() {
    _queue.clear();
    _processedTouchIDs.clear();
    const Touches ended = std::exchange(_currentTouches, {});  // a handler may call clearQueue() again
    for (const auto& touch : ended) touch->phase = UITouchPhase::DEACTIVED;
    for (const auto& touch : ended) tell(*touch, ended);
}
