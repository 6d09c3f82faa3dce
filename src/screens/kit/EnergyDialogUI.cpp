/*
 * Runs the dialog for refilling fuel. build() picks a package to offer, places the buttons that
 * apply and fills in the texts; from then on update() calls showFuel() in each frame to follow the
 * fuel, the countdown and the price. The last shown time and price are kept, so that unchanged
 * texts are not set again. The package and invitation buttons lead elsewhere and close the dialog,
 * while the other two use the handlers of DialogUI.
 */
#include "screens/kit/EnergyDialogUI.h"

#include "data/rows/StoreRows.h"
#include "game/offers/Links.h"
#include "game/offers/PackageManager.h"
#include "game/player/Fuel.h"
#include "game/player/Labels.h"
#include "net/messages/PurchaseMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PopUI.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "social/Implementor.h"
#include "social/Social.h"
#include "social/SocialBonuses.h"

namespace {

// Returns the last package in the table that enlarges the fuel tank and can be bought, or null.
Row<DB_PACKAGE_SHOW_INFO_212> largerTank() {
    constexpr uint32_t LargestTank = 12;
    // With the largest tank there is nothing left to offer. If the fuel data is not there yet, the
    // search goes on.
    if (fuel().energyPrice && fuel().energyPrice->energy_max == LargestTank) return nullptr;
    Row<DB_PACKAGE_SHOW_INFO_212> offered;
    // There is no early exit, so a later match replaces an earlier one.
    for (const auto& package : *packages().PACKAGE_SHOW_INFO_212) {
        if (packages().getPackageReward(package->type_id, REWARD_TYPE::ENERGY_12) &&
            packages().canBuyPackage(*package))
            offered = package;
    }
    return offered;
}

}  // namespace

const ScreenLayout EnergyDialogUI::Layout{LayoutName{"dialog_energy"},
                                          {{"background", &EnergyDialogUI::_background},
                                           {"steel", &EnergyDialogUI::_steel},
                                           {"titletext", &EnergyDialogUI::_heading},
                                           {"content", &EnergyDialogUI::_message},
                                           {"energy", &EnergyDialogUI::_energy},
                                           {"yes", &EnergyDialogUI::_refill},
                                           {"yes/text", &EnergyDialogUI::_refillText},
                                           {"fackbook", &EnergyDialogUI::_invite},
                                           {"fackbook/text", &EnergyDialogUI::_inviteText},
                                           {"onYesClicked", &DialogUI::onYesClicked},
                                           {"onNoClicked", &DialogUI::onNoClicked},
                                           {"onEneryClicked", &EnergyDialogUI::onEneryClicked},
                                           {"onFackBookClicked", &EnergyDialogUI::onFackBookClicked}},
                                          pictures("ui2d/", {"scene/Depot"})};

EnergyDialogUI::EnergyDialogUI(DialogContent content) : DialogUI(std::move(content)) {
    loadResources(Layout.pictures);
}

void EnergyDialogUI::build() {
    Layout.build(*this);
    _heading->show(LTString(content().title));
    // Must come before arrange(), which shows the package button only if a package was found.
    _package = largerTank();
    arrange();
    setFaceBookText();
    // The callback lets the invitation text be set again while the dialog is open, as the bonus it
    // mentions may change.
    if (Implementor::isSupported()) Implementor::onOpenEngryDialog({this, &EnergyDialogUI::setFaceBookText});
    showFuel();
}

void EnergyDialogUI::dispose() {
    // Reports the closing only if build() has reported the opening, and only once, even if
    // dispose() is called again.
    if (isBuilt() && !disposed() && Implementor::isSupported()) Implementor::onCloseEngryDialog();
    DialogUI::dispose();
}

// Lines up the visible buttons without gaps, and fits the height of the background to them.
void EnergyDialogUI::arrange() {
    _energy->setVisible(_package != nullptr);
    _invite->setVisible(!Configuration::isAndroidCN() && Configuration::serverSetting.enable_facebook_invite);
    // Layout units: the first visible button is at 200 and each further one 73 lower. With two
    // buttons they are at 200 and 273, y ends at 346, and the background reaches down to 353. Its
    // own position is subtracted to turn that edge into a height.
    double y = 200;
    for (const auto& button : {_energy, _refill, _invite}) {
        button->rectContribute = button->visible();
        if (button->visible()) button->setY(getAdaptY(std::exchange(y, y + 73)));
    }
    const double height = y + 7 - getAntiAdaptY(_background->y());
    setPlateHeight(*_background, *_steel, height);
    _background->setHeight(getAdaptY(height));
}

void EnergyDialogUI::setFaceBookText() {
    // Once the bonus has been received, the text has no placeholder, so the amount passed below
    // doesn't appear.
    const bool rewarded = SocialAccount::instance()->isFacebookInviteBonusReceived;
    const std::string bonus = "+" + std::to_string(Configuration::serverSetting.facebook_invite_energy);
    _inviteText->show(LTString("FACEBOOK_INVITE") + (rewarded ? " " : " #{diamond}"),
                      {{"diamond", {bonus, "number.fuel"}}});
}

void EnergyDialogUI::update(double dt) {
    showFuel();
    DialogUI::update(dt);
}

void EnergyDialogUI::showFuel() {
    const auto& gauge = fuel().energyPrice;
    const bool hasRoom = gauge && gauge->energy_current < gauge->energy_max;  // gifts may exceed the maximum
    _refill->setEnabled(hasRoom);
    if (!hasRoom) {
        // Forgets what was shown, because the texts below replace it. Otherwise, when fuel is used
        // while the price stays the same, the button would keep saying that the tank is full.
        _last_time.clear();
        _price.reset();
        _message->show(LTString("ENERGY_FULL_CONTENT"));
        return _refillText->show(LTString("ENERGY_FULL_TANK"));
    }
    // A sale may begin or end while the dialog is open, so the price is updated.
    if (const uint32_t price = fuel().refillPrice(); std::exchange(_price, price) != price) {
        _refillText->show(LTString("ENERGY_CLICK_DIAMOND"),
                          {{"diamond", {price, "number.diamond", LTOptions("NUMBER_COLOR_BLACK")}}});
    }
    // Compares the formatted text rather than the milliseconds, so the message is set only when
    // the visible time changes.
    const std::string time = Labels::getShowTimeString(fuel().energyResumeTime.value_or(0));
    if (std::exchange(_last_time, time) != time) {
        _message->show(LTString("ENERGY_CLICK_TIME"),
                       {{"time", {time, "T26", LTOptions("COLOR_GREEN")}}, {"energy", {1, "number.fuel"}}});
    }
}

void EnergyDialogUI::onEneryClicked() {
    // _package can't be null here, since arrange() hides the button without one.
    Links::showExtraPackageDialog(*_package);
    views().destoryThisDialog(this);
}

void EnergyDialogUI::onFackBookClicked() {
    Social::inviteFriend();
    views().destoryThisDialog(this);
}
