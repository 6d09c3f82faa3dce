/*
 * Fills the rows of ranking lists for players and for legions. The BoardRow constructor builds the
 * given layout and sets what both kinds share: plate, podium, place or badge, score and tickets.
 * The constructors of PersonListUI and LegionListUI run after it and add the name, the flag or
 * emblem and the status, so they can rely on the bound fields. placeText() and showPodium() turn a
 * place into its text and its medal step.
 */
#include "screens/kit/BoardRow.h"

#include <algorithm>

#include "game/legion/Corps.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/rankings/HOFManager.h"
#include "net/messages/PlayerMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/widgets/native/UIHeadImage2D.h"
#include "ui/widgets/native/UILegionIcon.h"

std::string placeText(uint32_t place, const std::string& unranked) {
    const uint32_t last = Configuration::serverSetting.max_toplist_rank;
    // Place 0 stands for no place. With a limit of 1000, place 1000 gives "1000" and place 1001
    // gives "1000+"; a limit of 0 means that places are shown as they are.
    if (place == 0) return unranked;
    return last == 0 || place <= last ? std::to_string(place) : std::to_string(last) + "+";
}

// Compares the place as text, so "1" lights the first step, while "12", "1000+" or the text for no
// place lights none.
void showPodium(UIView& row, const std::string& place, bool own) {
    for (const char* lit : {"1", "2", "3"}) {
        const auto step = row.find(std::string("podium_") + lit);
        step->setVisible(place == lit);
        step->find("tint")->setVisible(!own);
    }
}

const ScreenLayout BoardRow::Layout{LayoutName{},
                                    {{"plate", &BoardRow::_plate},
                                     {"ticket_bg", &BoardRow::_badge},
                                     {"list_rank_text", &BoardRow::_place},
                                     {"list_name_text", &BoardRow::_name},
                                     {"list_ranking_text", &BoardRow::_score},
                                     {"hof", &BoardRow::_tickets},
                                     {"onListClicked", &BoardRow::onListClicked}}};

// `standing` is taken by value, so moving `open` out of it leaves intact the one that the
// subclasses go on reading.
BoardRow::BoardRow(const ScreenLayout& layout, uint32_t id, bool own, Standing standing)
    : Scroll2DListUI(id, 0), _own(own), _open(std::move(standing.open)) {
    layout.build(*this);
    // The player's own row uses a second picture, so each plate picture needs a counterpart whose
    // name ends in "_Own".
    if (own) _plate->setFileName(_plate->imagename() + "_Own");
    showPodium(*this, standing.place, own);
    _badge->setVisible(!standing.badge.empty());
    if (standing.badge.empty()) {
        _place->show(standing.place);
    } else {
        // A badge takes the place of the number. The podium step stays visible for places 1 to 3,
        // but without its medal.
        _badge->setFileName(standing.badge);
        for (const char* place : {"1", "2", "3"})
            find(std::string("podium_") + place + "/medal")->setVisible(false);
    }
    _score->setText(standing.score);
    HOFManager::setTicket(*_tickets, standing.tickets.value_or(0));
}

// --- A player ---

PersonListUI::Player PersonListUI::Player::self() {
    // Call this only when the profile is loaded, since the pointer is used without a test.
    const XMO_Attribute_Info_200& profile = *me().xAttributeInfo();
    return {RoleManager::currentRoleID(), profile.nickname, profile.nationality, profile.rank_level};
}

PersonListUI::PersonListUI(const ScreenLayout& layout, const Player& player, const Standing& standing)
    : BoardRow(layout, player.id, player.id == RoleManager::currentRoleID(), standing) {
    constexpr double TicketsWidth = 90;
    showPlayerName(*_name, player.id, player.name);
    showRank(*find<UIImage2D>("list_ranking_flag"), player.rank_level);
    find<UIHeadImage2D>("list_flag")->loadHeadIcon(player.nationality, player.id);
    // Tests whether there is a ticket count, not whether it is above 0, so on a board with tickets
    // the heads stay aligned even for players who have none.
    if (const auto head = find("head"); standing.tickets)
        head->setAlignPointX(head->alignPointX() + TicketsWidth);
    // Any state other than 1 and 2 shows neither mark.
    find("online")->setVisible(player.online_state == 1);
    find("onbattle")->setVisible(player.online_state == 2);
}

// --- A legion ---

LegionListUI::LegionListUI(const ScreenLayout& layout, Look look, const Legion& legion,
                           const Standing& standing)
    : BoardRow(layout, legion.id, legion.id != 0 && legion.id == Corps::id(), standing) {
    // Indexed by `Look`, so the rows must stay in the order of that enumeration.
    static constexpr struct {
        uint32_t showType;
        const char *members, *full, *emblem;
        bool tip;
    } Looks[]{{HOFManager::ARMY_NAME_TYPE_PURPLE, "COLOR_GREEN_2", "COLOR_RED", "30", true},
              {HOFManager::ARMY_NAME_TYPE_PURPLE, "COLOR_APRICOT", "COLOR_RED", "50", false},
              {HOFManager::ARMY_NAME_TYPE_PURPLE_1, "COLOR_GREEN_2", "COLOR_GREEN_2", "30", true},
              {HOFManager::ARMY_NAME_TYPE_PURPLE_1, "COLOR_LIGHTKHAKI", "COLOR_LIGHTKHAKI", "30", true}};
    const auto& as = Looks[look];

    showLegionName(*_name, legion.id, legion.name, as.showType);
    if (look == LandListed) {
        // In layout units: the plate's minimum width, which suits most names, and its margins before and
        // after the name.
        constexpr double Least = 200, Before = 14, After = 24;
        // The name must be set before this, because the plate is fitted to its measured width. A
        // text 180 wide needs 14 + 180 + 24 = 218; one of 100 needs 138 and gets the minimum of
        // 200.
        const bool famous = HallOfFame::current().isHOFArmy(legion.id);
        find(famous ? "nameplate" : "fameplate")->setVisible(false);
        find<UIImage2D>(famous ? "fameplate" : "nameplate")
            ->setXmlWidth(std::max(Least, Before + _name->textWidth() + After));
    }
    showBadge(*find<UILegionIcon>("list_flag"), legion.icons, as.emblem, legion.id);
    find<UIText>("list_member_text")
        ->showIn(legion.members == legion.limit ? as.full : as.members,
                 std::to_string(legion.members) + "/" + std::to_string(legion.limit));
    // The hint gives way to tickets: it appears if the look has one and the legion has no tickets
    // or no count at all.
    find("list_tips")->setVisible(as.tip && standing.tickets.value_or(0) == 0);
}
