/*
 * Signs in over the shared session with the game hall. The constructor subscribes to the session
 * and connects if needed; each established connection then sends the login request. The answer is
 * a success, a refusal or a redirection. A redirection closes the connection and opens one to
 * another server, where the request is sent again through the same path. The server chosen last is
 * kept outside `Login`, so that later attempts can move on to another one.
 */
#include "game/player/Login.h"

#include "content/LTOption.h"
#include "engine/resource/GraphicsController.h"
#include "game/player/SignIn.h"
#include "game/requests/Request.h"
#include "net/Feature.h"
#include "net/SessionManager.h"
#include "net/messages/LoginMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/Platform.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/DateText.h"
#include "shell/LocalData.h"

namespace {

// Five redirections are followed; the sixth ends the attempt as a timeout.
constexpr int MaxRedirects = 5;

// The server of the last sign-in. The next sign-in uses the following server of the backup list, in case this
// server has a problem.
struct LastServer : OnDemand<LastServer> {
    std::string ip;
    uint32_t port = 0;
};

XMO_Login loginRequest() {
    XMO_Login request;
    request.mac_address = Feature::getMacAddress();
    request.client_version = Configuration::clientVersion();
    request.app_id = Configuration::isMobileDevice() ? GameCenterIOS::bundleID() : "UNKNOWN";
    request.device_id = Feature::getAccountNumber();
    // The clock gives milliseconds, the function takes seconds. The offset belongs to the present
    // moment.
    request.time_zone_minutes = timeZoneMinutes(rt().clock.wallMs() / 1000);
    request.device_language = LTOption::getCurrentLanguageCode();
    // The account fields are filled in only if the platform has an account; otherwise they keep
    // their defaults.
    if (!Platform::open_id().empty()) {
        request.account_type = Configuration::PACKAGE_PLATFORM();
        request.account_info = Platform::getAccountInfo();
    }
    const std::string version = GameCenterIOS::getVersionName();
    const auto system = Configuration::isMobileDevice() ? Configuration::osName() : "Linux";
    request.os_version = std::string(system) + (version.empty() ? "" : " " + version);
    // Falls back to `os_version`, which must therefore be set before this line.
    request.client_type = Configuration::isAndroidDevice() ? GameCenterIOS::buildModel() : request.os_version;
    request.install_key = SignIn::installkey();
    // The screen size keeps its default as long as there is no viewport.
    if (const Viewport* view = GraphicsController::instance()->viewport())
        request.client_pixel = std::to_string(view->width()) + "*" + std::to_string(view->height());
    request.network_type = Feature::isNetworkWifi() ? "wifi" : "mobile_network";
    request.gofront = signIn().loginByActive;
    request.idfa = GameCenterIOS::IDFA();
    return request;
}

void tellLanguage() {
    XMO_Set_Language message;
    message.lang = LocalData::loadString(LocalData::LANGUAGE_CODE);
    // A stored language has precedence; the current one is used only if nothing is stored.
    if (message.lang.empty()) message.lang = LTOption::getCurrentLanguageCode();
    ops::post(message);
}

}  // namespace

Login::Login(Callback<const XMO_Login_Succeed&> succeeded, Callback<const XMO_Login_Failed&> failed)
    : _succeeded(std::move(succeeded)), _failed(std::move(failed)) {
    Connection& connection = sessions().gamehallSession;
    // Subscribes before connecting, so that no signal is missed.
    connection.signalConnected.add(this, &Login::onConnected);
    connection.signalMessageArrival.add(this, &Login::onMessage);
    // An open connection won't signal again, so the request is sent at once. If the session is
    // already connecting, nothing is started here and the signal triggers the request.
    if (connection.isOnline()) {
        onConnected(connection);
    } else if (!connection.isAvailable() && connection.state() != Connection::STATE_CONNECTING) {
        connection.connect(Configuration::serverAddress(), Configuration::serverPort());
    }
}

// Also runs after a redirection, so the new server receives a freshly built request.
void Login::onConnected(Connection& connection) { connection.sendMessage(loginRequest()); }

// Each callback destroys this object and its members, so a copy of the callback is called.
void Login::onMessage(Connection& connection, const Ref<XMO_Interface>& message) {
    if (const auto* refusal = dynamic_cast<const XMO_Login_Failed*>(message.get())) {
        const auto failed = _failed;
        failed(*refusal);
    } else if (const auto* reply = dynamic_cast<const XMO_Login_Succeed*>(message.get())) {
        const auto succeeded = _succeeded;
        // Sent before the callback, so that the server knows the language before anything the
        // callback may request. After the callback no member may be used.
        tellLanguage();
        succeeded(*reply);
    } else if (const auto* gate = dynamic_cast<const XMO_Login_Info*>(message.get())) {
        redirect(connection, *gate);
    }
}

void Login::redirect(Connection& connection, const XMO_Login_Info& gate) {
    if (++_redirects > MaxRedirects) return connection.timeOut();  // a redirection loop
    // A reference, so the assignments below also store the choice for the next sign-in.
    LastServer& last = *LastServer::instance();
    const auto& backups = gate.server_list;
    const auto used = std::ranges::find_if(backups, [&](const auto& server) {
        return server->login_ip_b == last.ip && server->login_port_b == last.port;
    });
    // On the first sign-in, or if the last server is no longer listed, the gateway's own
    // suggestion is taken. Otherwise the next entry follows, and after the last one the first:
    // with A, B, C and last server C, the choice is A.
    if (used == backups.end()) {
        last.ip = gate.login_ip;
        last.port = gate.login_port;
    } else {
        const auto& next = used + 1 == backups.end() ? backups.front() : used[1];
        last.ip = next->login_ip_b;
        last.port = next->login_port_b;
    }
    // The same connection object is used for the new server, so the old link has to be closed
    // first.
    connection.closeConnection();
    // An invalid port is replaced by 0, so that connecting fails.
    connection.connect(last.ip, last.port <= UINT16_MAX ? static_cast<uint16_t>(last.port) : 0);
}
