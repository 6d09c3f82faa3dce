#include "net/MessageOpDispatch.h"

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

void MessageOpDispatch::onMessage(Connection&, const Ref<XMO_Interface>& message) {
    const Weak<MessageOpDispatch> self(this);
    for (size_t i = 0; i < _oplist.size(); ++i) {
        const Ref<PendingOp> op = _oplist[i];  // whoever hears the reply may ask for more, or end all of this
        bool taken = true;  // an error is one of those who waited for it: they have had the reply
        guarded([&] { taken = op->onServerResponsed(message); });
        if (!self) return;
        if (taken) {
            std::erase(_oplist, op);
            return;
        }
    }
}
