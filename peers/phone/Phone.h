#pragma once
#include "peers/phone/Firm.h"
#include "peers/phone/Network.h"
#include "peers/phone/Store.h"

namespace phone {

// All that a phone has and a desktop lacks. It outlives the game that runs on it.
class Phone {
public:
    explicit Phone(std::string paymentServer);  // "http://host:port"

    void equip();                         // gives rt() the extensions of its device and edition
    void browse(const std::string& url);  // a browser comes to the front, and goes again
    std::vector<Diary*> diaries() const;

    const Ref<Services> services = make<Services>();
    const Ref<Notices> notices = make<Notices>();
    const Ref<Wall> wall = make<Wall>();
    const Ref<Events> events = make<Events>();
    const Ref<Purchases> purchases = make<Purchases>();
    const Ref<Origins> origins = make<Origins>();
    const Ref<Network> network = make<Network>();
    Store store;
    Ref<Firm> firm;  // of a store firm's edition, once it is equipped

private:
    const std::string _paymentServer;
};

}  // namespace phone
