#pragma once
#include <vector>

#include "runtime/base/Callback.h"
#include "ui/core/UIEvent.h"

// Sends events to listeners by type. A listener is a method without parameters, or with a reference to the
// event, which may be of a subclass:
//
//     button->addEventListener(UITouchEvent::TOUCH, this, &MailUI::onTouch);
//
// Listeners added or removed while an event is being sent take effect with the next one.
class UIEventDispatcher : public Tracked {
public:
    using Listener = Callback<UIEvent&>;

    virtual ~UIEventDispatcher() = default;

    // Does nothing if the listener was added before.
    void addEventListener(std::string_view type, Listener listener);
    void removeEventListener(std::string_view type, const Listener& listener);
    template <class T, class Function>
    void addEventListener(std::string_view type, T* object, Function function) {
        addEventListener(type, listener(object, std::move(function)));
    }
    template <class T, class Function>
    void removeEventListener(std::string_view type, T* object, Function function) {
        removeEventListener(type, listener(object, std::move(function)));
    }
    void removeEventListeners(std::string_view type);
    void removeEventListeners() { _listeners.clear(); }
    bool hasEventListener(std::string_view type) const;

    void dispatchEvent(UIEvent& event);
    void dispatchEventWith(std::string_view type, bool bubbles = false, std::any data = {});

protected:
    // Returns the parent, which receives events that bubble.
    virtual UIEventDispatcher* above() const { return nullptr; }

private:
    using Listeners = std::vector<Listener>;
    struct Entry {
        std::string type;
        Ref<Listeners> list;  // while an event is being sent, changes are made in a copy
    };

    template <class T, class Owner, class Event>
    static Listener listener(T* object, void (Owner::*method)(Event&)) {
        return {object, method,
                [object, method](UIEvent& event) { (object->*method)(static_cast<Event&>(event)); }};
    }
    template <class T, class Owner>
    static Listener listener(T* object, void (Owner::*method)()) {
        return {object, method, [object, method](UIEvent&) { (object->*method)(); }};
    }
    template <class T, class Function>
    static Listener listener(T* object, Function function) {
        return {object, std::move(function)};
    }

    Entry* find(std::string_view type);
    const Entry* find(std::string_view type) const {
        return const_cast<UIEventDispatcher*>(this)->find(type);
    }
    Listeners& edit(Entry& entry);
    bool invoke(UIEvent& event);  // returns whether the event should also be sent to the parent
    void bubble(UIEvent& event);

    std::vector<Entry> _listeners;
};
