/*
 * Tracks which role is signed in and which game service account belongs to it, and lets the player
 * bind, unbind or switch them. Two sources feed it: onPlayerLogin() brings the role, and the
 * signals of GameCenterIOS bring the device's account. checkAccountState() waits until both are
 * known and the lobby has been entered, then compares the accounts. If they differ, it asks for
 * the role of the device's account, and onGameCenterRole() chooses what to offer. Dialogs and
 * replies come later, so several handlers check the state again before they act.
 */
#include "game/player/RoleManager.h"

#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/ServerNews.h"
#include "game/requests/Request.h"
#include "net/Feature.h"
#include "net/SessionManager.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/PlayerMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/Platform.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "social/Social.h"
#include "social/SocialBonuses.h"
#include "ui/core/UIViewManager.h"

namespace ops {

struct AccountIOS : BackgroundOp<XMO_IOS_AccountGetInfo, XMO_IOS_Account_Info> {};
struct ChangeRole : Op<XMO_Switch_Role, XMO_Login_Succeed, XMO_Login_Failed> {
    // switchRole() shows the refusal in its own dialog, which offers another try.
    bool hidesRefusal(const std::string&) const override { return true; }
};

// Stores the name and password that were sent, and only once the server has accepted them. A
// refused binding leaves the saved ones as they were.
struct Register : BackgroundOp<XMO_Register, XMO_Register_Succeed, XMO_Register_Failed> {
    void apply(const Ref<Reply>&) override {
        LocalData::saveString(LocalData::ACCOUNT_NAME, sent.account_name);
        rt().secrets.save(LocalData::ACCOUNT_PASSWORD, Secret(sent.account_password), [](Persistence) {});
    }
};

struct GC_CHECK_TYPE : BackgroundOp<XMO_Gc_Check, XMO_Gc_Check_Succeed> {
    void apply(const Ref<Reply>& reply) override {
        // The field is unsigned. Without the limit, a count of -1 would turn into 4,294,967,295,
        // and canCleanGC() would be true.
        roles().check_gc_account_count = std::max(reply->gc_count, 0);
    }
};

struct GC_CLEAN_TYPE : Op<XMO_Gc_Clean, XMO_Gc_Clean_Succeed> {
    // Passes on the account that was sent, since the device's account may have changed while the
    // request was under way.
    void apply(const Ref<Reply>&) override { roles().onCleaned(sent.gc_account); }
};

}  // namespace ops

namespace {

RoleInfo roleOf(const XMO_IOS_Account_Info& info) {
    // The values are matched by position, so their order must be that of the fields in RoleInfo.
    return {info.role_id,      info.nickname,    info.level,      info.rank_level,
            info.GameCenterID, info.gc_nickname, info.nationality};
}

std::string keyOfPlatform(const std::string& key) {
    return Configuration::isAndroidDevice() ? key + "_ANDROID" : key;
}

// The condition for dialogs about the device's account: they close when the player signs out of it.
std::function<bool()> whileSignedIn() {
    // Keeps the account from the moment the dialog is made. A change to another account therefore
    // ends the condition too, not just a sign-out.
    return [id = roles().localGameCenterID] { return roles().localGameCenterID == id; };
}

// Asks a question in the dialog that shows a role's name and level.
void askAbout(DialogModes::Account role, const std::string& key, const std::string& title,
              const std::string& text, Callback<> yes) {
    views().createDialog(key, DialogModes::CHANGE_ACCOUNT_MODE, title, text,
                         {.callback1 = std::move(yes), .obj = std::move(role), .holds = whileSignedIn()});
}

// Opens a dialog as soon as the player is in the lobby, since the device's game service may also answer
// during a battle. A newer dialog replaces one that is still waiting.
void tellInLobby(Callback<> open) {
    notifications().pushInstead({Notification::ACCOUNT, Notification::PRIORITY_VERY_HIGH, std::move(open)});
}

constexpr const char *LOAD_TITLE = "GAMECENTER_LOAD_ROLE_TITLE",
                     *LOAD_MATTER = "GAMECENTER_LOAD_ROLE_MATTER2";

}  // namespace

RoleManager::RoleManager() {
    GameCenterIOS& service = *GameCenterIOS::instance();
    service.signalLogined.add(this, &RoleManager::onGameCenterLogined);
    service.signalCancel.add(this, &RoleManager::onGameCenterCancel);
    service.signalLogOut.add(this, &RoleManager::onGameCenterLogOut);
}

void RoleManager::createInstance() {
    const RoleManager& last = *instance();
    // The tuple holds copies, not references, so the values no longer depend on the old object
    // when create() runs. _lastRoleID must survive, or onPlayerLogin() couldn't tell that the role
    // has changed. What isn't listed here starts from its default.
    const auto kept = std::tuple(last.accountID, last.isOnLoginClicked, last._lastRoleID);
    RoleManager& fresh = create();
    std::tie(fresh.accountID, fresh.isOnLoginClicked, fresh._lastRoleID) = kept;
}

void RoleManager::clean() {
    // Unlike RoleManager::instance(), creates no object while the program ends.
    RoleManager* roles = Single::instance();
    if (!roles) return;
    // An ID of 0 makes isLogined() false, which stops checkAccountState() until the next sign-in.
    // isLoadingCompleted then holds it back until the lobby is entered again.
    roles->_currentRoleID = 0;
    roles->currentGameCenterID.clear();
    roles->isLoadingCompleted = false;
}

bool RoleManager::hasOriginalRoleInfo() const {
    // The device's own role is worth offering only if it isn't the current one and no account is
    // bound to it.
    return originalRoleInfo.roleID != _currentRoleID && originalRoleInfo.gcID.empty();
}

bool RoleManager::canShowLogin() const {
    // After a cancelled sign-in the platform counts as having answered, so the second half is what
    // makes a new attempt possible. It also asks the service itself, as the stored ID may lag
    // behind.
    return !isGameCenterAuthenticated || (localGameCenterID.empty() && !GameCenterIOS::isLogin());
}

// --- Signing in ---

void RoleManager::onPlayerLogin(const std::string& gameCenterID, uint32_t roleID, const std::string& nickname,
                                uint32_t account) {
    // Queued notices and bonuses belong to the previous role. They would overwrite the new role's totals.
    if (const uint32_t last = std::exchange(_lastRoleID, roleID); last != 0 && last != roleID) {
        // Roles 7 and then 9 clear the queues; 7 and then 7 keep them, and so does the first
        // sign-in, where the last role is 0.
        ServerNotice::clear();
        ServerBonus::clear();
    }
    currentGameCenterID = gameCenterID;
    currentGameCenterNickName = nickname;
    _currentRoleID = roleID;
    accountID = account;
    // The empty request asks for the device's own role; checkAccountState() sends the same request
    // with an account ID to get that account's role. The check is run after the reply because the
    // platform may have answered before this sign-in.
    GameDataManager::requestData<ops::AccountIOS>({}, {this, [this](const XMO_IOS_Account_Info& info) {
                                                           originalRoleInfo = roleOf(info);
                                                           checkAccountState();
                                                       }});
}

void RoleManager::onGameCenterLogined(const std::string& id, const std::string& alias) {
    localGameCenterID = id;
    localGameCenterNickname = alias;
    isGameCenterAuthenticated = true;
    // Needs localGameCenterID, so it comes after the assignment above.
    checkGcAccountCount();
    // Without this reset, checkAccountState() would return at once if an earlier account had
    // already been checked.
    isAccountChecked = false;
    checkAccountState();
}

void RoleManager::onGameCenterCancel() {
    localGameCenterID = localGameCenterNickname = "";
    // A refusal is an answer too. It lets checkAccountState() mark the check as done, though there
    // is no account to compare.
    isGameCenterAuthenticated = true;
    checkAccountState();
    const UIView* const top = views().topView().get();
    // Stays silent if a dialog is already on top. Having no view at all counts as having no
    // dialog.
    if (Configuration::isAndroidDevice() && !(top && typeName(typeid(*top)) == "DialogUI"))
        tellInLobby({this, [] { alertByAdviser("DIALOG_GOOGLE_LOGIN_FAILED"); }});
}

void RoleManager::onGameCenterLogOut() {
    localGameCenterID = localGameCenterNickname = "";
    isGameCenterAuthenticated = false;
    // Makes hasGCRoleInfo() false, so the role of the account that has left is no longer offered.
    gCRoleInfo.roleID = 0;
}

void RoleManager::checkGcAccountCount() {
    if (ops::online()) GameDataManager::requestData<ops::GC_CHECK_TYPE>({.gc_account = localGameCenterID});
}

void RoleManager::checkAccountState() {
    // The sign-in, the platform's answer and the entry into the lobby can come in any order. Each
    // calls this function, and the call that finds all conditions met does the check.
    if (!GameStepManager::isOutOfGamestep() || isAccountChecked || !isLogined() ||
        !isGameCenterAuthenticated || !isLoadingCompleted)
        return;
    // Set even if there is no account, because reCheckAccountState() works only after a first
    // check.
    isAccountChecked = true;
    if (localGameCenterID.empty()) return;
    if (localGameCenterID != currentGameCenterID) {
        // An earlier query may concern another account, and its late reply would overwrite
        // gCRoleInfo.
        Request::cancel(_query);
        if (ops::online())
            _query = GameDataManager::requestData<ops::AccountIOS>({.GameCenterID = localGameCenterID},
                                                                   {this, &RoleManager::onGameCenterRole});
    } else if (currentGameCenterNickName != localGameCenterNickname) {
        XMO_Set_Gc_Nickname rename;
        // Updates the own copy along with the message, so the next check finds equal names and
        // sends nothing.
        rename.gc_nickname = currentGameCenterNickName = localGameCenterNickname;
        ops::post(rename);
    }
}

void RoleManager::reCheckAccountState() {
    // Before the first check there is nothing to repeat; checkAccountState() is still going to
    // run.
    if (!isAccountChecked || !isGameCenterAuthenticated || !GameCenterIOS::isSupport()) return;
    const bool signedIn = GameCenterIOS::isLogin();
    const std::string id = signedIn ? GameCenterIOS::getLocalPlayerID() : "";
    // Also covers the case that the player was signed out before and still is, as both IDs are
    // empty then.
    if (id == localGameCenterID) return;
    LocalData::saveString(LocalData::LAST_GAMECENTER_CANCEL, "0");
    // A sign-out in the background takes this path too, with empty strings. Unlike
    // onGameCenterLogOut(), it leaves isGameCenterAuthenticated true.
    onGameCenterLogined(id, signedIn ? GameCenterIOS::getLocalPlayerNickname() : "");
}

void RoleManager::onGameCenterRole(const XMO_IOS_Account_Info& info) {
    gCRoleInfo = roleOf(info);
    signalAccountChanged.execute();
    // A role_id of 0 means that the account has no role yet, so it is free to be bound. A role
    // that already has another account is left alone. Otherwise a player who pressed the button
    // gets the dialog next, and others get a notice of low priority. The exchange uses up the
    // button press, so it can't affect a later reply.
    if (info.role_id == 0) {
        if (hasGameCenterAccount()) return;
        if (std::exchange(isOnLoginClicked, false)) return tellInLobby({this, &RoleManager::showBindGC});
        return notifications().pushNotification({Notification::BIND_ACCOUNT, Notification::PRIORITY_LOW});
    }
    // The account already belongs to the current role, so there is nothing to bind or load.
    if (!hasGameCenterAccount() && info.role_id == _currentRoleID) return;
    // The account belongs to another role, say 9 while role 5 is signed in. A player who wanted to
    // bind learns that the account is taken; others are asked whether to load role 9.
    tellInLobby(isOnLoginClicked ? Callback<>(this, &RoleManager::showBindFailed)
                                 : Callback<>(this, &RoleManager::readGC));
}

void RoleManager::showNeedBindGC() {
    notifications().pushUnlessQueued({Notification::SHOW_NEED_BIND_GC, Notification::PRIORITY_HIGH});
}

// --- Binding ---

void RoleManager::bindGC() {
    if (!localGameCenterID.empty()) return showBindGC();
    // Remembers the wish across the platform's sign-in. The path goes on through
    // onGameCenterLogined() and checkAccountState() to onGameCenterRole(), which reads the flag.
    isOnLoginClicked = true;
    Configuration::isAndroidDevice() ? showLoginGooglePlay() : GameCenterIOS::authenticateLocalPlayer();
}

void RoleManager::showLoginGooglePlay() {
    views().createDialog(
        "DIALOG_GOOGLE_CONTENT", DialogModes::DIALOG_YES_MODE, "DIALOG_GOOGLE_TITLE", "DIALOG_GOOGLE_CONTENT",
        {.style = DialogModes::STYLE_NONE, .callback1 = &GameCenterIOS::authenticateLocalPlayer});
}

void RoleManager::showBindGC() {
    // The player may have signed out meanwhile.
    if (hasGameCenterAccount() || localGameCenterID.empty()) return;
    const std::string key = keyOfPlatform("SERVER_GAMECENTER_BIND");
    // Passes false, so a successful binding leaves the player where they are instead of going back
    // to the root.
    views().createDialog(key, DialogModes::BIND_ACCOUNT_MODE, "", key,
                         {.callback1 = {this, [this] { changeAccount(false); }}, .holds = whileSignedIn()});
}

void RoleManager::showBindFailed() {
    isOnLoginClicked = false;
    alertByAdviser(keyOfPlatform("GAMECENTER_HAS_USED"));
}

// Binds the role to the device's account. If the connection fails meanwhile, the session reports it.
void RoleManager::changeAccount(bool backToRoot) {
    // Drops a binding that is still pending, so its reply can't change the state after this one.
    Request::cancel(_binding);
    if (!ops::online()) return alertByAdviser(ops::ERROR_OFFLINE);
    const auto bound = [this, backToRoot](const XMO_Register_Succeed& reply) {
        // Takes the account from the reply, not from localGameCenterID, which may have changed
        // since the request.
        currentGameCenterID = reply.account_name;
        currentGameCenterNickName = reply.account_nickname;
        signalAccountChanged.execute();
        if (backToRoot) GameManager::back2Root();
    };
    const auto refused = [this](const std::string& key) {
        // This one refusal has its own text and also clears isOnLoginClicked. Other keys are shown
        // as they are.
        key == "SERVER_ERROR_GC_ALREADY_BIND" ? showBindFailed() : alertByAdviser(key);
    };
    _binding = GameDataManager::requestData<ops::Register>({.account_name = localGameCenterID,
                                                            .nationality = rt().app.language(),
                                                            .account_nickname = localGameCenterNickname},
                                                           {this, bound}, {this, refused});
}

void RoleManager::showCleanGC() {
    const std::string key = "DIALOG_ACCOUNT_CLEAR_TIPS";
    // The text is translated before the number is put in, since the placeholder stands in the
    // translation and not in the key.
    views().createDialog(key, DialogModes::DIALOG_YES_MODE, "DIALOG_ACCOUNT_CLEAR_TITLE",
                         replaceFirst(LTString(key), "#{value}", std::to_string(check_gc_account_count)),
                         {.callback1 = {this, &RoleManager::cleanGC}, .holds = whileSignedIn()});
}

void RoleManager::cleanGC() {
    GameDataManager::requestData<ops::GC_CLEAN_TYPE>({.gc_account = localGameCenterID});
}

// The game server has unbound all roles of this account. If the signed-in role was one of them, the player
// must see that it isn't bound any more.
void RoleManager::onCleaned(const std::string& account) {
    // Makes canCleanGC() false until checkGcAccountCount() brings a new number.
    check_gc_account_count = 0;
    // If the signed-in role is bound to a different account, its binding stays.
    if (currentGameCenterID == account) currentGameCenterID = currentGameCenterNickName = "";
    signalAccountChanged.execute();
}

// --- Switching ---

void RoleManager::readGC() {
    if (localGameCenterID.empty()) return;  // the player has signed out of the game service meanwhile
    const DialogModes::Account role{gCRoleInfo.nickName, gCRoleInfo.level};
    const Callback<> load(this, &RoleManager::changeRole);
    // A bound role can be loaded again through its account, so one question is enough.
    if (hasGameCenterAccount())
        return askAbout(role, LOAD_MATTER, LTString(LOAD_TITLE), LTString(LOAD_MATTER), load);

    // There is no way back to an unbound role, so the player is asked twice.
    const auto askAgain = [load] {
        askAbout({PlayerProfile::currentNickName(), me().playerLevel()}, "SERVER_ABANDON_ACCOUNT", "",
                 "SERVER_ABANDON_ACCOUNT", load);
    };
    askAbout(role, LOAD_MATTER, LTString(LOAD_TITLE),
             LTString(LOAD_MATTER) + LTString("GAMECENTER_LOSE_ROLE_NOTE"), {this, askAgain});
}

void RoleManager::showLoadOriginalRole() {
    askAbout({originalRoleInfo.nickName, originalRoleInfo.level}, LOAD_MATTER, LOAD_TITLE, LOAD_MATTER,
             {this, &RoleManager::loadOriginalRole});
}

// Without an account name, the game server uses the device's own role.
void RoleManager::switchRole(const std::string& accountName) {
    // Only the latest switch may count, or an older reply could still change the current role.
    Request::cancel(_switch);
    // Keeps its own copy of the account name, so that the dialog can repeat the same switch. An
    // empty name again leads to the device's own role.
    const auto refused = [this, accountName](const std::string& key) {
        const std::string matter = "GAMECENTER_BIND_FAILED_MATTER";
        views().createDialog(
            matter, DialogModes::DIALOG_YES_MODE, "",
            LTString("GAMECENTER_CHANGE_ROLE_FAILED_TITLE") + LTString(key) + LTString(matter),
            {.callback1 = {this, [this, accountName] { switchRole(accountName); }}});
    };
    _switch =
        GameDataManager::requestData<ops::ChangeRole>({.mac_address = Feature::getMacAddress(),
                                                       .account_name = accountName,
                                                       .client_version = Configuration::clientVersion()},
                                                      {this, &RoleManager::onRoleSwitched}, {this, refused});
}

void RoleManager::onRoleSwitched(const XMO_Login_Succeed& reply) {
    currentGameCenterID = reply.account_name;
    // Stores the new role and compares it with the old one in a single step. From 5 to 9 the game
    // goes back to the root; from 5 to 5 it carries on.
    if (std::exchange(_currentRoleID, reply.role_id) != reply.role_id) GameManager::back2Root();
}

void RoleManager::changeAccountOfChinaAndroid() {
    // Signing out of Facebook and going back to the root happen on any platform. Only the two
    // Platform flags depend on isAndroidCN().
    if (!SocialBonuses::localFacebookID().empty()) Social::logout();
    if (Configuration::isAndroidCN()) {
        Platform::setToBeSwitch(true);
        Platform::setLoginSuccess(false);
    }
    GameManager::back2Root();
}
