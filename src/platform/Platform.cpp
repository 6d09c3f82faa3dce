/*
 * Passes the game's calls on to the SDK of the app store company whose edition is running. The
 * edition and its SDK object are chosen once, on first use, from PACKAGE_PLATFORM(), and kept in
 * one shared object. Feature questions look only at the edition's switches. Most other calls go
 * through supported(), so without a supported SDK commands do nothing and queries return false or
 * an empty text; pay() reports a failure instead.
 */
#include "platform/Platform.h"

#include "platform/IAP.h"
#include "platform/PlatformImp.h"
#include "shell/Configuration.h"

namespace {

// The edition and its SDK. Kept when the game returns to the splash screen.
struct Chosen : OnDemand<Chosen> {
    // Members are initialized in the order of their declaration, and the SDK object is made from
    // `edition`, so `edition` has to come first. Both are null if the platform has no edition.
    const StoreEdition* const edition = StoreEdition::of(Configuration::PACKAGE_PLATFORM());
    const std::unique_ptr<PlatformImp> _implementor = edition ? PlatformImp::of(*edition) : nullptr;
};

bool has(StoreEdition::Switch feature) {
    const StoreEdition* edition = Chosen::instance()->edition;
    return edition && edition->switches & feature;
}

PlatformImp* implemented() { return Chosen::instance()->_implementor.get(); }
// Null if there is no SDK object, or if the object says that it isn't supported.
PlatformImp* supported() { return implemented() && implemented()->isSupport() ? implemented() : nullptr; }

}  // namespace

bool Platform::haveSwitchAccount() { return has(StoreEdition::SwitchAccount); }
bool Platform::haveLogout() { return has(StoreEdition::Logout); }
bool Platform::haveQuitUI() { return has(StoreEdition::QuitUI); }
bool Platform::useChannelLogoFirst() { return has(StoreEdition::LogoFirst); }
bool Platform::useChannelLogoDelay() { return has(StoreEdition::LogoDelay); }
bool Platform::useWithLocalLogo() { return has(StoreEdition::LocalLogo); }
bool Platform::usesubmitExendData() { return has(StoreEdition::ExtendData); }
bool Platform::useUploadUserInfo() { return has(StoreEdition::UserInfo); }

// --- The store's account ---

void Platform::preCallNative() {
    // This call and init() use implemented(), so they reach the SDK even while isSupport() is
    // false.
    if (auto* firm = implemented()) firm->preCallNative();
}
void Platform::init() {
    if (auto* firm = implemented()) firm->init();
}
void Platform::login() {
    if (auto* firm = supported()) firm->login();
}
void Platform::logout() {
    if (auto* firm = supported()) firm->logOut();
}
void Platform::switchAccount() {
    if (auto* firm = supported()) firm->switchAccount();
}
void Platform::quit() {
    if (auto* firm = supported()) firm->quit();
}

bool Platform::InitSuccess() { return supported() && supported()->bInitSucess; }
bool Platform::LoginSuccess() { return supported() && supported()->bLoginSucess; }
void Platform::setLoginSuccess(bool signedIn) {
    if (auto* firm = supported()) firm->bLoginSucess = signedIn;
}
bool Platform::ToBeSwitch() { return supported() && supported()->bToBeSwitch; }
void Platform::setToBeSwitch(bool wanted) {
    if (auto* firm = supported()) firm->bToBeSwitch = wanted;
}
std::string Platform::open_id() { return supported() ? supported()->open_id : ""; }
std::string Platform::getAccountInfo() { return supported() ? supported()->getAccountInfo() : ""; }

// --- Payments ---

void Platform::pay(const Order& order) {
    // Without an SDK no result would follow, so the purchase is ended here through the callback
    // that IAP::androidCnPurchase() has stored beforehand.
    supported() ? supported()->pay(order) : IAP::fail("STORE_MERCHANDISE_ALERT");
}
void Platform::finishPay(const std::string& data) {
    // The edition's own entry decides what is called with the data; ownedPay() and
    // submitExtendData() work the same way.
    if (auto* firm = supported()) firm->call(firm->edition.finishPay, data);
}
void Platform::ownedPay(const std::string& url) {
    if (auto* firm = supported()) firm->call(firm->edition.ownedPay, url);
}
bool Platform::gamePaying() { return supported() && supported()->bGamePaying; }
void Platform::setGamePaying(bool paying) {
    if (auto* firm = supported()) firm->bGamePaying = paying;
}

// --- During the game ---

void Platform::update() {
    if (auto* firm = supported()) firm->update();
}
void Platform::showFloatView() {
    // InitSuccess() is true only with a supported SDK, so the pointer needs no check of its own.
    if (InitSuccess()) supported()->showFloatView();
}
void Platform::hideFloatView() {
    if (InitSuccess()) supported()->hideFloatView();
}
void Platform::doAddictionQuery() {
    if (auto* firm = supported()) firm->doAddictionQuery();
}
void Platform::onAntiAddiction(const XMO_Anti_Addiction& verdict) {
    if (auto* firm = supported()) firm->onAntiAddiction(verdict);
}
void Platform::submitExtendData(const RoleData& role) {
    if (auto* firm = supported()) firm->call(firm->edition.submitExtendData, role);
}
void Platform::uploadUserinfo(const std::vector<std::string>& texts) {
    if (auto* firm = supported()) firm->uploadUserinfo(texts);
}
