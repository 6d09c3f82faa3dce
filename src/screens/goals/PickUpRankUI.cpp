/*
 * Fills the ranking tab and the reward table from answers of the event manager. The ranking is
 * requested unless the event is closed or has not started, and its answer is kept for the rows,
 * which are created by index later. During the event the podium heads a scrolling list with the
 * player's own line; after it the podium stands alone with the final place. The reward table joins
 * ranges of places with their rewards. Both views put their content together in the callback, not
 * in the constructor.
 */
#include "screens/goals/PickUpRankUI.h"

#include "content/ResourceController.h"
#include "data/PlayerCodes.h"
#include "game/goals/PickUpEventManager.h"
#include "game/player/RoleManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/goals/CollectionParts.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "ui/widgets/native/UIHeadImage2D.h"

using enum PICKUP_EVENT_STAGE;
using collection::stage;

namespace {

using Collector = XMO_PickUp_Active_Toplist_Element;

// Splits the ranking: entries 0 to 2 go to the podium, and the list begins at entry 3.
constexpr size_t OnThePodium = 3;
constexpr double PodiumHeight = 325;

const ScreenLayout Podium{LayoutName{"pick_up_rank_first"}, {}};
const ScreenLayout ListRow{LayoutName{"pick_up_rank_list"}, {}};
const ScreenLayout RangeRow{LayoutName{"fifth_reward_list"}.row("range"), {}};

std::string getMaxSerial(uint32_t serial) {
    // Place 0 and places above 10,000 share one text: 10,000 is shown as "10000", while 0 and
    // 10,001 become "10000+".
    return serial == 0 || serial > 10'000 ? "10000+" : std::to_string(serial);
}

// Shows a player of the ranking. Unlike on other pages, members of the hall of fame are not highlighted.
void showCollector(UIView& button, const Collector& entry) {
    // onSelect() reads this value back as a uint32_t to open the player's page, so the type stored
    // here must match.
    button.param1 = entry.role_id;
    showFitted(*button.find<UIText>("name"), LTName(entry.nickname));
    button.find<UIText>("collection")->show(entry.collection);
}

// Fills a line of the list. The place comes as text because the player's own line shortens it,
// while the rows print it in full.
void showLine(UIView& button, const Collector& entry, const std::string& place) {
    showCollector(button, entry);
    button.find<UIText>("index")->show(place);
    showRank(*button.find<UIImage2D>("rank"), entry.rank_level);
    button.find<UIHeadImage2D>("flag")->loadHeadIcon(entry.nationality, entry.role_id);
}

}  // namespace

const ScreenLayout PickUpRankUI::Layout{
    LayoutName{"pick_up_rank"},
    {{"my_list", &PickUpRankUI::_ownLine}, {"onSelect", &PickUpRankUI::onSelect}}};

PickUpRankUI::PickUpRankUI() : Scroll2DUI(58, 938, 1, 938, 455) {
    Layout.build(*this);
    // These stages have no ranking to show, so a tip takes its place and no request is sent.
    if (stage() == CLOSE || stage() == NEXT)
        showTip("EVENT_PICKUP_RANK_NOTSTART");
    else
        pickUpEvent().getPickUpEventTopList({this, &PickUpRankUI::initView});
}

void PickUpRankUI::showTip(const char* key) {
    find("empty")->setVisible(true);
    find<UIText>("empty/tip_text")->show(LTString(key));
}

void PickUpRankUI::initView(const Ref<XMO_PickUp_Active_Toplist>& list) {
    // Must be set before initList() and addPodium(), since the rows and the podium read their
    // entries from it.
    _topList = list;
    // An empty ranking ends here, with a tip instead of an empty podium.
    if (list->toplist.empty()) return showTip("EVENT_PICKUP_RANK_NOT_DATA");
    if (stage() == START) {
        scrollbar().setVisible(true);
        // The number of rows leaves out the podium: 50 players give 47 rows. The inner minimum
        // keeps the unsigned subtraction from wrapping, so 2 players give 0 rows.
        initList(0, list->toplist.size() - std::min(list->toplist.size(), OnThePodium), PodiumHeight);
        addPodium(*scrollbar().content());
        setMyListShow();
    } else if (stage() == END) {
        find("title_layer")->setVisible(true);
        find<UIText>("serial_text")
            ->show(LTString("EVENT_PICKUP_RANK_YOURRANK") + getMaxSerial(list->cur_serial));
        addPodium(*find<UIViewContainer2D>("down_layer"));
    }
}

void PickUpRankUI::addPodium(UIViewContainer2D& parent) {
    const auto podium = Podium.make();
    // With fewer than three players, the remaining places are not filled or made visible.
    for (size_t place = 0; place < std::min(_topList->toplist.size(), OnThePodium); ++place) {
        const Collector& entry = *_topList->toplist[place];
        const auto button = podium->find("rank_item_" + std::to_string(place + 1));
        button->setVisible(true);
        showCollector(*button, entry);
        button->find<UIImage2D>("flag")->setFileName("hof/country/" + shippedFlag(entry.nationality));
    }
    podium->rectContribute = false;
    parent.addChild(podium);
}

void PickUpRankUI::setMyListShow() {
    const XMO_PickUp_Active_Toplist& list = *_topList;
    // Packs the player's own values into an entry like those of the list, so that showLine() can
    // draw both. The order of the arguments has to follow the fields of the entry.
    const auto own = make<Collector>(roles().currentRoleID(), list.cur_nickname, list.cur_nationality,
                                     list.cur_rank_level, list.cur_serial, list.cur_collection);
    showLine(*_ownLine, *own, getMaxSerial(list.cur_serial));
    _ownLine->setVisible(true);
}

Ref<Scroll2DListUI> PickUpRankUI::creatListItem(uint32_t index) {
    // Row 0 is the fourth player: it reads toplist[3] and is named "place_4". The row count given
    // to initList() keeps this index within the list.
    const Collector& entry = *_topList->toplist[OnThePodium + index];
    const auto row = make<Scroll2DListUI>(entry.role_id, index);
    ListRow.build(*row);
    row->setName("place_" + std::to_string(OnThePodium + index + 1));
    showLine(*row->find("select"), entry, std::to_string(entry.serial));
    return row;
}

void PickUpRankUI::onSelect(UIButton2D& player) {
    // The cast throws if the button holds another type; showCollector() sets it for the podium and
    // the rows alike.
    enterPersonalInfoUI(std::any_cast<uint32_t>(player.param1), PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
}

const ScreenLayout FifthRankingsRawardUI::Layout{LayoutName{"fifth_rank_reward"},
                                                 {{"list", &FifthRankingsRawardUI::_list}}};

FifthRankingsRawardUI::FifthRankingsRawardUI() {
    Layout.build(*this);
    pickUpEvent().getPickUpEventTopListReward({this, &FifthRankingsRawardUI::setRewardList});
}

void FifthRankingsRawardUI::setRewardList(const Ref<XMO_PickUp_Active_Toplist_Reward>& table) {
    for (const auto& range : table->rewards) {
        // Names both the row and its title, so the range from 4 to 10 becomes "range_4-10" with
        // the title "4-10".
        const std::string key = std::to_string(range->start) + "-" + std::to_string(range->end);
        const auto row = RangeRow.make("range_" + key);
        row->find<UIText>("title_text")->show("   " + key);
        for (const auto& detail : table->details) {
            // The details of the ranges come in one shared list, so it is searched for each range.
            // A range without matching details still gets a row, with no reward cells.
            if (detail->reward_id == range->reward_id)
                collection::addRewardCell(*row, detail->reward_type, detail->reward_model,
                                          detail->reward_number);
        }
        _list->appendList(row, 5);
    }
}
