/*
 * Registers the simulated extensions with the runtime. Those added through install() have
 * factories that hand out one shared object each, so their state and logs carry over when equip()
 * runs again for another game.
 */
#include "peers/phone/Phone.h"

#include "peers/phone/Sheet.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"

namespace phone {
namespace {

template <class T>
void install(const Ref<T>& extension, const std::string& name = T::Name) {
    rt().extensions.add(name, [extension] { return extension; });
}

}  // namespace

Phone::Phone(std::string paymentServer) : _paymentServer(std::move(paymentServer)) {
    services->asks = true;
    services->mac.clear();
}

void Phone::equip() {
    install(services);
    install(notices);
    install(wall);
    install(events);
    install(purchases);
    install(origins);
    install(network);
    if (const StoreEdition* edition = StoreEdition::of(Configuration::PACKAGE_PLATFORM())) {
        // Created only once, so the account and recorded calls of the firm survive a later
        // equip(). It keeps the edition that was current at the first one.
        if (!firm) firm = make<Firm>(*edition, _paymentServer);
        install(firm, edition->extensionName());
    } else {
        rt().extensions.add(Billing::Name, [this] { return store.extension(); });
    }
}

std::vector<InvocationLog*> Phone::invocationLogs() const {
    std::vector<InvocationLog*> all{notices.get(),   wall.get(),    events.get(),
                                    purchases.get(), origins.get(), network.get()};
    if (firm) all.push_back(firm.get());
    return all;
}

void Phone::browse(const std::string& url) {
    rt().loop.post([] { rt().app.deactivate.tell(); });
    // Both buttons bring the game back to the front.
    Sheet{"Browser", url, "Done", "Back"}.ask([](bool) { rt().app.activate.tell(); });
}

}  // namespace phone
