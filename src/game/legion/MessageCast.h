#pragma once
#include <typeinfo>

#include "runtime/base/Ref.h"

// The message as exactly that class, or null. Cheaper than a dynamic cast: Corps tries many on every message.
template <class Message, class Interface>
Ref<Message> as(const Ref<Interface>& message) {
    const Interface& arrived = *message;
    return typeid(arrived) == typeid(Message) ? std::static_pointer_cast<Message>(message) : nullptr;
}
