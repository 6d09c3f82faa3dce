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

// Receives the player's gains from the social network. `serial` grows with each change, so that an older
// total can't replace a newer one. Implemented by the signed-in player's profile.
struct SocialGains : Provided<SocialGains> {
    virtual ~SocialGains() = default;
    virtual void setDiamond(uint32_t /*total*/, uint32_t /*serial*/) {}
    virtual void setFund(const Amount& /*total*/, uint32_t /*serial*/) {}
    virtual void gainEnergy(uint32_t /*more*/, uint32_t /*serial*/) {}
};

// Requests the social network's bonuses and friends from the game hall, which stores them.
class SocialBonuses : public Single<SocialBonuses>, public Tracked {
public:
    static const std::string& localFacebookID() { return SocialAccount::instance()->localFacebookID; }

    // Number of friends whose gift can be collected.
    uint32_t noRewardFund() const { return localFacebookID().empty() ? 0 : _noRewardFund; }
    void setNoRewardFund(uint32_t friends) { _noRewardFund = friends; }

    static void loginFaceBook();  // shows a dialog that offers the sign-in
    static void loginFacebook();  // starts the sign-in

    // Asks which bonuses the player can still get. Without a callback, the answer updates SocialAccount.
    void checkFacebookBonus(Callback<const XMO_Facebook_Bonus&> callback = {});

    void onFacebookLogined(const std::string& id, const std::string& nickname);
    static void onFacebookGetUserInfo(const std::string& id, const std::string& nickname);
    void onFacebookInvited();
    static void onFacebookPageOpened();  // when the player returns, the visit counts as a like
    // Requests the bonuses for invitations and likes that the hall has not confirmed yet.
    static void claimBonuses();
    void onFacebookLogout();

    // The answers to these requests go to Implementor, which keeps the list of friends.
    void onFacebookCommitFriends(const XMO_Facebook_CommitFriends& list);
    void onFacebookQueryFriendsByPage(uint32_t findex, uint32_t tindex);
    void onFacebookObtainFriendMoney(uint32_t role_id);

private:
    uint32_t _noRewardFund = 0;
};

inline SocialBonuses& socialBonuses() { return *SocialBonuses::instance(); }
