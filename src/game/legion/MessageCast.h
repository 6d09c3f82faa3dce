#pragma once
#include <typeinfo>

#include "runtime/base/Ref.h"

// Returns the message if its class is exactly `Message`, else null. Corps tries many classes for every
// message, so this must be faster than dynamic_cast.
template <class Message, class Interface>
Ref<Message> as(const Ref<Interface>& message) {
    const Interface& arrived = *message;
    return typeid(arrived) == typeid(Message) ? std::static_pointer_cast<Message>(message) : nullptr;
}
