/*
 * Requests a list of legions and shows it as rows that open a legion's details. A search doesn't
 * change the current page: `onSearchClicked` stores the term in the lobby's memory and lets the
 * host build a new page, whose `onBuilt` reads the term and sends the matching request. The answer
 * goes to `showList`, which keeps it in `_found` for `creatListItem` and then clears the term.
 */
#include "screens/legion/LegionSearchUI.h"

#include "game/legion/Corps.h"
#include "game/legion/LegionRequests.h"
#include "game/player/InputChecks.h"
#include "game/player/LobbyMemory.h"
#include "lobby/DialogOpeners.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LegionBoard.h"
#include "screens/kit/People.h"
#include "screens/legion/LegionPageHelpers.h"
#include "screens/legion/MyLegionMainUI.h"
#include "ui/widgets/native/UILegionIcon.h"
#include "ui/widgets/text/UIInputText.h"

namespace {

constexpr uint32_t RowHeight = 63, SearchBarHeight = 88;

class LegionSearchListUI : public Scroll2DListUI {
public:
    // The legion's id goes to the base class as the row's `data_id`, which `onLegionClicked` later
    // uses to open the right legion.
    LegionSearchListUI(const XMO_Army_List_armies_info& legion, uint32_t index)
        : Scroll2DListUI(legion.army_id, index) {
        Layout.build(*this);
        showLegionName(*find<UIText>("list_name_text"), legion.army_id, legion.army_name);
        // The count turns red when the legion is full, for example at 50/50.
        find<UIText>("list_member_text")
            ->showIn(legion.total_member == legion.limit_member ? "COLOR_RED" : "COLOR_APRICOT",
                     std::to_string(legion.total_member) + "/" + std::to_string(legion.limit_member));
        find<UIText>("list_ranking_text")->show(legion.total_exploit);
        showBadge(*find<UILegionIcon>("list_flag"), legion.new_army_icon, "30", legion.army_id);
        if (legion.army_id == Corps::id()) find<UIImage2D>("plate")->setFileName("kit/Row_Dark_Own");
    }
    static const ScreenLayout Layout;
};
const ScreenLayout LegionSearchListUI::Layout{LayoutName{"legion_search_list"}, {}};

}  // namespace

const ScreenLayout LegionSearchUI::Layout{LayoutName{"legion_search"},
                                          {{"search_text/input", &LegionSearchUI::_keyword},
                                           {"onSearchClicked", &LegionSearchUI::onSearchClicked},
                                           {"onLegionClicked", &LegionSearchUI::onLegionClicked}}};

// The list gets the page's height minus the search bar's 88 units, so a change to the bar's height
// in the layout must be matched in `SearchBarHeight`.
LegionSearchUI::LegionSearchUI(MyLegionMainUI& host)
    : Scroll2DUI(RowHeight, LegionPageWidth, 1, LegionPageWidth, legionPageHeight() - SearchBarHeight),
      _host(host) {
    Layout.load(*this);
}

void LegionSearchUI::onBuilt() {
    // The exchange sets the flag and returns its old value, so the adviser is tried only on the
    // first visit. The flag is set even if the helper then decides to show nothing.
    if (!std::exchange(lobbyMemory().search_first_army, true)) showFirstJoinArmyAvatar("AVATAR_FIRST_ARMY_5");
    const std::string& keyword = lobbyMemory().search_key;
    _keyword->setDefaultTextFormat({.size = 24, .rgb = 0xEAE8D6});
    _keyword->textField()->setRestrict(InputChecks::INPUT_LIMIT);
    _keyword->textField()->setMaxChars(16);
    _keyword->textField()->setText(keyword);
    find<UIText>("search_title")->show(LTString("ARMY_SEARCH_LEGION") + LTString("COLON"));

    using namespace ops;
    const AnswerCallback<XMO_Army_List> show{this, &LegionSearchUI::showList};
    // Without a term the general list is requested, otherwise the legions that match it. Both
    // answers arrive in `showList`.
    keyword.empty() ? GameDataManager::requestData<ARMY_LIST_TYPE>(ARMY_LIST_TYPE::of(), show)
                    : GameDataManager::requestData<ARMY_SEARCH_TYPE>(ARMY_SEARCH_TYPE::of(keyword), show);
    enterOwnLegionOnJoining(*this);
}

// The order matters. `_found` must be set before `initList`, as the rows are made from it, and the
// term may be cleared only after the check for "Null_Bg", which appears for a search without
// results but not for an empty general list. Once the term is cleared, the next visit to this page
// starts with the general list again.
void LegionSearchUI::showList(const Ref<XMO_Army_List>& list) {
    _found = list;
    find("Null_Bg")->setVisible(list->armies.empty() && !lobbyMemory().search_key.empty());
    initList(0, list->armies.size());
    lobbyMemory().search_key.clear();
}

Ref<Scroll2DListUI> LegionSearchUI::creatListItem(uint32_t index) {
    return make<LegionSearchListUI>(*_found->armies[index], index);
}

void LegionSearchUI::onSearchClicked() {
    const std::string keyword = _keyword->textField()->text();
    // A rejected term is not stored, so the page and its current list stay as they are.
    if (InputChecks::checkSearchLegal(keyword) != InputChecks::KEYWORD_LEGAL)
        return alert("ARMY_SEARCH_KEYWORD_LONG");
    lobbyMemory().search_key = keyword;
    // The host removes this page and builds its successor during this call, so nothing here may
    // use the page afterwards.
    _host.setShowView();
}

void LegionSearchUI::onLegionClicked(Scroll2DListUI& row) {
    enterLegionInfoUI(row.data_id, LEGION_INFO_TYPE::SCORE);
}
