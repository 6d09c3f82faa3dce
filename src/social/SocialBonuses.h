#pragma once
#include <string>

#include "runtime/base/Amount.h"
#include "runtime/base/Callback.h"
#include "shell/Provided.h"
#include "shell/Single.h"

struct XMO_Facebook_Bonus;
struct XMO_Facebook_CommitFriends;

// The player's account in the social network. It outlasts a return to the splash screen.
struct SocialAccount : OnDemand<SocialAccount> {
    std::string localFacebookID, localFacebookNickname;  // empty while nobody is signed in
    bool isFacebookSignBonusReceived = false;
    bool isFacebookInviteBonusReceived = true, isFacebookLikeBonusReceived = true;  // nothing to offer
};

// Takes what the network brings the player. `serial` orders the totals. The signed-in player answers.
struct SocialGains : Provided<SocialGains> {
    virtual ~SocialGains() = default;
    virtual void setDiamond(uint32_t /*total*/, uint32_t /*serial*/) {}
    virtual void setFund(const Amount& /*total*/, uint32_t /*serial*/) {}
    virtual void gainEnergy(uint32_t /*more*/, uint32_t /*serial*/) {}
};

// Between the social layer and the game hall, which keeps the bonuses and the friends.
class SocialBonuses : public Single<SocialBonuses>, public Tracked {
public:
    static const std::string& localFacebookID() { return SocialAccount::instance()->localFacebookID; }

    // Friends whose gift is ready to collect.
    uint32_t noRewardFund() const { return localFacebookID().empty() ? 0 : _noRewardFund; }
    void setNoRewardFund(uint32_t friends) { _noRewardFund = friends; }

    static void loginFaceBook();  // offers the sign-in
    static void loginFacebook();  // starts it

    // Asks which bonuses are still open. Without a callback the answer goes into the account's flags.
    void checkFacebookBonus(Callback<const XMO_Facebook_Bonus&> callback = {});

    void onFacebookLogined(const std::string& id, const std::string& nickname);
    static void onFacebookGetUserInfo(const std::string& id, const std::string& nickname);
    void onFacebookInvited();
    static void onFacebookPageOpened();  // from which he returns with a like
    static void claimBonuses();          // for invitations and likes that the hall has not answered yet
    void onFacebookLogout();

    // The answers go to the social layer's Implementor.
    void onFacebookCommitFriends(const XMO_Facebook_CommitFriends& list);
    void onFacebookQueryFriendsByPage(uint32_t findex, uint32_t tindex);
    void onFacebookObtainFriendMoney(uint32_t role_id);

private:
    uint32_t _noRewardFund = 0;
};

inline SocialBonuses& socialBonuses() { return *SocialBonuses::instance(); }
