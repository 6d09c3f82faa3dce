#include "screens/home/MainBattleEntranceUI.h"

#include "analytics/AnalyticsManager.h"
#include "data/BattleInfo.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/Labels.h"
#include "game/rankings/TankSeasonManager.h"
#include "screens/kit/Carousel.h"
#include "screens/kit/Kit.h"
#include "screens/kit/WarStageLine.h"

namespace {

// A title, an emblem, and a line that counts down.
class EntranceTile : public UIViewContainer2D {
public:
    static const ScreenLayout Layout;

    void update(double dt) override {
        const Line now = line();
        if (callbackPerSecond(now.key, static_cast<double>(now.ms.value_or(0) / 1000))) {
            _stage->show(LTString(now.stage));
            _time->show(LTString(now.key) +
                        (now.ms ? Labels::getShowTimeString(static_cast<double>(*now.ms)) : ""));
        }
        UIViewContainer2D::update(dt);
    }

protected:
    struct Line {
        const char* key;
        std::optional<int64_t> ms = {};
        const char* stage = "";
    };

    void show(const char* title, const std::string& emblem) {
        Layout.build(*this);
        _title->show(LTString(title));
        _icon->setFileName(emblem);
    }
    virtual Line line() const = 0;
    virtual void onButtonClicked() = 0;

private:
    Ref<UIText> _title, _stage, _time;
    Ref<UIImage2D> _icon;
};

const ScreenLayout EntranceTile::Layout{XMLResources::TANK_SEASON_ENTRANCE,
                                        {
                                            {"title", &EntranceTile::_title},
                                            {"stage_text", &EntranceTile::_stage},
                                            {"time_text", &EntranceTile::_time},
                                            {"state_icon", &EntranceTile::_icon},
                                            {"onButtonClicked", &EntranceTile::onButtonClicked},
                                        }};

struct TankSeasonEntranceUI : EntranceTile {
    TankSeasonEntranceUI() { show("GCT2_TITLE", "tank_championships/Tank_Championships"); }

    // Without a battle to come, it counts to the next season.
    Line line() const override {
        const TankSeasonManager& season = *TankSeasonManager::instance();
        const auto slot =
            season.seasonBattleEndTime() > 0 ? TankSeasonManager::getTankSeasonBattleInfo() : nullptr;
        if (!slot) return {"GCT2_TITLE_NEXT_SEASON", season.seasonEndTime(), "GCT2_ENTRANCE_TIP"};
        return {num(slot->eventState()) == 1 ? "GCT2_TITLE_END" : "GCT2_TITLE_OPEN", slot->time(),
                "GCT2_ENTRANCE_TIP"};
    }
    void onButtonClicked() override {
        constexpr uint32_t Ranking = 2;
        AnalyticsManager::sendClick(ClientType::HOME_BATTLE, "champions_tournament");
        lobby().enterTankChampionshipsLBUI(Ranking);
    }
};

// It keeps the stage that it was made in: the lobby makes it anew with the next.
class LandWarEntranceUI : public EntranceTile {
public:
    LandWarEntranceUI() {
        if (const LandWarStageInfo* now = LandWarManager::instance()->getNowStage()) {
            _zone = *now;
            _shown = WarStageLine(*now).stage;
        }
        show("LANDWAR_BATTLE_INFO_TYPE", WarStageLine::iconOf(_shown));
    }

private:
    static constexpr uint32_t Freeze = 7;

    Line line() const override {
        if (_shown != 0 && _shown < Freeze) {
            const WarStageLine now(*_zone);
            return {now.timeKey, now.left, WarStageLine::shortNameOf(_shown)};
        }
        const int64_t nextSeason = LandWarManager::instance()->nextSeasonTime();
        return nextSeason > 0 ? Line{"TW_HQ_SOON", nextSeason} : Line{"LANDWAR_DESC_NOTOPENYET"};
    }
    void onButtonClicked() override {
        AnalyticsManager::sendClick(ClientType::HOME_BATTLE, "armyland");
        lobby().enterLandWarUI();
    }

    uint32_t _shown = Freeze;  // LAND_WAR_STAGE_TYPE
    std::optional<LandWarStageInfo> _zone;
};

}  // namespace

const ScreenLayout MainBattleEntranceUI::Layout{XMLResources::MAIN_BATTLE_ENTRANCE,
                                                {{"scrollbar", &MainBattleEntranceUI::_scrollbar}}};

MainBattleEntranceUI::MainBattleEntranceUI(UIView* page) : MainSpecialUI(page) {
    slidesIn = false;
    Layout.load(*this, EntranceTile::Layout.allPictures());
}

bool MainBattleEntranceUI::hasContent() {
    return TankSeasonManager::canShowMainEntrance() || LandWarManager::canShowMainEntrance();
}

void MainBattleEntranceUI::onBuilt() {
    _scrollbar->handRestartsCount = true;
    if (TankSeasonManager::canShowMainEntrance()) _scrollbar->addPage(make<TankSeasonEntranceUI>());
    if (LandWarManager::canShowMainEntrance()) _scrollbar->addPage(make<LandWarEntranceUI>());
}
