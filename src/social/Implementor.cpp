/*
 * Decides which of the sign-in, like and invitation buttons the main page shows. Entering the page
 * resets the buttons and stores its repaint callback. checkBonus() then asks for the open bonuses,
 * and onBonusChecked() turns the answer into button and account flags before it repaints the page
 * and refreshes the fuel dialog.
 */
#include "social/Implementor.h"

#include "analytics/Trackers.h"
#include "game/requests/Request.h"
#include "net/messages/SocialMessages.h"
#include "social/FacebookImp.h"
#include "social/SocialBonuses.h"

bool Implementor::isSupported() { return FacebookImp::instance()->isSupported(); }

void Implementor::onEnterMainUI(Callback<> repaint) {
    _buttons = {};
    _repaint = std::move(repaint);
    _repaint();
}

void Implementor::showSignInOffer() {
    _buttons.login = true;
    _buttons.loginBonus = !SocialAccount::instance()->isFacebookSignBonusReceived;
    _repaint();
}

void Implementor::hideSignInOffer() {
    _buttons.login = false;
    _repaint();
}

void Implementor::offerOnlySignIn() {
    _buttons = {};
    showSignInOffer();
}

void Implementor::checkBonus(bool withCallback) {
    if (!ops::online()) return;
    using Checked = Callback<const XMO_Facebook_Bonus&>;
    socialBonuses().checkFacebookBonus(withCallback ? Checked(instance(), &Implementor::onBonusChecked)
                                                    : Checked());
}

// Shows one button at a time: the sign-in, then the like, then the invitation of friends.
void Implementor::onBonusChecked(const XMO_Facebook_Bonus& open) {
    if (!isSupported()) return;
    Trackers::logNewConnectToFacebook(open.bonus_like_money == 0);
    SocialAccount& account = *SocialAccount::instance();
    const bool signedIn = !account.localFacebookID.empty();

    if (open.bonus_money > 0 && _repaint) {
        // Must come before offerOnlySignIn(), which derives loginBonus from this flag.
        if (_buttons.login) account.isFacebookSignBonusReceived = false;
        offerOnlySignIn();
    }
    // An amount of 0 means that the like has nothing left to give. With 5 and a signed-in player,
    // only the like button remains, and the invitation below is skipped.
    if (open.bonus_like_money == 0)
        _buttons.like = false;
    else if (signedIn)
        _buttons = {.like = true};
    else
        offerOnlySignIn();
    if (open.bonus_energy > 0) account.isFacebookInviteBonusReceived = false;

    if (!_buttons.login && !_buttons.like) {
        if (signedIn) _buttons.invite = true;
        if (!_buttons.invite) showSignInOffer();
    }
    _repaint();
    _onInviteChange();
}
