/*
 * Runs the row of buttons that picks a kind of look in the loadout dialog. A refresh disables the
 * button of the selected kind and puts the worn look's picture on each, while a click turns the
 * button's name back into a kind for the dialog. Both directions rely on the order of the name
 * table.
 */
#include "screens/exterior/FightReadyFacadeButtonList.h"

#include "data/BattleCodes.h"
#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/OwnedTanks.h"
#include "screens/exterior/FightReadyMainUI.h"
#include "screens/kit/Kit.h"

using enum FIGHTREADYUI_TYPE;

namespace {

// Indexed by the kind (FIGHTREADYUI_TYPE) minus 1.
constexpr std::array<std::string_view, 4> Buttons{"button_pattern", "button_decal", "button_composed_patten",
                                                  "button_skin"};

}  // namespace

const ScreenLayout FightReadyFacadeButtonList::Layout{
    LayoutName{"fight_ready_facade_button_list"},
    {{"onButtonClicked", &FightReadyFacadeButtonList::onButtonClicked}}};

FightReadyFacadeButtonList::FightReadyFacadeButtonList(FightReadyMainUI& dialog) : _dialog(dialog) {
    Layout.build(*this);
}

UIButton2D& FightReadyFacadeButtonList::button(uint32_t kind) const {
    // Kind 0 wraps round to a huge index, for which at() throws, so callers must pass 1 to 4.
    return *find<UIButton2D>(Buttons.at(kind - 1));
}

void FightReadyFacadeButtonList::refresh() {
    // Mode 2 disables only the decal button, and mode 0 leaves them all enabled.
    for (uint32_t kind = 1; kind <= Buttons.size(); ++kind) button(kind).setEnabled(kind != mode);
    const auto tank = OwnedTanks::defaultTank();
    if (!tank) return;
    const auto showWorn = [this](FIGHTREADYUI_TYPE kind, const auto& look) {
        setDefaultIcon(num(kind), look ? look->modelID : 0, look ? look->resourcePath() : "");
    };
    showWorn(PATTERN, tank->defaultPattern());
    showWorn(DECAL, tank->defaultDecal());
    showWorn(COMPOSEDPATTERN, tank->defaultComposedPattern());
    const uint32_t skin = tank->defaultSkinID();
    // The tank's default skin counts as wearing none, so it is passed as 0 and the button shows
    // its background.
    setDefaultIcon(num(SKIN), std::cmp_equal(skin, tank->model_db->default_skin_id) ? 0 : skin,
                   TankSkinManager::getTankSkinUrl(skin));
}

void FightReadyFacadeButtonList::setDefaultIcon(uint32_t kind, uint32_t id, const std::string& url) {
    const auto icon = button(kind).find<UIImage2D>("icon");
    icon->setVisible(id != 0);
    button(kind).find("bg")->setVisible(id == 0);
    if (id) icon->loadImage(url, url);
}

void FightReadyFacadeButtonList::onButtonClicked(UIButton2D& button) {
    // The decal button is at index 1, which gives kind 2.
    const auto kind = static_cast<uint32_t>(std::ranges::find(Buttons, button.name()) - Buttons.begin()) + 1;
    // If composed patterns aren't allowed, the dialog stays on its current kind and the avatar
    // explains why.
    if (kind != COMPOSEDPATTERN || TankGroupManager::allowsComposedPatterns())
        return _dialog.setTankExteriorViewData(kind);
    GameStepManager::showAvatar("CP_POPUP_LOCKEDTIPS");
}
