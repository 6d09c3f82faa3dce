/*
 * Turns the failures of both connections into text keys for the player. The constructor attaches
 * the same handlers to both, the handlers pick a key, and reportFailure passes it to the hooks and
 * to the signal that belongs to the connection. Battle failures get a battle variant of the key
 * and are dropped once the battle is over.
 */
#include "net/SessionManager.h"

#include "net/Telemetry.h"
#include "runtime/system/DeviceTools.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/StateController.h"

SessionManager::SessionManager() {
    gameplaySession.packageFlags =
        Connection::MESSAGE_FLAG_BINARY |
        (Configuration::isAndroidDevice() ? Connection::MESSAGE_FLAG_NOT_DEFLATE : 0);
    listen(gamehallSession);
    sendTelemetry(gamehallSession);
    SessionHooks::current().initiate(gamehallSession);
    messageOpDispatch = std::make_unique<MessageOpDispatch>(gamehallSession);
    listen(gameplaySession);
}

// The body runs before the members are destroyed, so both connections still exist while the hooks
// end.
SessionManager::~SessionManager() { SessionHooks::current().terminate(); }

void SessionManager::flush() {
    for (Connection* connection : {&gamehallSession, &gameplaySession}) {
        if (connection->isOnline()) connection->flush();
    }
}

void SessionManager::listen(Connection& connection) {
    connection.signalDisconnected.add(this, &SessionManager::onDisconnected);
    connection.signalSocketError.add(this, &SessionManager::onSocketError);
    connection.signalTimeout.add(this, &SessionManager::onTimeout);
}

void SessionManager::onDisconnected(Connection& connection) {
    reportFailure(connection, "NETWORK_ERROR_DISCONNECTED");
}

void SessionManager::onSocketError(Connection& connection, const std::string&) {
    // An error on an open connection counts as a loss; on any other, the attempt to connect has
    // failed.
    if (connection.isOnline()) return reportFailure(connection, "NETWORK_ERROR_DISCONNECTED");
    rt().extensions.ask<DeviceTools>(
        [](DeviceTools& tools) { tools.NativeLog("onSessionError NETWORK_ERROR_CONNECT_FAILED"); });
    reportFailure(connection, "NETWORK_ERROR_CONNECT_FAILED");
}

void SessionManager::onTimeout(Connection& connection) {
    reportFailure(connection, connection.isOnline() ? "NETWORK_ERROR_CONNECTION_TIMEOUT"
                                                    : "NETWORK_ERROR_CONNECTING_TIMEOUT");
}

// Listeners may destroy this object, so no member is used after a signal.
void SessionManager::reportFailure(const Connection& connection, const std::string& key) {
    // A local reference, so the hooks can still be called after a signal has destroyed this
    // object.
    SessionHooks& hooks = SessionHooks::current();
    if (&connection == &gamehallSession) {
        hooks.onPlayerLogoff(key);
        gamehallNetError.execute(key);
        hooks.pushNetErrorLog();
    } else if (!hooks.isBattleOver()) {
        gameplayNetError.execute(battleErrorKey(key));
        hooks.pushBattleNetErrorLog();
    }
}

// The usual texts mention the lobby, which players haven't seen before the end of their first battle.
std::string SessionManager::battleErrorKey(const std::string& key) {
    if (Player::current().tutorialStep() == "GAMESTEP_WELCOME_V6") return "TUTORIAL_BATTLEERROR_WARNING";
    const auto* states = StateController::instance();
    const bool loading = states && states->currentType() == StateType::GameplayLoaderState;
    // For example, NETWORK_ERROR_DISCONNECTED becomes NETWORK_ERROR_DISCONNECTED_BATTLE_LOADING
    // while the battle loads and NETWORK_ERROR_DISCONNECTED_BATTLE otherwise, also if no
    // StateController exists.
    return key + (loading ? "_BATTLE_LOADING" : "_BATTLE");
}
