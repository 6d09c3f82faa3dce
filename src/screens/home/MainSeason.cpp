/*
 * Builds a strip of ranking rows from the season list in the lobby's memory. Each board becomes
 * one carousel page with a title and five slots, and slots without an entry stay as placeholders.
 * addRow() measures the slots, shortens the names together until they fit, and then sets the
 * positions and widths. The strip attaches itself to its page once its layout is built and then
 * slides its rows into view. Clicks on the three kinds of slot share one handler, which tells them
 * apart by the slot's kind.
 */
#include "screens/home/MainSeason.h"

#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "game/player/LobbyMemory.h"
#include "game/rankings/HOFManager.h"
#include "lobby/DialogOpeners.h"

#include "net/messages/SeasonMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/kit/Carousel.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"
#include "ui/animation/Juggler.h"
#include "ui/widgets/native/UIHeadImage2D.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

constexpr size_t Places = 5;
// `TitleWidth` is kept free at the left of a row for the board's title, and `BeforeName` is the
// part of a slot in front of the name.
constexpr double TitleWidth = 150, BeforeName = 60;

}  // namespace

// A place of a ranking. It is empty if `subject` is 0.
class SeasonSlot : public UIButton2D {
public:
    enum Kind { Personal, Legion, Land };

    SeasonSlot() {
        Layout.build(*this);
        // The dashes remain if neither showPlayer() nor showLegion() is called for this place.
        _text->show("--");
    }
    void showPlayer(const XMO_Thumbnail_List_individual_list_individual_info_rank_info_rank_list& entry) {
        // The id must be set before showName(), which runs the lambda at once; the lambda reads
        // `subject` from the slot. `kind` keeps its default, Personal.
        subject = entry.role_id;
        _head->loadHeadIcon(entry.role_nationality, subject);
        showName(entry.role_nickname, [this](const std::string& name) {
            HOFManager::setPlayerNickName(HOFManager::PERSONAL_NAME_TYPE_BROWN, *_text, subject, name, "T20",
                                          nameLook());
        });
    }
    // Serves both the legion boards and the land boards. It is a template so that any entry type
    // with the army's id, name and icon list will do.
    template <class Entry>
    void showLegion(Kind board, const Entry& entry) {
        kind = board;
        callbackFuncName = board == Legion ? "onSeasonLegionClicked" : "onSeasonLandClicked";
        subject = entry.army_id;
        // The icon comes as a list of which only the first element is used. An empty list gives a
        // default icon.
        XMO_Army_Icon icon = entry.new_army_icon.empty() ? XMO_Army_Icon() : *entry.new_army_icon[0];
        _emblem->loadLegionIcon(&icon, "30", subject);
        showName(entry.army_name, [this](const std::string& name) {
            HOFManager::setArmyName(HOFManager::ARMY_NAME_TYPE_PURPLE_2, *_text, subject, name, "T20",
                                    nameLook());
        });
    }
    void cutName(size_t limit) {
        // The cut starts from the full name each time, not from the text last shown, so different
        // limits can be tried in turn. An empty place has no `_show` and keeps its dashes.
        if (_show) _show(shortened(_name, limit));
    }
    // Depends on the text shown at the moment, so it has to be read again after each cut.
    double naturalWidth() const { return BeforeName + _text->width(); }
    void place(size_t index, double x, double width) {
        // `index` counts from 0. The first three places get the light yellow colour, and the
        // number shown is one higher: index 2 is shown as 3 in yellow, index 3 as 4 in khaki.
        _index->showIn(index < 3 ? "COLOR_LIGHTYELLOW" : "COLOR_LIGHTKHAKI", index + 1);
        setX(x);
        setWidth(width);
        _pressed->setXmlWidth(width);
    }

    static const ScreenLayout Layout;
    Kind kind = Personal;
    uint32_t subject = 0;  // the id of the player or legion

private:
    void showName(const std::string& name, std::function<void(const std::string&)> show) {
        _name = name;
        _show = std::move(show);
        _show(name);
    }
    static LTOptions nameLook() { return {"FONT_MIX", "COLOR_WHITE", "ALIGN_LEFT"}; }

    std::string _name;
    // Draws a given form of the name with the style of its board; empty for a place without an
    // entry.
    std::function<void(const std::string&)> _show;
    Ref<UIText> _index, _text;
    Ref<UIImage2D> _pressed;
    Ref<UIHeadImage2D> _head;
    Ref<UILegionIcon> _emblem;
};

const ScreenLayout SeasonSlot::Layout{LayoutName{"main_season"}.row("slot"),
                                      {
                                          {"index", &SeasonSlot::_index},
                                          {"text", &SeasonSlot::_text},
                                          {"pressed", &SeasonSlot::_pressed},
                                          {"head", &SeasonSlot::_head},
                                          {"emblem", &SeasonSlot::_emblem},
                                      }};
const ScreenLayout MainSeason::Layout{LayoutName{"main_season"},
                                      {{"season_scrollbar", &MainSeason::_scrollbar},
                                       {"onSeasonPersonalClicked", &MainSeason::onSlotClicked},
                                       {"onSeasonLegionClicked", &MainSeason::onSlotClicked},
                                       {"onSeasonLandClicked", &MainSeason::onSlotClicked}}};

namespace {

// Returns exactly `Places` slots whatever the number of entries. Two entries give two filled slots
// and three empty ones; a sixth entry is ignored.
template <class Entries, class Show>
std::vector<Ref<SeasonSlot>> slotsOf(const Entries& entries, Show show) {
    std::vector<Ref<SeasonSlot>> slots;
    for (size_t i = 0; i < Places; ++i) {
        slots.push_back(make<SeasonSlot>());
        if (i < entries.size()) show(*slots[i], *entries[i]);
    }
    return slots;
}

}  // namespace

MainSeason::MainSeason(UIView* page) : _parentView(page) { Layout.load(*this); }

bool MainSeason::hasContent() {
    // The list is dereferenced unchecked, so the caller must make sure that it is set. MainUI
    // tests it before it calls this.
    const XMO_Thumbnail_List& boards = *lobbyMemory().mainSeasonList;
    // Land boards don't count on Android CN, because onBuilt() skips them there; counting them
    // could produce a strip without rows.
    return !boards.individual_list.empty() || !boards.legion_list.empty() ||
           (!boards.land_list.empty() && !Configuration::isAndroidCN());
}

void MainSeason::onBuilt() {
    // The page is held weakly and may be gone by the time the layout is built. The strip then has
    // no place to go and disposes itself.
    if (!_parentView) return dispose();
    const XMO_Thumbnail_List& boards = *lobbyMemory().mainSeasonList;
    for (const auto& board : boards.individual_list)
        addRow(board->title, slotsOf(board->rank_info,
                                     [](SeasonSlot& slot, const auto& entry) { slot.showPlayer(entry); }));
    for (const auto& board : boards.legion_list)
        addRow(board->title, slotsOf(board->rank_info, [](SeasonSlot& slot, const auto& entry) {
                   slot.showLegion(SeasonSlot::Legion, entry);
               }));
    for (const auto& board : boards.land_list) {
        if (!Configuration::isAndroidCN())
            addRow(board->title, slotsOf(board->land_rank_info, [](SeasonSlot& slot, const auto& entry) {
                       slot.showLegion(SeasonSlot::Land, entry);
                   }));
    }
    _scrollbar->throwPageMillSec = Carousel::THROW_PAGE_MILL_SEC;
    _scrollbar->handRestartsCount = true;

    _scrollbar->setY(height());  // the rows start below the strip and slide up into it
    // The strip adds itself to the page only now, with its rows filled and moved down, so it
    // doesn't appear half built.
    addToParent(_parentView.get());
    juggler().tween(_scrollbar.get(), 0.5, {{"y", 0}});
}

// Adds a row that shows the places side by side. Names are cut if they don't fit, and spare width is divided
// equally.
void MainSeason::addRow(const std::string& title, std::vector<Ref<SeasonSlot>> slots) {
    static const ScreenLayout layout{LayoutName{"main_season"}.row("board"), {}};
    const auto row = layout.make();
    row->find<UIText>("text")->show(literal(LTString(title)));
    constexpr size_t LongestName = 16, ShortestName = 8;
    // The width left over beside the title and the slots; negative if they overflow. It is a
    // function because the slots' widths shrink as names are cut.
    const auto left = [&] {
        double left = width() - TitleWidth;
        for (const auto& slot : slots) left -= slot->naturalWidth();
        return left;
    };
    // Names are first measured at full length and stay uncut if they fit. Otherwise all slots get
    // the same limit, from 16 down to 8, and the loop ends at the first limit that fits.
    for (size_t limit = LongestName; left() < 0 && limit >= ShortestName; --limit) {
        for (const auto& slot : slots) slot->cutName(limit);
    }
    // Suppose the strip is 1000 wide and the slots need 160 each: 1000 - 150 - 800 leaves 50, so
    // each slot gets 10 more and is 170 wide. They start at 150, 320, 490, 660 and 830. If the
    // names don't fit even at the shortest limit, the share is 0.
    const double share = std::max(0.0, left());
    double x = TitleWidth;
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->place(i, x, std::max(BeforeName, slots[i]->naturalWidth() + std::floor(share / Places)));
        x += slots[i]->width();
        row->addChild(slots[i]);
    }
    _scrollbar->addPage(row);
}

void MainSeason::onSlotClicked(SeasonSlot& slot) {
    // An empty place has no id to open, so a click on it does nothing.
    if (!slot.subject) return;
    if (slot.kind == SeasonSlot::Personal)
        enterPersonalInfoUI(slot.subject, PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
    if (slot.kind == SeasonSlot::Legion) enterLegionInfoUI(slot.subject, LEGION_INFO_TYPE::SCORE);
    if (slot.kind == SeasonSlot::Land)
        enterLandWarArmyListDetailInfoUI(slot.subject, LAND_WAR_TOPLIST_TYPE::TOTAL, LEGION_INFO_TYPE::SCORE);
}
