/*
 * Shows a hall of fame as a list of cards, for players or for legions, as `_ofLegions` decides.
 * getTopListData asks HOFManager for the matching list, and showCards then shows either a notice
 * or the cards. The cards are made by index from the manager's list, so that list must be there
 * before initList runs. A click passes the id of the card to the leaderboard that hosts this view.
 */
#include "screens/rankings/HOFContentUI.h"

#include <chrono>

#include "content/ResourceController.h"
#include "data/PlayerCodes.h"
#include "game/rankings/HOFManager.h"
#include "net/ServerLog.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/rankings/LeaderBoardUI.h"
#include "shell/Configuration.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

// Gives the date in UTC without leading zeros and drops the time of day: 86400 gives "1970.1.2".
std::string getDateString(uint32_t secondsSince1970) {
    using namespace std::chrono;
    const year_month_day date(floor<days>(sys_seconds(seconds(secondsSince1970))));
    return std::to_string(int(date.year())) + "." + std::to_string(unsigned(date.month())) + "." +
           std::to_string(unsigned(date.day()));
}

}  // namespace

// A card for a player or a legion. Both public constructors first run the private one, which
// builds the layout, so `_name` and the other views exist when their own bodies start.
class HOFContentUI::Card : public Scroll2DListUI {
public:
    explicit Card(const XMO_SinglePersonInfo& player)
        : Card(player.PlayerID, player.hof_ticket_person, player.GetInTimeStamp) {
        // On this platform, all players get the same flag, whatever their nation.
        const bool oneFlagForAll = Configuration::PACKAGE_PLATFORM() == num(PLATFORM_SDK_TYPE::PF_TRELLAN);
        const std::string flag = oneFlagForAll ? "XB" : shippedFlag(player.Nation);
        // The only flag that isn't rectangular gets no frame.
        find("icon_flag_rect")->setVisible(flag != "NP");
        find<UIImage2D>("icon_personal_flag")->setFileName("hof/country/" + flag);
        showPlayerName(*_name, data_id, player.NickName);
    }

    explicit Card(const XMO_ArmyInfo& legion)
        : Card(legion.ArmyID, legion.hof_ticket_army, legion.GetInTimeStamp) {
        // Begins with the plain ArmyFlag, which the first new icon replaces as a whole. If there
        // is no new icon, the error is logged, and the card still appears with ArmyFlag.
        XMO_Army_Icon icon;
        icon.army_icon = legion.ArmyFlag;
        if (legion.new_army_icon.empty())
            ServerLog::pushLog(ServerLog::TYPE_ERROR, "loadLegionIcon", "XMO_ArmyInfo.new_army_icon is 0!");
        else
            icon = *legion.new_army_icon.front();
        // An icon with a shape is shown without the background and is placed 12 units off its
        // position in the layout.
        if (icon.shape != 0) {
            find("icon_bg")->setVisible(false);
            const auto emblem = find("emblem");
            emblem->setAlignPointY(emblem->alignPointY() - 12);
        }
        find("icon_line")->setVisible(false);
        find<UILegionIcon>("icon_legion_flag")->loadLegionIcon(&icon, "150", data_id);
        showLegionName(*_name, data_id, legion.ArmyName);
    }

    static const ScreenLayout Layout;

private:
    // The id becomes the `data_id` that onListClicked passes to the host.
    Card(uint32_t id, uint32_t tickets, uint32_t since) : Scroll2DListUI(id, 0) {
        Layout.build(*this);
        HOFManager::setTicket(*find("hof"), tickets);
        find<UIText>("time")->show(LTString("INTO_HALL_TIME") + LTString("COLON") + getDateString(since));
    }

    Ref<UIText> _name;
};

const ScreenLayout HOFContentUI::Card::Layout{LayoutName{"leaderboard_hof"}.row("card"),
                                              {{"name", &Card::_name}}};

const ScreenLayout HOFContentUI::Layout{LayoutName{"leaderboard_hof"},
                                        {{"Hof_null_group", &HOFContentUI::_empty},
                                         {"Hof_list_group", &HOFContentUI::_filled},
                                         {"onListClicked", &HOFContentUI::onListClicked}}};

// The list gets the window's height less 229, so a window 1000 high leaves 771.
HOFContentUI::HOFContentUI(LeaderBoardUI& host, bool ofLegions,
                           std::optional<PrevScrollStatus> prevScrollStatus)
    : Scroll2DUI(360, 312, 3, 938, static_cast<uint32_t>(uiWindow().windowSize().y) - 229, prevScrollStatus),
      _host(host),
      _ofLegions(ofLegions) {
    Layout.build(*this);
}

void HOFContentUI::getTopListData() {
    // One callback serves both requests, since showCards checks `_ofLegions` again.
    const Callback<> show{this, &HOFContentUI::showCards};
    _ofLegions ? HOFManager::instance()->getArmyList(show) : HOFManager::instance()->getPersonList(show);
}

void HOFContentUI::showCards() {
    const HOFManager& hall = *HOFManager::instance();
    const size_t count = _ofLegions ? hall.showArmyList().size() : hall.showPersonList().size();
    // Completes the text keys: "LEGION" gives "HALL_NULL_LEGION_TIPS" and
    // "HALL_OF_FAME_LEGION_TIPS".
    const std::string who = _ofLegions ? "LEGION" : "PERSONAL";
    // An empty hall gets only the notice and its icon, and the list isn't started.
    if (count == 0) {
        _empty->setVisible(true);
        _empty->find(_ofLegions ? "legion_icon" : "personal_icon")->setVisible(true);
        _empty->find<UIText>("Hof_null_tips")->show(LTString("HALL_NULL_" + who + "_TIPS"));
        return;
    }
    _filled->setVisible(true);
    _filled->find<UIText>("Hof_tips")->show(LTString("HALL_OF_FAME_" + who + "_TIPS"));
    initList(0, count, 10);
}

Ref<Scroll2DListUI> HOFContentUI::creatListItem(uint32_t index) {
    // The index refers to the same list whose size showCards gave to initList.
    const HOFManager& hall = *HOFManager::instance();
    return _ofLegions ? make<Card>(*hall.showArmyList().at(index))
                      : make<Card>(*hall.showPersonList().at(index));
}

void HOFContentUI::onListClicked(Card& card) {
    // The id is a legion's or a player's, depending on `_ofLegions`, so the host's method must
    // match it.
    _ofLegions ? _host.enterHofLegionInfoMode(card.data_id) : _host.enterHofPersonInfoMode(card.data_id);
}
