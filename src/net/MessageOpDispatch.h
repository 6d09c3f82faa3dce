#pragma once
#include <map>
#include <optional>
#include <typeindex>
#include <vector>

#include "net/XMO_Interface.h"

class Connection;

// A request that waits for its reply from the game hall.
struct PendingOp {
    virtual ~PendingOp() = default;
    // True when this was the reply, and all who waited for it have it.
    virtual bool onServerResponsed(const Ref<XMO_Interface>& message) = 0;
};

// The requests that wait, the oldest first. Replies bear no number: each message goes to the first that takes
// it, and to no other. When the connection fails, all are forgotten.
class MessageOpDispatch : public Tracked {
public:
    explicit MessageOpDispatch(Connection& gamehall);

    void addOp(Ref<PendingOp> op) { _oplist.push_back(std::move(op)); }
    // Cancels: no reply reaches them any more.
    void removeOp(const PendingOp& op);
    void clear() { _oplist.clear(); }
    // The first that waits of exactly this type; null without one, as below.
    PendingOp* hasOp(const PendingOp& op) const { return find(typeid(op)); }
    template <class Op>
    Op* hasOpByClass() const {
        return static_cast<Op*>(find(typeid(Op)));
    }
    const std::vector<Ref<PendingOp>>& waiting() const { return _oplist; }
    // When one of this type was answered last, on the frame clock; nothing before the first answer.
    std::optional<int64_t> answeredAt(const std::type_info& type) const;

private:
    PendingOp* find(const std::type_info& type) const;
    void onMessage(Connection&, const Ref<XMO_Interface>& message);
    void onFailure(Connection&) { clear(); }
    void onError(Connection&, const std::string&) { clear(); }

    std::vector<Ref<PendingOp>> _oplist;
    std::map<std::type_index, int64_t> _answeredAt;
};
