/*
 * Loads and fills the hall of fame pages about one player or one legion. getTopListData() asks
 * HOFManager for the record by id and names the page's show() as the receiver. show() fills the
 * widgets and calls reveal() last, which sets the signature, subscribes to later changes of it and
 * makes the page visible. The base class holds all the signature code for both pages, and
 * _ofLegion tells it which kind of signature it deals with.
 */
#include "screens/rankings/HOFInfoContentUI.h"

#include "content/ResourceController.h"
#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "game/legion/Corps.h"
#include "game/player/GameTables.h"
#include "game/player/RoleManager.h"
#include "game/rankings/HOFManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/RankingMessages.h"
#include "screens/kit/Adviser.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/BoardRow.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/kit/TankPhoto.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

// Member rows use the row template "list_button" from the legion page's own layout, on top of what
// BoardRow binds.
const ScreenLayout MemberRow{
    BoardRow::Layout, LayoutName{"leaderboard_hof_legion_info"}.row("list_button"), {}};

// Each name is a path from the page to a UIText, such as "win/number", and has to exist in the
// page's layout.
void showFigures(UIView& page, std::initializer_list<std::pair<const char*, LTInput>> figures) {
    for (const auto& [name, figure] : figures) page.find<UIText>(name)->show(figure);
}

}  // namespace

// --- The signature ---

const ScreenLayout HOFInfoContentUI::Layout{LayoutName{},
                                            {{"signature_button", &HOFInfoContentUI::_button},
                                             {"signature", &HOFInfoContentUI::_words},
                                             {"pencil", &HOFInfoContentUI::_pencil},
                                             {"onSignatureClicked", &HOFInfoContentUI::onSignatureClicked}}};

// The button's state has to be set before resetHofSignature(), which reads it to choose the hint
// for an empty signature.
void HOFInfoContentUI::reveal(const std::string& signature, bool editable) {
    _button->setEnabled(editable);
    _pencil->setVisible(editable);
    resetHofSignature(signature);
    HOFManager::instance()->signalADChanged.add(this, &HOFInfoContentUI::onSignatureChanged);
    setVisible(true);
}

// _signature keeps the text as it came, even if it is empty and a hint is shown instead. So the
// edit dialog receives the real signature and not the hint.
void HOFInfoContentUI::resetHofSignature(const std::string& signature) {
    _signature = signature;
    const char* hint = _button->isDisabled() ? "AVATAR_EDIT_NO_TIPS" : "AVATAR_EDIT_HOF_TIPS";
    showWrapped(*_words, signature.empty() ? LTString(hint) : signature);
}

// The signal reports changes of both kinds of signature, so a page ignores those of the other
// kind. Any type except CHANGE_AD_ARMY counts as a player's: with it, a legion page compares false
// with true and returns.
void HOFInfoContentUI::onSignatureChanged(uint32_t type, const std::string& signature) {
    if ((type == HOFManager::CHANGE_AD_ARMY) != _ofLegion) return;
    resetHofSignature(signature);
    alert("MSG_TYPE_HOF_ANC_CHANGED");
}

// Only opens the dialog, with the present signature and the mode for a player or a legion. The
// text on the page changes later, when onSignatureChanged() is called.
void HOFInfoContentUI::onSignatureClicked() {
    adviseByKey("AVATAR_EDIT_HOF_TIPS", "T28",
                _ofLegion ? AvatarUI::CHANGE_HOF_LEGION_ANNOUNCEMENT_MODE
                          : AvatarUI::CHANGE_HOF_PERSONAL_ANNOUNCEMENT_MODE,
                _signature);
}

// --- A player ---

const ScreenLayout HOFPersonInfoContentUI::Layout{HOFInfoContentUI::Layout,
                                                  LayoutName{"leaderboard_hof_person_info"},
                                                  {{"player_name_text", &HOFPersonInfoContentUI::_name}}};

// The layout is built here and not in the base class, because this Layout extends the base's one
// and also binds _name.
HOFPersonInfoContentUI::HOFPersonInfoContentUI(uint32_t role_id)
    : HOFInfoContentUI(false), _role_id(role_id) {
    Layout.build(*this);
}

void HOFPersonInfoContentUI::getTopListData() {
    HOFManager::instance()->getPersonDetail(_role_id, {this, &HOFPersonInfoContentUI::show});
}

// Runs when the record has arrived. Until reveal() at the end, nothing here makes the page
// visible.
void HOFPersonInfoContentUI::show(const Ref<XMO_SinglePersonInfo>& player) {
    const std::string flag = shippedFlag(player->Nation);
    // The flag "NP" has an image view of its own and goes without the rectangle around the flag.
    find<UIImage2D>(flag == "NP" ? "country_NP_flag" : "country_flag")->setFileName("hof/country/" + flag);
    find("country_flag_rect")->setVisible(flag != "NP");
    if (GameTables::tankModel(player->default_tank_model))
        showTankOf(*find<UIImage2D>("tank_photo"), player->default_tank_model, player->PlayerID);

    showPlayerName(*_name, player->PlayerID, player->NickName);
    // Members of the hall of fame have golden names. A player who entered it after the list was fetched has a
    // black one, which needs a light background.
    find("light_plate")->setVisible(!HallOfFame::current().isHOFPlayer(player->PlayerID));
    HOFManager::setTicket(*find("hof"), player->hof_ticket_person);

    // Joins the translated label, the translated colon and the number into one text.
    const auto labelled = [](const char* key, const LTInput& value) {
        return LTString(key) + LTString("COLON") + LTNumber(value);
    };
    // ShotRate counts tenths of a percent: 873 is shown as 87.3%. Dividing by 10.0 and not by 10
    // keeps the decimal.
    showFigures(*this, {{"diamond_cup/number", player->DiamondCupCount},
                        {"person_season_cup/number", player->GoldenCupCount},
                        {"legion_season_cup/number", player->SilverCupCount},
                        {"legion_championships_cup/number", player->tank_toplist_cup},
                        {"win/number", labelled("HOF_WIN_COUNT", player->WinWarCount)},
                        {"score/number", labelled("STATS_TOTAL_SCORES", player->ScoresCount)},
                        {"destroy_avg/number", labelled("STATS_DESTROY_AVG", player->ShotRate / 10.0) + "%"},
                        {"achievement/number", labelled("HOF_ACHIEVMENT_RATE", player->AchieveCount)}});
    // Players can edit the signature on their own page only.
    reveal(player->HoFAD, player->PlayerID == RoleManager::currentRoleID());
}

// --- A legion ---

const ScreenLayout HOFLegionInfoContentUI::Layout{
    HOFInfoContentUI::Layout,
    LayoutName{"leaderboard_hof_legion_info"},
    {{"name", &HOFLegionInfoContentUI::_name}, {"content_group", &HOFLegionInfoContentUI::_scrollbar}}};

HOFLegionInfoContentUI::HOFLegionInfoContentUI(uint32_t army_id) : HOFInfoContentUI(true), _army_id(army_id) {
    Layout.build(*this);
}

void HOFLegionInfoContentUI::getTopListData() {
    HOFManager::instance()->getArmyDetail(_army_id, {this, &HOFLegionInfoContentUI::show});
}

// Fills the badge, name, figures and member list before reveal() shows the page.
void HOFLegionInfoContentUI::show(const Ref<XMO_ArmyInfo>& legion) {
    showBadge(*find<UILegionIcon>("legion_flag"), legion->new_army_icon, "80", legion->ArmyID);
    showLegionName(*_name, legion->ArmyID, legion->ArmyName);
    showFigures(*this, {{"ticket_num", legion->hof_ticket_army},
                        {"legion_vs_legion/number", legion->CurSeasonFlag},
                        {"score/number", LTNumber(legion->ScoresCount)},
                        {"legion_season_cup/number", legion->SilverCupCount},
                        {"tier_63_tank/number", legion->Tire_63_Count},
                        {"tier_53_tank/number", legion->Tier_53_Count},
                        {"tier_65_tank/number", legion->Tire_65_Count}});
    setHofLegionMembers(*legion);

    // Both conditions must hold for the same member: it is the current player, and the rank is one
    // of these three. A player who isn't in this legion's member list therefore gets a signature
    // that can't be edited.
    const auto isLeadingPlayer = [](const Ref<XMO_HoF_ArmyMember>& member) {
        using enum ARMY_ACCESS;
        return member->role_id == RoleManager::currentRoleID() &&
               (member->access == FOUNDER || member->access == AUCTIONEER || member->access == MANAGER);
    };
    reveal(legion->HoFAD, std::ranges::any_of(legion->member_list, isLeadingPlayer));
}

// Adds one row per member, in the order of the record.
void HOFLegionInfoContentUI::setHofLegionMembers(const XMO_ArmyInfo& legion) {
    // The list must be initialised before rows are appended. Its height follows the window: a
    // window height of 768 gives 374.
    _scrollbar->init(938, uiWindow().windowSize().y - 394);
    for (const auto& member : legion.member_list) {
        const PersonListUI::Player player{member->role_id, member->role_nickname, member->role_nationality,
                                          member->role_rank_level};
        // A member has no place or tickets here, so the row shows the duty where rankings show the
        // score. The callback copies the id, because `player` ends with this pass of the loop
        // while the row stays.
        const Standing duty{
            .score = LT(Corps::getDutyString(member->access), "T22", {"COLOR_LIGHTKHAKI", "ALIGN_LEFT"}),
            .open = [id = player.id] { enterPersonalInfoUI(id, PERSONAL_INFO_TYPE::NO_BACK_NO_LEIGION); }};
        _scrollbar->appendList(make<PersonListUI>(MemberRow, player, duty));
    }
}
