/*
 * Does the work that requests of all types share: comparing messages, dropping requests that wait,
 * and turning a refusal's key into a dialog. An outdated game gets its own dialog, whose button
 * leads to updateTheGame().
 */
#include "game/requests/GameDataManager.h"

#include "data/Hub.h"
#include "net/JSONEncoder.h"
#include "net/ServerLog.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/StoreAddress.h"
#include "ui/core/UIViewManager.h"

namespace {

std::string outdatedKey() {
    if (!Configuration::isAndroidDevice()) return "SERVER_ERROR_INVALID_VERSION_APPLE";
    return Configuration::isAndroidCN() ? "SERVER_ERROR_INVALID_VERSION_LUMBRAKE"
                                        : "SERVER_ERROR_INVALID_VERSION_GOOGLE";
}

void reportLegionMismatch() {
    const XMO_Attribute_Info_200* profile = Hub::current().xAttributeInfo();
    if (profile && profile->army_id == 0)
        ServerLog::pushLog(ServerLog::TYPE_ERROR, "army_id error", "xAttributeInfo");
    if (Hub::current().inLegion()) ServerLog::pushLog(ServerLog::TYPE_ERROR, "army_id error", "Corps.id");
}

}  // namespace

// Messages are the same if their JSON text is, which spares each message class its own comparison.
bool GameDataManager::isSame(const XMO_Interface& a, const XMO_Interface& b) {
    JSONEncoder first, second;
    return first.getString(a, nullptr) == second.getString(b, nullptr);
}

void GameDataManager::cleanAllRequest() {
    MessageOpDispatch* list = Request::pendingOps();
    if (!list) return;
    // Only requests that requestData() sent carry _dispatched. Other waiting operations stay in
    // the list.
    list->removeOps([](const PendingOp& op) {
        const auto* request = dynamic_cast<const Request*>(&op);
        return request && request->_dispatched;
    });
}

void GameDataManager::errorHandling(const std::string& key) {
    // An empty key means that there is nothing to show.
    if (key.empty()) return;
    if (key == OUTDATED) {
        UIViewManager::instance()->createDialog(
            outdatedKey(), DialogModes::NO_CLOSE_MODE, "", outdatedKey(),
            {.style = DialogModes::STYLE_GRIL, .callback1 = &updateTheGame});
    } else {
        // The log entry is extra; the dialog follows in either case.
        if (key == "SERVER_ERROR_ALREADY_IN_ARMY") reportLegionMismatch();
        ops::showRefusal(key);
    }
}

void GameDataManager::updateTheGame() {
    const std::string address = StoreAddress::update_address();
    // Without a store address the button opens nothing.
    if (!address.empty()) rt().app.openUrl(address);
}
