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

// What the whole client knows of the social network. It outlasts a return to the splash screen.
class Implementor : public OnDemand<Implementor>, public Tracked {
public:
    static bool isSupported();

    // ---- The main page's buttons, and the bonuses that decide about them
    struct Buttons {
        bool login = false, invite = false, like = false;
        bool loginBonus = false;  // the sign-in button names its diamonds
    };
    static const Buttons& buttons() { return instance()->_buttons; }
    void onEnterMainUI(Callback<> repaint);
    void showSignInOffer();
    void hideSignInOffer();
    void offerOnlySignIn();

    // Without the callback the answer only goes into the account's flags.
    static void checkBonus(bool withCallback = true);
    // `refresh` is called after each check of the bonuses, while the fuel dialog is open.
    static void onOpenEngryDialog(Callback<> refresh) { instance()->_onInviteChange = std::move(refresh); }
    static void onCloseEngryDialog() { onOpenEngryDialog({}); }

    // ---- The friends who play (Friends.cpp)
    static void commitFriendListToGameServer(const std::vector<std::string>& socialIds);
    static void addFriendList(const XMO_Facebook_CommitFriends_S2c& answer);
    static bool isServerInSync();    // the game hall knows those of the role that is signed in
    static void onFriendsRefused();  // by the player, to the network: there is nothing more to wait for
    static void onHallLost();
    static std::string findFriendUid(uint32_t role_id);  // empty for a stranger

    // `answered` gets the refusal's key, or an empty text. The page is sorted by score, the highest first.
    static void queryFriendsByPage(uint32_t findex, uint32_t tindex, Callback<const std::string&> answered);
    static const Ref<XMO_Facebook_Friends_S2c>& friendsPage() { return instance()->_friendsPage; }
    static void dropFriendsPage();
    static void syncFriendPage(const XMO_Facebook_Friends_Change_S2c& change);

    // ---- Their fund
    // `answered` gets the fund added, or 0 and the refusal's key if there is one.
    static void obtainFriendMoney(uint32_t roleid, Callback<uint32_t, const std::string&> answered);
    static uint32_t cd() { return instance()->_myCd; }  // seconds until the player may collect again
    static uint32_t obtain_fund() { return instance()->_obtain_fund; }  // collected in this period
    static uint32_t max_can_obtain_fund();
    static void updateObtainFriendList();  // about once a second

    // These two get the game hall's answer or its refusal, and null for the other.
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

    uint32_t _syncedRole = 0;  // whose friends the game hall knows
    std::vector<Friend> _friendList;
    Ref<XMO_Facebook_Friends_S2c> _friendsPage;
    uint32_t _myCd = 0, _obtain_fund = 0;
    std::optional<Countdown> _myCountdown;
    std::map<uint32_t, Countdown> _friendCountdowns;  // by role id
    Callback<const std::string&> _queryFriendsCallback;
    Callback<uint32_t, const std::string&> _obtainCallback;
};
