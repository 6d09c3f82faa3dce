#include "shell/StoreAddress.h"

#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "shell/ServiceKeys.h"

namespace {

// Returns the address of a page ("rate" or "update") in this device's store. The other arguments are the
// addresses that the game hall has sent for each store; they may be empty.
std::string storeAddress(const std::string& page, const std::string& ios, const std::string& korea,
                         const std::string& android) {
    if (Configuration::isIOSDevice()) {
        const bool inKorea = Configuration::isApplicationKoreaLaunch();
        const std::string& given = inKorea ? korea : ios;
        return given.empty() ? ServiceKeys::get(inKorea ? "store_page.korea" : "store_page.ios") : given;
    }
    if (!Configuration::isAndroidDevice()) return {};
    const std::string address =
        android.empty() ? Configuration::resourceServer() + "/" + page + ".asp?bundle=$BUNDLE_ID&ver=$VERSION"
                        : android;
    return replaceFirst(replaceFirst(address, "$BUNDLE_ID", Configuration::bundleId()), "$VERSION",
                        Configuration::clientVersion());
}

}  // namespace

std::string StoreAddress::rate_address() {
    const ServerSetting& given = Configuration::serverSetting;
    return storeAddress("rate", given.rate_address, given.rate_address_kr, given.rate_address_googleplay);
}

std::string StoreAddress::update_address() {
    const ServerSetting& given = Configuration::serverSetting;
    return storeAddress("update", given.update_address, given.update_address_kr,
                        given.update_address_googleplay);
}
