/*
 * Shows up to two entrances, the tank championship and the land war, as pages of a carousel. Both
 * tiles share a base class that builds the layout and draws the texts; a subclass supplies only
 * its current line and its click action. The texts are read anew at each refresh, but the emblem
 * is set once, at construction. That is why the widget remembers the war stage it was made in and
 * reports itself outdated when the stage changes.
 */
#include "screens/home/MainBattleEntranceUI.h"

#include "analytics/AnalyticsManager.h"
#include "data/BattleInfo.h"
#include "data/LegionCodes.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/Labels.h"
#include "game/rankings/TankSeasonManager.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/Carousel.h"
#include "screens/kit/Kit.h"
#include "screens/kit/WarStageLine.h"

namespace {

// A tile with a title, an emblem, and a countdown.
class EntranceTile : public UIViewContainer2D {
public:
    static const ScreenLayout Layout;

    void refresh() override {
        // The line is fetched once per refresh, so the stage, the text and the time belong to the
        // same moment.
        const Line now = line();
        _stage->show(LTString(now.stage));
        // The test is for the presence of a time, not its value: a countdown of 0 ms is still
        // formatted, while a missing one leaves only the text.
        _time->show(LTString(now.key) + (now.ms ? Labels::getShowTimeString(*now.ms) : ""));
    }

protected:
    struct Line {
        const char* key;
        std::optional<int64_t> ms = {};
        const char* stage = "";
    };

    // Subclasses call this in their constructors. It must build the layout first, because that is
    // what sets `_title` and `_icon`.
    void show(const char* title, const std::string& emblem) {
        Layout.build(*this);
        _title->show(LTString(title));
        _icon->setFileName(emblem);
    }
    virtual Line line() const = 0;
    // The base layout binds this virtual method, so a click reaches the subclass's version without
    // a layout of its own.
    virtual void onButtonClicked() = 0;
    Ref<UIText> _stage;

private:
    Ref<UIText> _title, _time;
    Ref<UIImage2D> _icon;
};

const ScreenLayout EntranceTile::Layout{LayoutName{"tank_season_entrance"},
                                        {
                                            {"title", &EntranceTile::_title},
                                            {"stage_text", &EntranceTile::_stage},
                                            {"time_text", &EntranceTile::_time},
                                            {"state_icon", &EntranceTile::_icon},
                                            {"onButtonClicked", &EntranceTile::onButtonClicked},
                                        }};

struct TankSeasonEntranceUI : EntranceTile {
    TankSeasonEntranceUI() { show("GCT2_TITLE", "tank_championships/Tank_Championships"); }

    // If no battle is scheduled, counts down to the next season.
    Line line() const override {
        const TankSeasonManager& season = tankSeason();
        // The battle slot is looked up only if the season has a battle end time. A null slot
        // therefore means either that there is no such time or that the lookup found nothing, and
        // both lead to the next season's line.
        const auto slot =
            season.seasonBattleEndTime() > 0 ? TankSeasonManager::getTankSeasonBattleInfo() : nullptr;
        if (!slot) return {"GCT2_TITLE_NEXT_SEASON", season.seasonEndTime(), "GCT2_ENTRANCE_TIP"};
        // State 1 selects the text for the end; any other state selects the one for the opening.
        // The time comes from the slot in both cases.
        return {num(slot->eventState()) == 1 ? "GCT2_TITLE_END" : "GCT2_TITLE_OPEN", slot->time(),
                "GCT2_ENTRANCE_TIP"};
    }
    void onButtonClicked() override {
        AnalyticsManager::sendClick(ClientType::HOME_BATTLE, "champions_tournament");
        lobby().enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::LEADERBOARD_MODE);
    }
};

constexpr uint32_t Freeze = num(LAND_WAR_STAGE_TYPE::FREEZE);
// If there is no current stage, the war counts as frozen, so callers always get a usable number.
uint32_t warStage() {
    const auto now = WarStageLine::now();
    return now ? now->stage : Freeze;
}

struct LandWarEntranceUI : EntranceTile {
    LandWarEntranceUI() {
        show("LANDWAR_BATTLE_INFO_TYPE", WarStageLine::iconOf(warStage()));
        _stage->setColorOverride("#a9d917");  // the same colour as the time below
    }

    Line line() const override {
        // Only stages strictly between 0 and `Freeze` count as a running war. Stage 0, `Freeze`
        // itself and anything above it fall through to the next season.
        if (const auto now = WarStageLine::now(); now && now->stage != 0 && now->stage < Freeze)
            return {now->timeKey, now->left, WarStageLine::shortNameOf(now->stage)};
        const int64_t nextSeason = landWar().nextSeasonTime();
        // Without a positive time for the next season, the line has no countdown and says only
        // that the war is not open yet.
        return nextSeason > 0 ? Line{"TW_HQ_SOON", nextSeason} : Line{"LANDWAR_DESC_NOTOPENYET"};
    }
    void onButtonClicked() override {
        AnalyticsManager::sendClick(ClientType::HOME_BATTLE, "armyland");
        lobby().enterLandWarUI();
    }
};

}  // namespace

const ScreenLayout MainBattleEntranceUI::Layout{LayoutName{"main_battle_entrance"},
                                                {{"scrollbar", &MainBattleEntranceUI::_scrollbar}}};

MainBattleEntranceUI::MainBattleEntranceUI(UIView* page) : MainSpecialUI(page), _warStage(warStage()) {
    slidesIn = false;
    // The tiles are made later, in onBuilt(), so their pictures are requested here along with the
    // widget's own layout.
    Layout.load(*this, EntranceTile::Layout.allPictures());
}

// The conditions must match those in onBuilt(); otherwise a widget could be created without any
// page.
bool MainBattleEntranceUI::hasContent() {
    return TankSeasonManager::canShowMainEntrance() || LandWarManager::canShowMainEntrance();
}

// A stage that was missing and one that is `Freeze` compare as equal, so a change between these
// two doesn't make the widget outdated.
bool MainBattleEntranceUI::isOutdated() const { return _warStage != warStage(); }

void MainBattleEntranceUI::onBuilt() {
    _scrollbar->handRestartsCount = true;
    // The order of these lines is the order of the pages: the championship comes before the land
    // war.
    if (TankSeasonManager::canShowMainEntrance()) _scrollbar->addPage(make<TankSeasonEntranceUI>());
    if (LandWarManager::canShowMainEntrance()) _scrollbar->addPage(make<LandWarEntranceUI>());
}
