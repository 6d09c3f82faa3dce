/*
 * Keeps a list of animated objects and passes the time on to each of them. Objects leave the list
 * through remove() or by sending REMOVE_FROM_JUGGLER, which add() listens for. Either way their
 * slot is only set to null, because the removal can happen in the middle of advanceTime(); the
 * empty slots are erased at its end.
 */
#include "ui/animation/Juggler.h"

void Juggler::add(const Ref<IAnimatable>& object) {
    if (!object || contains(object)) return;
    mObjects.push_back(object);
    if (auto* dispatcher = dynamic_cast<UIEventDispatcher*>(object.get()))
        dispatcher->addEventListener(UIEvent::REMOVE_FROM_JUGGLER, this, &Juggler::onRemove);
}

bool Juggler::contains(const Ref<IAnimatable>& object) const {
    return std::ranges::find(mObjects, object) != mObjects.end();
}

// The local reference keeps the object alive until its listener is removed. An empty slot is left
// as it is.
void Juggler::drop(Ref<IAnimatable>& slot) {
    const auto object = std::exchange(slot, nullptr);
    if (auto* dispatcher = dynamic_cast<UIEventDispatcher*>(object.get()))
        dispatcher->removeEventListener(UIEvent::REMOVE_FROM_JUGGLER, this, &Juggler::onRemove);
}

void Juggler::remove(const Ref<IAnimatable>& object) {
    const auto slot = std::ranges::find(mObjects, object);
    // A null object must not be searched for with success: it would match a slot that was emptied
    // earlier.
    if (object && slot != mObjects.end()) drop(*slot);
}

void Juggler::removeTweens(const TweenTarget* target) {
    for (auto& slot : mObjects) {
        const auto* tween = dynamic_cast<Tween*>(slot.get());
        if (tween && target && tween->target() == target) drop(slot);
    }
}

void Juggler::purge() {
    for (auto& slot : mObjects) drop(slot);
}

Ref<DelayedCall> Juggler::delayCall(Callback<> call, double seconds) {
    if (!call) return nullptr;
    const auto delayed = make<DelayedCall>(std::move(call), seconds);
    add(delayed);
    return delayed;
}

void Juggler::onRemove(UIEvent& event) {
    const auto* sender = dynamic_cast<IAnimatable*>(event.target.get());
    const auto slot = std::ranges::find(mObjects, sender, &Ref<IAnimatable>::get);
    if (slot == mObjects.end()) return;
    // This second reference is needed because drop() empties the slot, and the tween is still read
    // below.
    const auto object = *slot;
    drop(*slot);
    const auto* tween = dynamic_cast<Tween*>(object.get());
    // The following tween starts only after a complete one, not after a tween that left early
    // because its target is gone.
    if (tween && tween->isComplete()) add(tween->nextTween);
}

void Juggler::advanceTime(double seconds) {
    // The count is fixed before the loop. With 3 objects, one that is added by a callback gets
    // index 3 and waits for the next call. The loop uses indexes since push_back() may move the
    // elements.
    const size_t count = mObjects.size();
    for (size_t i = 0; i < count; ++i) {
        if (const auto object = mObjects[i]) object->advanceTime(seconds);
    }
    std::erase(mObjects, nullptr);
}
