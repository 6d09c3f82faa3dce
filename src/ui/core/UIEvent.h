#pragma once
#include <any>
#include <string>
#include <string_view>

#include "runtime/base/Ref.h"

class UIEventDispatcher;

class UIEvent {
public:
    static constexpr std::string_view REMOVE_FROM_JUGGLER = "removeFromJuggler";  // a tween has finished
    static constexpr std::string_view BEGIN_INTERACTION = "beginInteraction";
    static constexpr std::string_view END_INTERACTION = "endInteraction";
    static constexpr std::string_view SCROLL_COMPLETE = "scrollComplete";
    // The event's data is a double: the distance by which the listener must move the content.
    static constexpr std::string_view HORIZONTAL_SCROLL = "horizontalScroll";
    static constexpr std::string_view VERTICAL_SCROLL = "verticalScroll";
    // The event's data is how often the content has wrapped around, as an int32_t.
    static constexpr std::string_view HORIZONTAL_LOOPED = "horizontalLooped";
    static constexpr std::string_view VERTICAL_LOOPED = "verticalLooped";

    explicit UIEvent(std::string_view type, bool bubbles = false, std::any data = {})
        : type(type), bubbles(bubbles), data(std::move(data)) {}
    virtual ~UIEvent() = default;

    std::string_view type;  // refers to the caller's string, which must outlive the event
    bool bubbles;           // if true, the event is also sent to all parents of the view
    std::any data;
    Weak<UIEventDispatcher> target, currentTarget;
    bool stopsPropagation = false;           // if true, the event is not sent to the parents
    bool stopsImmediatePropagation = false;  // if true, the event is not sent to any other listener

    std::string toString() const;
};
