/*
 * Fills labels and pictures with the data of players, legions and tanks, for the screens that show
 * them. Names go through HOFManager, which colours them, and are cut to the label. showRank() and
 * showTank() hide their picture for an unknown id and report this, so that the caller can leave
 * out what belongs to it.
 */
#include "screens/kit/People.h"

#include "data/PlayerCodes.h"
#include "data/rows/PlayerRows.h"
#include "game/matching/BattleManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/rankings/HOFManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TankPhoto.h"
#include "ui/widgets/native/UILegionIcon.h"
#include "ui/widgets/text/UIText.h"

namespace {

// `set` is one of two HOFManager functions, which must keep the same signature. Each text that
// showFitted() tries goes through `set`, so a cut name has the same look as a full one.
void showName(decltype(HOFManager::setArmyName)& set, UIText& label, uint32_t id, const std::string& name,
              uint32_t show_type) {
    const LTOptions look{label.xml("ltColor"), label.xml("ltAlign"), "FONT_MIX"};
    showFitted(label, name, [&](const std::string& text) {
        set(show_type, label, id, text, label.xml("ltSize"), look, {});
    });
}

}  // namespace

void showPlayerName(UIText& label, uint32_t role_id, const std::string& name, uint32_t show_type) {
    showName(HOFManager::setPlayerNickName, label, role_id, LTName(name), show_type);
}

void showLegionName(UIText& label, uint32_t army_id, const std::string& name, uint32_t show_type) {
    showName(HOFManager::setArmyName, label, army_id, name, show_type);
}

namespace {

// Returns the colour of the cloth behind an emblem, so that it matches the emblem's background.
const char* clothColorOf(uint32_t background) {
    // Backgrounds without a case of their own, such as 126, get the green cloth.
    switch (background) {
        case 121:
        case 124:
            return "Red";
        case 122:
            return "Blue";
        case 123:
        case 125:
            return "Rust";
        case 127:
            return "Violet";
        case 128:
            return "Gold";
        case 129:
            return "Night";
        default:
            return "Green";
    }
}

}  // namespace

void showBadge(UILegionIcon& icon, const std::vector<Ref<XMO_Army_Icon>>& badges, const char* size,
               uint32_t army_id) {
    XMO_Army_Icon badge;
    // Without a badge in the list, icon 1 is shown. The cloth then follows the default background
    // of XMO_Army_Icon.
    badge.army_icon = 1;
    if (!badges.empty()) badge = *badges.front();
    icon.loadLegionIcon(&badge, size, army_id);
    // The cloth is optional and is looked up beside the icon, so the icon must have a parent.
    if (const auto cloth = icon.parent()->find<UIImage2D>("cloth"))
        cloth->setFileName(std::string("legion/Cloth_") + clothColorOf(badge.background));
}

bool showRank(UIImage2D& shield, uint32_t rank_level) {
    // Ranks count from 1, so the size of the map is itself a valid rank.
    shield.setVisible(rank_level >= 1 && rank_level <= GameTables::ROLE_RANK_MAP().size());
    if (shield.visible()) shield.setFileName("/ui/rank/Rank_" + std::to_string(rank_level));
    return shield.visible();
}

bool showTank(UIImage2D& photo, UIText& name, uint32_t model_id, uint32_t role_id) {
    // An empty key means that the model is unknown. The label then keeps its old text.
    const std::string key = Labels::getTankNameByModelId(model_id);
    photo.setVisible(!key.empty());
    if (key.empty()) return false;
    showTankOf(photo, model_id, role_id);
    name.show(LTString(key));
    return true;
}

void jumpToStatistics(uint32_t role_id) {
    // If the check returns true, nothing is opened now. The callback enters this function again,
    // so the check is repeated before the profile opens.
    if (battles().checkInTeamAndOnMatch({&lobby(), [=] { jumpToStatistics(role_id); }})) return;
    // An id of 0 stands for no player and opens nothing.
    if (role_id) enterPersonalInfoUI(role_id, PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
}

std::string ordinal(uint32_t number) {
    const std::string digits = std::to_string(number);
    // English has four endings. Other languages have one text for all numbers.
    if (LTOption::getCurrentLanguageCode() != LTOption::CODE_EN)
        return replaceFirst(LTString("ORDINAL"), "#{number}", digits);
    constexpr const char* Endings[]{"th", "st", "nd", "rd"};
    // The tens digit decides first: 12 and 112 give "th", although they end in 2, while 22 gives
    // "nd". Last digits 0 and 4 to 9 also take the first ending.
    const bool teen = number % 100 / 10 == 1;
    return digits + Endings[teen || number % 10 > 3 ? 0 : number % 10];
}
