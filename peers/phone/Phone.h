#pragma once
#include "peers/phone/Firm.h"
#include "peers/phone/Network.h"
#include "peers/phone/Store.h"

namespace phone {

// Simulates all native extensions that a phone has and a desktop lacks. A Phone outlives the game that runs
// on it.
class Phone {
public:
    explicit Phone(std::string paymentServer);  // "http://host:port"

    void equip();  // registers the extensions for the current device and edition with rt()
    void browse(const std::string& url);  // simulates a browser that comes to the front and is closed again
    std::vector<InvocationLog*> invocationLogs() const;

    const Ref<Services> services = make<Services>();
    const Ref<Notices> notices = make<Notices>();
    const Ref<Wall> wall = make<Wall>();
    const Ref<Events> events = make<Events>();
    const Ref<Purchases> purchases = make<Purchases>();
    const Ref<Origins> origins = make<Origins>();
    const Ref<Network> network = make<Network>();
    Store store;
    Ref<Firm> firm;  // null before equip(), and in editions that are not a store firm's

private:
    const std::string _paymentServer;
};

}  // namespace phone
