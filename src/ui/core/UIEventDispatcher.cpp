/*
 * Stores a list of listeners for each event type and calls them in the order in which they were
 * added. An event goes to this dispatcher alone or, if it bubbles, also to the chain given by
 * above(). While a list is being called, invoke() shares it, and edit() reacts to that by changing
 * a copy instead.
 */
#include "ui/core/UIEventDispatcher.h"

#include "runtime/base/Error.h"

std::string UIEvent::toString() const {
    return "[" + typeName(typeid(*this)) + " type=\"" + std::string(type) +
           "\" bubbles=" + (bubbles ? "true" : "false") + "]";
}

UIEventDispatcher::Entry* UIEventDispatcher::find(std::string_view type) {
    for (Entry& entry : _listeners) {
        if (entry.type == type) return &entry;
    }
    return nullptr;
}

UIEventDispatcher::Listeners& UIEventDispatcher::edit(Entry& entry) {
    // A count of 1 means that only the entry holds the list. During a call it is at least 2, so
    // the entry gets its own copy, and the running loop keeps the old list.
    if (entry.list.use_count() > 1) entry.list = make<Listeners>(*entry.list);
    return *entry.list;
}

void UIEventDispatcher::addEventListener(std::string_view type, Listener listener) {
    Entry* entry = find(type);
    if (!entry) entry = &_listeners.emplace_back(std::string(type), make<Listeners>());
    if (std::ranges::find(*entry->list, listener) == entry->list->end())
        edit(*entry).push_back(std::move(listener));
}

void UIEventDispatcher::removeEventListener(std::string_view type, const Listener& listener) {
    // The entry stays even when its list becomes empty, which is why hasEventListener() also
    // checks the list.
    if (Entry* entry = find(type)) std::erase(edit(*entry), listener);
}

void UIEventDispatcher::removeEventListeners(std::string_view type) {
    std::erase_if(_listeners, [&](const Entry& entry) { return entry.type == type; });
}

bool UIEventDispatcher::hasEventListener(std::string_view type) const {
    const Entry* entry = find(type);
    return entry && !entry->list->empty();
}

void UIEventDispatcher::dispatchEvent(UIEvent& event) {
    // A bubbling event goes on without a listener here, since a parent may have one.
    if (!event.bubbles && !find(event.type)) return;
    const auto before = event.target;
    event.target = this;
    event.bubbles ? bubble(event) : void(invoke(event));
    // If a listener sends the same event on through another dispatcher, the listeners that follow
    // see the earlier target again.
    if (before) event.target = before;
}

void UIEventDispatcher::dispatchEventWith(std::string_view type, bool bubbles, std::any data) {
    if (!bubbles && !hasEventListener(type)) return;
    UIEvent event(type, bubbles, std::move(data));
    dispatchEvent(event);
}

bool UIEventDispatcher::invoke(UIEvent& event) {
    const Entry* entry = find(event.type);
    if (!entry || entry->list->empty()) return true;
    event.currentTarget = this;
    // From here on only `list` may be used: a listener can add a new type, which may move the
    // entries and leave `entry` invalid.
    const auto list = entry->list;
    for (const Listener& listener : *list) {
        listener(event);
        if (event.stopsImmediatePropagation) return false;
    }
    // Unlike the immediate stop above, this flag lets the remaining listeners here run and only
    // keeps the event from the parents.
    return !event.stopsPropagation;
}

void UIEventDispatcher::bubble(UIEvent& event) {
    // Built before the first call, since a listener may change the tree.
    std::vector<Weak<UIEventDispatcher>> chain;
    for (auto* dispatcher = this; dispatcher; dispatcher = dispatcher->above())
        chain.emplace_back(dispatcher);
    for (const auto& dispatcher : chain) {
        // A dispatcher that was destroyed meanwhile is skipped, and those above it still get the
        // event.
        if (dispatcher && !dispatcher->invoke(event)) return;
    }
}
