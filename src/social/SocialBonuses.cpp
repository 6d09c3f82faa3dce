/*
 * Sends the social network's requests to the game hall and applies the answers. For a bonus,
 * claim() or a finished sign-in sends the request, a completion function books the gain and stores
 * its date, and Implementor::checkBonus() then brings the buttons up to date. Invitations and
 * likes are first noted in LocalData and stay due until an answer clears them. Requests about
 * friends pass their replies on to Implementor, which keeps the list.
 */
#include "social/SocialBonuses.h"

#include "analytics/Trackers.h"
#include "data/GameQueries.h"
#include "game/requests/Request.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/SocialMessages.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "shell/Player.h"
#include "social/Implementor.h"
#include "social/Social.h"
#include "ui/core/UIViewManager.h"

namespace ops {

// Sign-in, invitation, like and the plain check differ in the message sent, but share this type of
// answer.
template <class Sent>
struct Facebook_Ex : BackgroundOp<Sent, XMO_Facebook_Bonus> {
    bool reusesPending() const override { return false; }  // each request earns its own bonus
};
struct Facebook_Commit : BackgroundOp<XMO_Facebook_CommitFriends, XMO_Facebook_CommitFriends_S2c> {};

template <class Sent, class Reply>
struct FriendsOp : Op<Sent, Reply, XMO_Facebook_Friends_Err_S2c> {
    // The refusal isn't lost: requestFriends() hands it to Implementor, which passes the error key
    // to the waiting callback.
    bool hidesRefusal(const std::string&) const override { return true; }
};
struct Facebook_Query : FriendsOp<XMO_Facebook_Friends_C2s, XMO_Facebook_Friends_S2c> {};
struct Facebook_Obtain : FriendsOp<XMO_Facebook_Friends_Obtain_C2s, XMO_Facebook_Friends_Fund_Add_S2c> {};

}  // namespace ops

namespace {

using Bonus = XMO_Facebook_Bonus;

SocialAccount& account() { return *SocialAccount::instance(); }

// When offline, answers immediately with an empty bonus.
template <class Sent>
void requestBonus(Callback<const Bonus&> answered) {
    if (!ops::online()) return answered(Bonus());
    Sent request;
    // Decided at compile time, so message types without a role_id compile as well.
    if constexpr (requires { request.role_id; }) request.role_id = Player::current().roleId();
    GameDataManager::requestData<ops::Facebook_Ex<Sent>>(
        request, {&socialBonuses(), [answered](const Bonus& bonus) { answered(bonus); }});
}

// An amount of 0 means that nothing is left to get, which counts as received.
void noteOpenBonuses(const Bonus& open) {
    account().isFacebookSignBonusReceived = open.bonus_money == 0;
    account().isFacebookInviteBonusReceived = open.bonus_energy == 0;
}

// Keys of two stored flags. A flag is "1" from the moment when the player invites friends or likes the page
// until the game hall has answered, then "0". They are stored because the system may close the connection or
// the game while the player is on the network's pages.
constexpr const char *InviteBonusDue = "FACEBOOK_INVITE_BONUS_DUE", *LikeBonusDue = "FACEBOOK_LIKE_BONUS_DUE";

template <class Sent>
void claim(const char* due, const char* lastDate, void (*completed)(const Bonus&)) {
    // Earlier versions stored this "1" under `lastDate`, instead of the date.
    const bool isDue = LocalData::loadString(due) == "1" || LocalData::loadString(lastDate) == "1";
    // The flag isn't cleared here but by `completed`, so an unanswered request is repeated at the
    // next claim. The test matters because requestBonus() answers at once with an empty bonus when
    // offline, and `completed` would then clear the flag without a gain.
    if (isDue && ops::canRequest<ops::Facebook_Ex<Sent>>()) requestBonus<Sent>(completed);
}

// The stored date has months from 0, and neither separators nor leading zeros.
void markReceived(bool& received, const char* key) {
    received = true;
    const LocalDate today = localDate(rt().clock.wallMs());
    LocalData::saveString(
        key, std::to_string(today.year) + std::to_string(today.month - 1) + std::to_string(today.day));
}

// The highlight and the tracker get the amount gained, whereas the profile gets the new total with
// its serial.
void gainDiamonds(uint32_t diamonds, const char* reason, const Bonus& bonus) {
    views().createHighLight("number.diamond", diamonds, 0);
    Trackers::logDiamondEarned(diamonds, reason);
    SocialGains::current().setDiamond(bonus.current_money, bonus.role_message_id);
}

void facebookSignCompleted(const Bonus& bonus) {
    markReceived(account().isFacebookSignBonusReceived, LocalData::LAST_FACEBOOK_SIGNIN_BONUS);
    if (bonus.bonus_money > 0) {
        gainDiamonds(bonus.bonus_money, DiamondEventType::FACEBOOK_LOGIN, bonus);
        // Opens the like bonus, which counts as received until then.
        account().isFacebookLikeBonusReceived = false;
    }
    Implementor::checkBonus();
}

void facebookInviteCompleted(const Bonus& bonus) {
    markReceived(account().isFacebookInviteBonusReceived, LocalData::LAST_FACEBOOK_INVITE_BONUS);
    // Cleared even if the bonus is 0, since otherwise the claim would be sent again whenever the
    // main page is entered.
    LocalData::saveString(InviteBonusDue, "0");
    // Without a profile there is nothing to add the fuel to, so neither the highlight nor the gain
    // is applied.
    if (GameQueries::current().xAttributeInfo() && bonus.bonus_energy > 0) {
        views().createHighLight("number.fuel", bonus.bonus_energy, 0);
        SocialGains::current().gainEnergy(bonus.bonus_energy, bonus.role_message_id);
    }
    Implementor::checkBonus();
}

void facebookLikeCompleted(const Bonus& bonus) {
    markReceived(account().isFacebookLikeBonusReceived, LocalData::LAST_FACEBOOK_LIKE_BONUS);
    // As with the invitation, an answer without diamonds also settles the claim.
    LocalData::saveString(LikeBonusDue, "0");
    if (bonus.bonus_like_money > 0)
        gainDiamonds(bonus.bonus_like_money, DiamondEventType::FACEBOOK_LIKE, bonus);
    Implementor::checkBonus();
}

// Sends a request about friends. `answered` gets the reply or the refusal, and null for the other.
template <class T>
void requestFriends(typename T::Sent::Fields question,
                    void (*answered)(const Ref<typename T::Reply>&, const Ref<typename T::Refusal>&)) {
    // Offline, the question is dropped and `answered` isn't called.
    if (!ops::online()) return;
    GameDataManager::requestData<T>(
        std::move(question),
        {&socialBonuses(), [answered](const Ref<typename T::Reply>& reply) { answered(reply, nullptr); }},
        {&socialBonuses(),
         [answered](const Ref<typename T::Refusal>& refusal) { answered(nullptr, refusal); }});
}

}  // namespace

void SocialBonuses::loginFaceBook() {
    std::string content = Social::replaceText(LTString("DIALOG_FACEBOOK_CONTENT"));
    // The Chinese Android edition shows the game under its Chinese name.
    if (Configuration::isAndroidCN()) content = replaceAll(content, "Brakmoor", "布拉克莫");
    views().createDialog("DIALOG_FACEBOOK_CONTENT", DialogModes::DIALOG_YES_MODE,
                         Social::replaceText(LTString("DIALOG_FACEBOOK_TITLE")), content,
                         {.style = DialogModes::STYLE_NONE,
                          .callback1 = &loginFacebook,
                          .yesText = "DIALOG_OK",
                          .noText = "DIALOG_CANCEL"});
}

void SocialBonuses::loginFacebook() {
    if (Implementor::isSupported()) Social::login();
}

// A given callback is served even offline, with an empty bonus. Without one the call is skipped
// when offline, because noteOpenBonuses() would read the zeros as bonuses already received.
void SocialBonuses::checkFacebookBonus(Callback<const Bonus&> callback) {
    if (callback || ops::online()) requestBonus<XMO_Facebook_Check>(callback ? callback : &noteOpenBonuses);
}

void SocialBonuses::onFacebookLogined(const std::string& id, const std::string& nickname) {
    // The id must be stored before the request, since the check that follows its answer tells by
    // the id whether the player is signed in.
    onFacebookGetUserInfo(id, nickname);
    requestBonus<XMO_Facebook_Sign>(&facebookSignCompleted);
    Trackers::logConnectToFacebook();
}

// Two empty texts mean signed out; onFacebookLogout() uses this.
void SocialBonuses::onFacebookGetUserInfo(const std::string& id, const std::string& nickname) {
    account().localFacebookID = id;
    account().localFacebookNickname = nickname;
}

void SocialBonuses::onFacebookInvited() {
    // Saved before the claim, which reads the flag. If the request fails, the invitation stays
    // due.
    LocalData::saveString(InviteBonusDue, "1");
    claimBonuses();
}

// Sends nothing yet. The next claimBonuses(), such as the one on entering the main page, requests
// the bonus.
void SocialBonuses::onFacebookPageOpened() { LocalData::saveString(LikeBonusDue, "1"); }

// May be called at any time: a claim that isn't due sends nothing.
void SocialBonuses::claimBonuses() {
    claim<XMO_Facebook_Invited>(InviteBonusDue, LocalData::LAST_FACEBOOK_INVITE_BONUS,
                                &facebookInviteCompleted);
    claim<XMO_Facebook_Like>(LikeBonusDue, LocalData::LAST_FACEBOOK_LIKE_BONUS, &facebookLikeCompleted);
}

void SocialBonuses::onFacebookLogout() {
    ops::post(XMO_Facebook_Logout());  // the game server doesn't answer this message
    onFacebookGetUserInfo("", "");
}

// Offline, the list is dropped, so no answer marks the role as synced.
void SocialBonuses::onFacebookCommitFriends(const XMO_Facebook_CommitFriends& list) {
    if (!ops::online()) return;
    GameDataManager::requestData<ops::Facebook_Commit>(
        list, {&socialBonuses(),
               [](const XMO_Facebook_CommitFriends_S2c& known) { Implementor::addFriendList(known); }});
}

void SocialBonuses::onFacebookQueryFriendsByPage(uint32_t findex, uint32_t tindex) {
    requestFriends<ops::Facebook_Query>({.findex = findex, .tindex = tindex},
                                        &Implementor::addFriendPageList);
}

void SocialBonuses::onFacebookObtainFriendMoney(uint32_t role_id) {
    // The id is empty if the role isn't in the current list of friends; the request is sent all
    // the same.
    requestFriends<ops::Facebook_Obtain>(
        {.facebook_id = Implementor::findFriendUid(role_id), .role_id = role_id},
        &Implementor::handleObtainFinish);
}
