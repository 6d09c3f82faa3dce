#pragma once
#include <typeinfo>

#include "runtime/base/Ref.h"

// Returns the message if it is exactly of that class, else null. Cheaper than dynamic_cast, since Corps tries
// many classes for every message.
template <class Message, class Interface>
Ref<Message> as(const Ref<Interface>& message) {
    const Interface& arrived = *message;
    return typeid(arrived) == typeid(Message) ? std::static_pointer_cast<Message>(message) : nullptr;
}
