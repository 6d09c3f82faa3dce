#include "game/requests/GameDataManager.h"

#include "data/Hub.h"
#include "data/PlayerCodes.h"
#include "game/player/GameManager.h"
#include "game/player/ServerNews.h"
#include "game/player/SignIn.h"
#include "net/JSONEncoder.h"
#include "net/ServerLog.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "ui/core/UIViewManager.h"

namespace {

std::string outdatedKey() {
    if (!Configuration::isAndroidDevice()) return "SERVER_ERROR_INVALID_VERSION_APPLE";
    return Configuration::isAndroidCN() ? "SERVER_ERROR_INVALID_VERSION_LUMBRAKE"
                                        : "SERVER_ERROR_INVALID_VERSION_GOOGLE";
}

// Where a store's own sign-in comes first, the next try has to begin at the splash screen.
Callback<> nextTry(const std::string& key) {
    const bool fromTheStart = key == "SERVER_ERROR_ALREADY_LOGINED"
                                  ? Configuration::isAndroidCN()
                                  : Configuration::PACKAGE_PLATFORM() == PLATFORM_SDK_TYPE::PF_SORVATH;
    if (fromTheStart) return &GameManager::back2Root;
    return {&signIn(), &SignIn::login};
}

void reportLegionMismatch() {
    const XMO_Attribute_Info_200* profile = Hub::current().xAttributeInfo();
    if (profile && profile->army_id == 0)
        ServerLog::pushLog(ServerLog::TYPE_ERROR, "army_id error", "xAttributeInfo");
    if (Hub::current().inLegion()) ServerLog::pushLog(ServerLog::TYPE_ERROR, "army_id error", "Corps.id");
}

}  // namespace

bool GameDataManager::isSame(const XMO_Interface& a, const XMO_Interface& b) {
    JSONEncoder first, second;
    return first.getString(a, nullptr) == second.getString(b, nullptr);
}

void GameDataManager::cleanAllRequest() {
    MessageOpDispatch* list = Request::pendingOps();
    if (!list) return;
    list->removeOps([](const PendingOp& op) {
        const auto* request = dynamic_cast<const Request*>(&op);
        return request && request->_dispatched;
    });
}

void GameDataManager::errorHandling(const std::string& key, bool signingIn) {
    if (key.empty()) return;
    auto* views = UIViewManager::instance();
    if (key == "SERVER_ERROR_INVALID_VERSION") {
        views->createDialog(outdatedKey(), DialogModes::NO_CLOSE_MODE, "", outdatedKey(),
                            {.style = DialogModes::STYLE_GRIL, .callback1 = &updateTheGame});
    } else if (signingIn && GameManager::instance()) {
        views->createDialog(key, DialogModes::ALERT_MODE, "", key,
                            {.style = DialogModes::STYLE_NONE, .callback1 = nextTry(key)});
    } else {
        if (key == "SERVER_ERROR_ALREADY_IN_ARMY") reportLegionMismatch();
        ops::showRefusal(key);
    }
}

void GameDataManager::updateTheGame() {
    const std::string address = ServerNews::update_address();
    if (!address.empty()) rt().app.openUrl(address);
}
