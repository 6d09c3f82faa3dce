#include "net/MessageOpDispatch.h"

#include "net/Connection.h"
#include "shell/FrameClock.h"

MessageOpDispatch::MessageOpDispatch(Connection& gamehall) {
    gamehall.signalDisconnected.add(this, &MessageOpDispatch::onFailure);
    gamehall.signalMessageArrival.add(this, &MessageOpDispatch::onMessage);
    gamehall.signalSocketError.add(this, &MessageOpDispatch::onError);
    gamehall.signalTimeout.add(this, &MessageOpDispatch::onFailure);
}

PendingOp* MessageOpDispatch::find(const std::type_info& type) const {
    for (const auto& op : _oplist) {
        const PendingOp& waiting = *op;
        if (typeid(waiting) == type) return op.get();
    }
    return nullptr;
}

std::optional<int64_t> MessageOpDispatch::answeredAt(const std::type_info& type) const {
    const auto found = _answeredAt.find(type);
    return found == _answeredAt.end() ? std::nullopt : std::optional(found->second);
}

void MessageOpDispatch::removeOp(const PendingOp& op) {
    std::erase_if(_oplist, [&](const Ref<PendingOp>& waiting) { return waiting.get() == &op; });
}

void MessageOpDispatch::onMessage(Connection&, const Ref<XMO_Interface>& message) {
    const Weak<MessageOpDispatch> self(this);
    // Iterates over a copy: a callback may add or cancel requests, or destroy this object.
    for (const Ref<PendingOp>& op : std::vector(_oplist)) {
        if (std::ranges::find(_oplist, op) == _oplist.end()) continue;
        bool taken = true;  // a callback that throws has still received the reply
        guarded([&] { taken = op->onServerResponsed(message); });
        if (!self) return;
        if (!taken) continue;
        const PendingOp& answered = *op;
        _answeredAt[typeid(answered)] = frameClock();
        // Removes one entry only: the callback may have queued the same request again.
        const auto place = std::ranges::find(_oplist, op);
        if (place != _oplist.end()) _oplist.erase(place);
        return;
    }
}
