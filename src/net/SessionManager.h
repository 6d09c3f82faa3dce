#pragma once
#include "net/Connection.h"
#include "net/MessageOpDispatch.h"
#include "shell/Provided.h"
#include "shell/Single.h"

// Callbacks into higher layers when a session begins, fails or ends; implemented in src/app/.
struct SessionHooks : Provided<SessionHooks> {
    virtual ~SessionHooks() = default;
    // Adds the message listeners of the legion, the chat and the router of pushed messages, in this order.
    // They must be the first listeners.
    virtual void initiate(Connection& /*gamehall*/) {}
    virtual void terminate() {}
    virtual void onPlayerLogoff(const std::string& /*errorKey*/) {}  // called before `gamehallNetError`
    virtual void pushNetErrorLog() {}                                // called after `gamehallNetError`
    virtual void pushBattleNetErrorLog() {}
    // Returns true also if the player has left the battle. Then the loss of the connection is no error.
    virtual bool isBattleOver() const { return false; }
};

// Owns the connections to the game hall and the battle server. Other code opens them; this class turns their
// failures into text keys for the player.
class SessionManager : public Single<SessionManager>, public Tracked {
public:
    static void dispose() { drop(); }
    SessionManager();
    ~SessionManager() override;

    void flush();                                               // once a frame
    static std::string battleErrorKey(const std::string& key);  // the variant of `key` for a battle

    Connection gamehallSession{Connection::CONNECTION_TYPE_PRIMARY};
    Connection gameplaySession{Connection::CONNECTION_TYPE_BATTLE};
    Signal<const std::string&> gamehallNetError{"SessionManager.gamehallNetError"};
    Signal<const std::string&> gameplayNetError{"SessionManager.gameplayNetError"};
    std::unique_ptr<MessageOpDispatch> messageOpDispatch;

private:
    void listen(Connection& connection);
    void onDisconnected(Connection& connection);
    void onSocketError(Connection& connection, const std::string& error);
    void onTimeout(Connection& connection);
    void reportFailure(const Connection& connection, const std::string& key);
};

inline SessionManager& sessions() { return *SessionManager::instance(); }
