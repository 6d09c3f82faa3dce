#pragma once
#include <string>

#include "runtime/base/Amount.h"
#include "runtime/base/Callback.h"
#include "shell/Provided.h"
#include "shell/Single.h"

struct XMO_Facebook_Bonus;
struct XMO_Facebook_CommitFriends;

// The player's account in the social network. Survives a return to the splash screen.
struct SocialAccount : OnDemand<SocialAccount> {
    std::string localFacebookID, localFacebookNickname;  // empty if not signed in
    bool isFacebookSignBonusReceived = false;
    // Initially true, so that nothing is offered yet.
    bool isFacebookInviteBonusReceived = true, isFacebookLikeBonusReceived = true;
};

// Receives the player's gains from the social network. `serial` is the number by which totals are ordered.
// Implemented by the signed-in player's profile.
struct SocialGains : Provided<SocialGains> {
    virtual ~SocialGains() = default;
    virtual void setDiamond(uint32_t /*total*/, uint32_t /*serial*/) {}
    virtual void setFund(const Amount& /*total*/, uint32_t /*serial*/) {}
    virtual void gainEnergy(uint32_t /*more*/, uint32_t /*serial*/) {}
};

// Sends the social layer's requests to the game hall, which stores the bonuses and the friends.
class SocialBonuses : public Single<SocialBonuses>, public Tracked {
public:
    static const std::string& localFacebookID() { return SocialAccount::instance()->localFacebookID; }

    // Number of friends whose gift can be collected.
    uint32_t noRewardFund() const { return localFacebookID().empty() ? 0 : _noRewardFund; }
    void setNoRewardFund(uint32_t friends) { _noRewardFund = friends; }

    static void loginFaceBook();  // shows a dialog that offers the sign-in
    static void loginFacebook();  // starts the sign-in

    // Requests the bonuses that are still open. Without a callback, the answer updates the account's flags.
    void checkFacebookBonus(Callback<const XMO_Facebook_Bonus&> callback = {});

    void onFacebookLogined(const std::string& id, const std::string& nickname);
    static void onFacebookGetUserInfo(const std::string& id, const std::string& nickname);
    void onFacebookInvited();
    static void onFacebookPageOpened();  // the player's return counts as a like
    static void claimBonuses();          // for invitations and likes that the hall has not confirmed yet
    void onFacebookLogout();

    // Implementor receives the answers.
    void onFacebookCommitFriends(const XMO_Facebook_CommitFriends& list);
    void onFacebookQueryFriendsByPage(uint32_t findex, uint32_t tindex);
    void onFacebookObtainFriendMoney(uint32_t role_id);

private:
    uint32_t _noRewardFund = 0;
};

inline SocialBonuses& socialBonuses() { return *SocialBonuses::instance(); }
