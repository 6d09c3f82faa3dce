/*
 * Fills a scroll bar with cards that explain why no land war battle can be joined. The constructor
 * chooses once between two contents: a card for each map the server lists while downloads are
 * unfinished, or else a single card with the war's stage and the reason for the lock. The rules
 * card follows in either case. After that the cards keep themselves current, as each works out its
 * state again whenever it refreshes.
 */
#include "screens/matching/BattleLandWarTipUI.h"

#include <set>

#include "data/LegionCodes.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LegionRows.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/matching/PlayableMaps.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/LandWarMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/CardRow.h"
#include "screens/kit/EventPicture.h"
#include "screens/kit/Kit.h"
#include "screens/kit/WarStageLine.h"
#include "screens/matching/BattleListItem.h"
#include "screens/matching/BattleUI.h"
#include "screens/matching/CardMaps.h"
#include "screens/matching/DownloadItem.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace {

// A map of the land war, with the progress of its download.
class BattleLandWarDownMapList : public UIViewContainer2D {
public:
    explicit BattleLandWarDownMapList(Row<DB_MAP_INFO> map) : _map(std::move(map)) {
        Layout.build(*this);
        _picture->setFileName(mapPicture(*_map));
    }
    static const ScreenLayout Layout;

private:
    enum State { Lock, Check, Download, Normal };

    // The order of the tests sets their priority. A map that requires level 5 is `Lock` for a
    // player of level 4, even if it is being downloaded at that moment.
    State state() const {
        if (me().playerLevel() < _map->level_required) return Lock;
        if (PlayableMaps::isDownloadingMap(_map->map_id, _map->level_required)) return Download;
        return CardMaps::isDownloadBlocked(_map->map_id) ? Check : Normal;
    }

    void refresh() override {
        const State now = state();
        // The exchange empties the field along with removing the child, so a later return to
        // `Download` finds it null and creates a new item.
        if (now != Download) removeChild(std::exchange(_downloadItem, nullptr), true);
        _shade->setVisible(now != Normal);
        // `Lock` and `Check` share the lock picture, but only a level that is too low adds the
        // warning. `Download` has the shade alone.
        _lock->setVisible(now == Lock || now == Check);
        _warning->setVisible(now == Lock);
        switch (now) {
            case Lock:
                return _line->showIn("COLOR_RED", CardMaps::lockText(_map->level_required));
            case Check:
                return _line->show(LTString("MENU_DOWNLOAD_LATER_TIPS"));
            case Download:
                // Refreshes during a download keep the existing item. It is handed `_line` to work
                // with, which is why this case sets no text itself.
                if (!_downloadItem) addChild(_downloadItem = make<DownloadItem>(_line, _map->map_id));
                return;
            case Normal:
                return _line->showIn("COLOR_LIGHTKHAKI", CardMaps::name(*_map));
        }
    }

    const Row<DB_MAP_INFO> _map;
    Ref<DownloadItem> _downloadItem;
    Ref<UIImage2D> _picture;
    Ref<UIView> _shade, _lock, _warning;
    Ref<UIText> _line;
};
using MapRow = BattleLandWarDownMapList;
const ScreenLayout MapRow::Layout{LayoutName{"battle_land_list_item"},
                                  {{"itemBg", &MapRow::_picture},
                                   {"disabled_background", &MapRow::_shade},
                                   {"disabled_lock", &MapRow::_lock},
                                   {"warning", &MapRow::_warning},
                                   {"download_text", &MapRow::_line}}};

// Returns the reason why the player can't join a battle of the land war at the moment.
std::string reasonForLock() {
    // May be null when there is no current stage, so both tests of the stage check it first. A
    // player without a legion gets that reason whatever the stage is.
    const LandWarStageInfo* now = landWar().getNowStage();
    if (!Corps::id()) return LTString("LANDWAR_BATTLE_POPUP_NOLEGION");
    // Must precede the next test, which would also catch the knockout stage and give it the
    // general text.
    if (now && now->xmo->stage == LAND_WAR_STAGE_TYPE::KNOCKOUT) return LTString("LANDWAR_LOCKED_KNOCKOUT");
    if (!now || now->xmo->stage != LAND_WAR_STAGE_TYPE::FINAL) return LTString("LANDWAR_LOCKED_STAGE");
    // The first battle with a single army decides the text. With army counts of 2, 1 and 1, the
    // land of the second battle is named.
    for (const auto& battle : landWar().battleInfo()) {
        if (battle->army_count == 1)
            return replaceFirst(LTString("EW_REPORT_LOG_TB_NOENEMY"), "#{landname}",
                                LTString(LandTables::getLandNameById(battle->land_id)));
    }
    return LTString("LANDWAR_LOCKED_FINAL");
}

// Shows the stage of the land war, the tank tiers that its lands admit, and a fixed fuel cost.
class BattleLandWarTipListUI : public UIViewContainer2D {
public:
    BattleLandWarTipListUI() {
        Layout.build(*this);
        // The set merges tiers that several land types share: groups 1, 2 and 2, 3 give three
        // entries, not four.
        std::set<std::string> tiers;
        for (const auto& type : LandTables::landTypes()) {
            for (const uint32_t group : LandTables::tankGroupsOfLandType(type->id))
                tiers.insert(std::to_string(group));
        }
        find<UIText>("download_text")->show(BattleListItem::getTankTierText({tiers.begin(), tiers.end()}));
        find<UIText>("energy_text")
            ->setText(LT("3", "number.fuel", {"NUMBER_ICON_LAST", "ALIGN_RIGHT", "NUMBER_MODE_SMALL"}));
        const LTOptions icon{"NUMBER_ICON_ONLY", "ALIGN_RIGHT", "NUMBER_MODE_SMALL"};
        find<UIText>("map_text")
            ->setText(joined({LT(0, "number.voucher", icon), LT(0, "number.diamond", icon)}));
    }
    static const ScreenLayout Layout;

private:
    void refresh() override {
        // Comes before the early return below, so the reason is renewed even when there is no
        // stage line to show. In that case `_line` keeps its previous text.
        _reason->show(reasonForLock());
        const auto line = WarStageLine::now();
        if (!line) return;
        const char* key = line->closed ? WarStageLine::closedKey() : WarStageLine::nameOf(line->stage);
        const std::string name = "【" + LTString(key) + "】";
        const LTOptions white{"COLOR_WHITE_1", "ALIGN_CENTER"};
        // A closed war has no time to count, so the name stands alone. Otherwise the name is
        // followed on a new line by a label and the time.
        if (line->closed) return _line->setText(LT(name, "T26", white));
        _line->setText(joined({LT(name + "\n", "T26", white), LT(LTString(line->timeKey), "T26", "#fff1c9"),
                               LT(line->time(), "T26", {"#f39651", "ALIGN_CENTER"})}));
    }

    Ref<UIText> _line, _reason;
};
// The names in the layout don't match the contents: `lock_text` takes the stage line, and
// `unlocktext` takes the reason for the lock.
const ScreenLayout BattleLandWarTipListUI::Layout{
    LayoutName{"battle_land_final_list"},
    {{"lock_text", &BattleLandWarTipListUI::_line}, {"unlocktext", &BattleLandWarTipListUI::_reason}}};

// Takes just the `Right_Bg` row of the layout that the page itself uses. It binds no fields or
// handlers, as the rules card is static.
const ScreenLayout RulesLayout{LayoutName{"battle_land_battleground"}.row("Right_Bg"), {}};

}  // namespace

const ScreenLayout BattleLandWarTipUI::Layout{
    LayoutName{"battle_land_battleground"},
    {{"scrollbar", &BattleLandWarTipUI::_scrollbar}, {"tip", &BattleLandWarTipUI::_tip}}};

BattleLandWarTipUI::BattleLandWarTipUI() {
    Layout.build(*this);
    showBesideNotch(*_scrollbar);
    // Tested only here, so a page that was created during the downloads keeps its map cards when
    // they finish. The stage card appears once a new page is created.
    if (!LandTables::allMapDownLoadFinish()) {
        for (const std::string& id : Configuration::serverSetting.land_avai_map) {
            // The setting holds the ids as text. An id without a map row is skipped and adds no
            // card.
            if (const auto map = CardMaps::row(toU32(toNumber(id))))
                BattleUI::appendCard(*_scrollbar, make<MapRow>(map));
        }
        _tip->show(LTString("TW_BENTER_NOMAP"));
    } else {
        BattleUI::appendCard(*_scrollbar, make<BattleLandWarTipListUI>());
    }
    BattleUI::appendCard(*_scrollbar, RulesLayout.make());
}
