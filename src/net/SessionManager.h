#pragma once
#include "net/Connection.h"
#include "net/MessageOpDispatch.h"
#include "shell/Provided.h"
#include "shell/Single.h"

// What the rooms above do with the sessions. src/app/ answers.
struct SessionUsers : Provided<SessionUsers> {
    virtual ~SessionUsers() = default;
    // The legion, the chat and the router of pushed messages listen, in this order and before anybody else.
    virtual void initiate(Connection& /*gamehall*/) {}
    virtual void terminate() {}
    virtual void onPlayerLogoff(const std::string& /*errorKey*/) {}  // before the game hall's failure is told
    virtual void pushNetErrorLog() {}                                // afterwards
    virtual void pushBattleNetErrorLog() {}
    virtual bool isBattleOver() const { return false; }  // or left: its line may end now
};

// The two lines of the client. Others open them; here their failures become keys of texts for the player.
class SessionManager : public Single<SessionManager>, public Tracked {
public:
    static void dispose() { drop(); }
    SessionManager();
    ~SessionManager() override;

    void flush();                                               // once a frame
    static std::string battleErrorKey(const std::string& key);  // as the player is told of it now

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
    void tell(const Connection& connection, const std::string& key);
};

inline SessionManager& sessions() { return *SessionManager::instance(); }
