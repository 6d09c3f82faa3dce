// What the lobby does together with the managers and the 3D world.
#include "lobby/Lobby.h"
#include "runtime/base/Error.h"

void ExhibitionUI::enterMainUI() { Lobby(*this).enterPage(MainPage); }
void ExhibitionUI::enterStoreUI(uint32_t mode, Id sub_model_id) { enterStoreSpecialUI(mode, sub_model_id); }
void Lobby::placeTab(std::string_view, UIView&) { unbuilt("ExhibitionUI.onEnterPatternUICompleted"); }
void Lobby::switchWorld(PageKind::World) { unbuilt("ExhibitionUI.addWorldToScene"); }
uint32_t ExhibitionUI::upgradeButtonNumber() const { return unbuilt("ExhibitionUI.upgradeButtonNumber"), 0; }
void ExhibitionUI::loadGameResultFrameUI(Ref<GameResultInfo>) {
    unbuilt("ExhibitionUI.loadGameResultFrameUI");
}
void ExhibitionUI::enterGameResultFrameUI(Ref<GameResultInfo>) {
    unbuilt("ExhibitionUI.enterGameResultFrameUI");
}
void ExhibitionUI::enterMyShowRoomUI(uint32_t) { unbuilt("ExhibitionUI.enterMyShowRoomUI"); }
void ExhibitionUI::enterExclamationUI(uint32_t, Id) { unbuilt("ExhibitionUI.enterExclamationUI"); }
void ExhibitionUI::enterAchievementDialogUI(Ref<AchievementInfo>) {
    unbuilt("ExhibitionUI.enterAchievementDialogUI");
}
void ExhibitionUI::enterPackageSale(Id) { unbuilt("ExhibitionUI.enterPackageSale"); }
void ExhibitionUI::enterPersonalInfoUI(uint32_t) { unbuilt("ExhibitionUI.enterPersonalInfoUI"); }
void ExhibitionUI::enterLegionInfoUI(uint32_t, uint32_t) { unbuilt("ExhibitionUI.enterLegionInfoUI"); }
void ExhibitionUI::enterLandWarArmyListDetailInfoUI(uint32_t, uint32_t, uint32_t) {
    unbuilt("ExhibitionUI.enterLandWarArmyListDetailInfoUI");
}
void ExhibitionUI::enterCardActivityUI(uint32_t) { unbuilt("ExhibitionUI.enterCardActivityUI"); }
void ExhibitionUI::enterQuestUI(uint32_t) { unbuilt("ExhibitionUI.enterQuestUI"); }
void ExhibitionUI::enterSignInUI(Id, Id) { unbuilt("ExhibitionUI.enterSignInUI"); }
void ExhibitionUI::onSalesPromotionGot(const SaleInfo&) { unbuilt("ExhibitionUI.onSalesPromotionGot"); }
void ExhibitionUI::setSales(uint32_t, uint32_t) { unbuilt("ExhibitionUI.setSales"); }
void ExhibitionUI::showSale(Id, Id, Id) { unbuilt("ExhibitionUI.showSale"); }
void ExhibitionUI::showExtraPackageDialog(const DB_PACKAGE_SHOW_INFO_212&) {
    unbuilt("ExhibitionUI.showExtraPackageDialog");
}
void ExhibitionUI::showIAPTank() { unbuilt("ExhibitionUI.showIAPTank"); }
void ExhibitionUI::onBuyMerchandiseSucceed() { unbuilt("ExhibitionUI.onBuyMerchandiseSucceed"); }
void ExhibitionUI::onBuyMerchandiseFailed(const std::string&) {
    unbuilt("ExhibitionUI.onBuyMerchandiseFailed");
}
void ExhibitionUI::addWorldToScene(bool, bool) { unbuilt("ExhibitionUI.addWorldToScene"); }
void ExhibitionUI::addPhotoWorldToScene(uint32_t, uint32_t, uint32_t, uint32_t, uint32_t) {
    unbuilt("ExhibitionUI.addPhotoWorldToScene");
}
void ExhibitionUI::removePhotoWorldFromScene() { unbuilt("ExhibitionUI.removePhotoWorldFromScene"); }
void ExhibitionUI::removeWorldFromScene() { unbuilt("ExhibitionUI.removeWorldFromScene"); }
void ExhibitionUI::settank(uint32_t) { unbuilt("ExhibitionUI.settank"); }
void ExhibitionUI::setTankSkin(uint32_t) { unbuilt("ExhibitionUI.setTankSkin"); }
void ExhibitionUI::setpattern(uint32_t) { unbuilt("ExhibitionUI.setpattern"); }
void ExhibitionUI::setdecal(uint32_t) { unbuilt("ExhibitionUI.setdecal"); }
void ExhibitionUI::setComposedPattern(uint32_t) { unbuilt("ExhibitionUI.setComposedPattern"); }
void ExhibitionUI::checkGettingFreeEnergy() { unbuilt("ExhibitionUI.checkGettingFreeEnergy"); }
void ExhibitionUI::showExclamationButton() { unbuilt("ExhibitionUI.showExclamationButton"); }
