#pragma once
#include <map>
#include <optional>

#include "data/Countdown.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Facebook_Bonus;
struct XMO_Facebook_CommitFriends_S2c;
struct XMO_Facebook_Friends_Change_S2c;
struct XMO_Facebook_Friends_Err_S2c;
struct XMO_Facebook_Friends_Fund_Add_S2c;
struct XMO_Facebook_Friends_S2c;

// The client's state of the social network: buttons, bonuses and friends. Survives a return to the splash
// screen.
class Implementor : public OnDemand<Implementor>, public Tracked {
public:
    static bool isSupported();

    // --- The main page's buttons and the bonuses that control them ---
    struct Buttons {
        bool login = false, invite = false, like = false;
        // If true, the sign-in button shows the diamonds that the player gets for it.
        bool loginBonus = false;
    };
    static const Buttons& buttons() { return instance()->_buttons; }
    void onEnterMainUI(Callback<> repaint);
    void showSignInOffer();
    void hideSignInOffer();
    void offerOnlySignIn();

    // If `withCallback` is false, the answer only updates the account's flags.
    static void checkBonus(bool withCallback = true);
    // Calls `refresh` after each check of the bonuses while the fuel dialog is open.
    static void onOpenEngryDialog(Callback<> refresh) { instance()->_onInviteChange = std::move(refresh); }
    static void onCloseEngryDialog() { onOpenEngryDialog({}); }

    // --- Friends who play (Friends.cpp) ---
    static void commitFriendListToGameServer(const std::vector<std::string>& socialIds);
    static void addFriendList(const XMO_Facebook_CommitFriends_S2c& answer);
    static bool isServerInSync();    // whether the game server has the current role's friends
    static void onFriendsRefused();  // called when the player has refused access to the friends
    static void onHallLost();
    static std::string findFriendUid(uint32_t role_id);  // empty if the role isn't a friend

    // `answered` gets an empty text, or the error key if refused. The page is sorted by score, highest first.
    static void queryFriendsByPage(uint32_t findex, uint32_t tindex, Callback<const std::string&> answered);
    static const Ref<XMO_Facebook_Friends_S2c>& friendsPage() { return instance()->_friendsPage; }
    static void dropFriendsPage();
    static void syncFriendPage(const XMO_Facebook_Friends_Change_S2c& change);

    // --- Collecting the friends' fund ---
    // `answered` gets the collected fund, or 0 and the error key if there is one.
    static void obtainFriendMoney(uint32_t roleid, Callback<uint32_t, const std::string&> answered);
    static uint32_t cd() { return instance()->_myCd; }  // seconds until the player may collect again
    // The fund that the player has collected in the current period.
    static uint32_t obtain_fund() { return instance()->_obtain_fund; }
    static uint32_t max_can_obtain_fund();
    // Updates which friends have fund to collect; called about once a second.
    static void updateObtainFriendList();

    // Called with the game server's reply or its refusal; the other one is null.
    static void addFriendPageList(const Ref<XMO_Facebook_Friends_S2c>& page,
                                  const Ref<XMO_Facebook_Friends_Err_S2c>& refusal);
    static void handleObtainFinish(const Ref<XMO_Facebook_Friends_Fund_Add_S2c>& gift,
                                   const Ref<XMO_Facebook_Friends_Err_S2c>& refusal);

private:
    struct Friend {
        std::string facebook_id;
        uint32_t role_id;
    };

    void onBonusChecked(const XMO_Facebook_Bonus& open);
    void setPeriod(uint32_t cd, uint32_t obtain_fund);

    Buttons _buttons;
    Callback<> _repaint, _onInviteChange;

    uint32_t _syncedRole = 0;  // the role whose friends the game server has
    std::vector<Friend> _friendList;
    Ref<XMO_Facebook_Friends_S2c> _friendsPage;
    uint32_t _myCd = 0, _obtain_fund = 0;
    std::optional<Countdown> _myCountdown;
    std::map<uint32_t, Countdown> _friendCountdowns;  // the keys are role ids
    Callback<const std::string&> _queryFriendsCallback;
    Callback<uint32_t, const std::string&> _obtainCallback;
};
