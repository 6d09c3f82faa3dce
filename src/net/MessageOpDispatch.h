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
    // Returns true if `message` was the reply, after its callbacks have been called.
    virtual bool onServerResponsed(const Ref<XMO_Interface>& message) = 0;
};

// The requests that wait for a reply, oldest first. Replies carry no request number, so each message goes to
// the first request that accepts it, and to no other. If the connection fails, all requests are dropped.
class MessageOpDispatch : public Tracked {
public:
    explicit MessageOpDispatch(Connection& gamehall);

    void addOp(Ref<PendingOp> op) { _oplist.push_back(std::move(op)); }
    // Removes a request from the list, so that it gets no more messages.
    void removeOp(const PendingOp& op);
    void clear() { _oplist.clear(); }
    // Both return the oldest waiting request of exactly this type, or null.
    PendingOp* hasOp(const PendingOp& op) const { return find(typeid(op)); }
    template <class Op>
    Op* hasOpByClass() const {
        return static_cast<Op*>(find(typeid(Op)));
    }
    const std::vector<Ref<PendingOp>>& waiting() const { return _oplist; }
    // Returns the frame clock's time when a request of this type was last answered, or nothing if none was.
    std::optional<int64_t> answeredAt(const std::type_info& type) const;

private:
    PendingOp* find(const std::type_info& type) const;
    void onMessage(Connection&, const Ref<XMO_Interface>& message);
    void onFailure(Connection&) { clear(); }
    void onError(Connection&, const std::string&) { clear(); }

    std::vector<Ref<PendingOp>> _oplist;
    std::map<std::type_index, int64_t> _answeredAt;
};
