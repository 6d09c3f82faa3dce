/*
 * Fills the result page after a battle from the package in battleResults(). setdefault() takes the
 * package, then sets the buttons, the outcome, the rewards and the statistics; afterPlace()
 * fetches the tank's photo, lit by the lamp that setWinLostInfo() has chosen. The shared flag
 * gameResultShowed separates the first showing, which handles the result, animates the emblem and
 * prepares the ranking, from later ones, which only display it. The ranking dialog is made early,
 * but update() opens it only when no other dialog is open.
 */
#include "screens/results/GameResultUI.h"

#include "content/ResourceController.h"
#include "data/BattleInfo.h"
#include "game/matching/BattleManager.h"
#include "game/player/BattleResults.h"
#include "game/player/GameStepManager.h"
#include "game/player/RoleManager.h"
#include "lobby/ExhibitionUI.h"
#include "net/ServerLog.h"
#include "net/messages/BattleResultMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/Offers.h"
#include "screens/kit/DropIn.h"
#include "screens/kit/Kit.h"
#include "screens/results/GameResultRankUI.h"
#include "screens/results/GoldLeaf.h"
#include "screens/results/ResultButtons.h"
#include "screens/results/ResultRewards.h"
#include "screens/results/WinStreakChest.h"
#include "shell/Configuration.h"
#include "ui/animation/Juggler.h"
#include "ui/widgets/native/Lights.h"
#include "ui/widgets/quads/UIImage.h"
#include "world/ExhibitionWorld.h"

using enum BATTLE_TYPE;

namespace {

constexpr double Afterglow = .7;    // alpha of the light after the emblem's flash
constexpr uint32_t WallLayer = 60;  // a layer below the tank's photo

// The look of the page and the light on the tank for each outcome. After a defeat, the tank looks wrecked
// and gets less light, but isn't dark.
struct Mood {
    const char *icon, *room, *light;
    ExhibitionWorld::PhotoLamp lamp;
};
// For each outcome, the light comes from behind the tank and from the right.
constexpr Mood Victory{"result_icon_win",
                       "Result_Win.png",
                       "result/Light_Win",
                       {{.8, .45}, {1.9, 1.35, .75}, {1.5, .85, .35}, {1.9, 1.15, .45}}},
    Draw{"result_icon_draw",
         "Result_Draw.png",
         "result/Light_Draw",
         {{.8, .45}, {1.1, 1.2, 1.3}, {.5, .8, 1.2}, {.8, 1.1, 1.4}}},
    Defeat{"result_icon_lose",
           "Result_Lose.png",
           "result/Light_Lose",
           {{.8, .45}, {.66, .74, .86}, {.5, .55, .62}, {.6, .68, .78}, true}};
// Returns a reference to one of the three constants, never a copy, because setWinLostInfo()
// recognises a victory by its address. Any outcome other than a win or a loss gets the look of a
// draw.
const Mood& moodOf(BATTLE_RESULT_TYPE outcome) {
    return outcome == BATTLE_RESULT_TYPE::WIN ? Victory : outcome == BATTLE_RESULT_TYPE::LOST ? Defeat : Draw;
}

// Tells whether the middle column shows an outcome. If not, setWinLostInfo() hides the column and
// shows what was found in the battle instead.
bool hasMiddleColumn(const XMO_GameResult_200& result) {
    return GameStepManager::isOutOfGamestep() && result.battle_type != FREE_FAK_DIAMOND_TYPE &&
           result.battle_type != FREE_FAK_FUND_TYPE;
}

void setOffset(UIView& view, double units) { view.setAlignPointX(view.getAdaptX(units)); }

// Logs the places from the package together with the whole ranking list, for the case that the
// player's row and role_new_serial disagree.
void reportWrongPlace(const XMO_GameResult_200& result) {
    using std::to_string;
    std::string report;
    const auto line = [&](const std::string& text) { report += text + "   \n"; };
    line("GameManager.currentRoleID:" + to_string(RoleManager::currentRoleID()));
    line("GameResultPackage.role_old_serial:" + to_string(result.role_old_serial));
    line("GameResultPackage.role_new_serial:" + to_string(result.role_new_serial));
    for (size_t index = 0; const auto& row : result.rank)
        line("GameResultPackage.rank[" + to_string(index++) +
             "]: serial_number:" + to_string(row->serial_number) + " role_id:" + to_string(row->role_id) +
             " exploit:" + to_string(row->exploit));
    ServerLog::pushLog("WRONG", "GameResultPackage", report);
}

void upLoadGameCenter(const XMO_GameResult_200& result) {
    if (!Configuration::isIOSDevice() && !Configuration::isAndroidDevice()) return;
    // The support check comes first, so isScoresReported is set only when scores can be sent.
    // After that, exchange() returns true and later results send nothing.
    if (GameCenterIOS::isSupport() && !std::exchange(GameCenterIOS::instance()->isScoresReported, true))
        GameCenterIOS::refreshScores(result.current_exploit);
}

}  // namespace

const ScreenLayout GameResultUI::Layout{
    LayoutName{"resultFrame"},
    {{"tankphoto", &GameResultUI::tankPhoto},
     {"left_group", &GameResultUI::_left},
     {"center_group", &GameResultUI::_center},
     {"right_group", &GameResultUI::_right},
     {"vertical_line", &GameResultUI::_line},
     {"share_button", &GameResultUI::_share},
     {"legion_button", &GameResultUI::_legion},
     {"continue_button", &GameResultUI::_continue},
     {"onShareButtonClicked", &GameResultUI::onShareButtonClicked},
     {"onLegionButtonClicked", &GameResultUI::onLegionButtonClicked},
     {"onContinueButtonClicked", &GameResultUI::onContinueButtonClicked}}};

GameResultUI::GameResultUI() {
    const std::string atlas = ResourceController::RES_PATH + std::string("ui/ExhibitionUI/result");
    // The atlas is registered before the layout is loaded, as the layout is given the same JSON
    // file.
    addAtlasTextureRes(atlas + ".json", atlas + ".atf", 0, WallLayer);
    Layout.load(*this, {{"ResultUI_JSON", atlas + ".json"}});
    if (GameStepManager::isThirdBattleFinish())
        GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::BATTLE_REWARDS);
}

void GameResultUI::becameCurrent() { GameStepManager::setTipsForGameStep(); }

void GameResultUI::setdefault() {
    // The page can't be filled without a stored result, so it stops here before the pointer is
    // followed.
    if (!battleResults().gameResultInfo) throw Error("[GameResultUI] there is no result to show");
    resultPackage = battleResults().gameResultInfo->gameResultPackage;
    const XMO_GameResult_200& result = *resultPackage;
    showFirstTip();
    Offers::show();
    // When the page is entered again for a result already shown, the result must not be handled
    // twice, and the ranking doesn't slide in again.
    if (!battleResults().gameResultShowed) {
        battleResults().handlerGameResult(*battleResults().gameResultInfo);
        prepareRankList();
    }
    placeButtons();
    setWinLostInfo();
    if (result.battle_type == LEGION_VS_LEGION_TYPE)
        setLVLFlag();
    else if (hasMiddleColumn(result))
        make<WinStreakChest>(resultPackage)->addToParent(_center.get());
    make<ResultRewards>(result)->addToParent(_right.get());
    setBattleInfo();
    upLoadGameCenter(result);
}

void GameResultUI::afterPlace() {
    updateTankPhoto();
    // The flag is raised after this check. Raising it earlier would skip the handling of rank and
    // experience, and raising it before setWinLostInfo() runs would drop the emblem's entrance.
    if (!battleResults().gameResultShowed) setExpAndRankPlay();
    battleResults().gameResultShowed = true;
}

void GameResultUI::setExpAndRankPlay() { battleResults().handlerGameResulRankAndExp({resultPackage}); }

void GameResultUI::showFirstTip() {
    // exchange() clears the flag as it reads it, so each tip appears once. It runs only if the
    // package has the matching mark, so otherwise the flag is kept for a later battle. At most one
    // tip shows per result.
    if (resultPackage->first_check_box == 1 && std::exchange(battleResults().ResultFirstWin, false))
        GameStepManager::showAvatar("TECH_BATTLE_TIPS_2");
    else if (resultPackage->first_get_box == 1 && std::exchange(battleResults().ResultFirstGetBox, false))
        GameStepManager::showAvatar("TECH_BATTLE_TIPS_3");
}

void GameResultUI::prepareRankList() {
    const auto& rank = resultPackage->rank;
    const auto own =
        std::ranges::find(rank, RoleManager::currentRoleID(), &XMO_GameResult_200_rank_rank_list::role_id);
    // A player who isn't in the list gets no ranking dialog, and this isn't reported as an error.
    if (own == rank.end()) return;
    // The dialog animates towards the serial number of the player's row, so it is made only if
    // that number agrees with role_new_serial.
    if ((*own)->serial_number != resultPackage->role_new_serial) return reportWrongPlace(*resultPackage);
    _game_result_rank = make<GameResultRankUI>(*resultPackage, size_t(own - rank.begin()));
    _will_show_rank = true;
}

// Spreads the visible buttons evenly around the middle. A final with sharing has them at -347, 0
// and 347; a final without sharing has legion and continue at -147 and 147; another battle with
// sharing has share and continue there; otherwise, continue stands alone at 0.
void GameResultUI::placeButtons() {
    const bool isFinal = resultPackage->battle_type == LAND_WAR_4V4;
    const bool shares = ResultButtons::canShare();
    _share->setVisible(shares);
    _legion->setVisible(isFinal);
    setOffset(*_share, isFinal ? -347 : -147);
    setOffset(*_legion, shares ? 0 : -147);
    setOffset(*_continue, isFinal && shares ? 347 : isFinal || shares ? 147 : 0);
}

void GameResultUI::setWinLostInfo() {
    if (!hasMiddleColumn(*resultPackage)) {
        _center->setVisible(false);
        _line->setVisible(true);
        // Any type other than FREE_FAK_FUND_TYPE counts as a search for diamonds here, including
        // battles that come this way because isOutOfGamestep() is false.
        const bool isFund = resultPackage->battle_type == FREE_FAK_FUND_TYPE;
        const bool found = (isFund ? resultPackage->pick_fund : resultPackage->pick_money) > 0;
        find("found")->setVisible(found);
        // A find gets the light of a victory. Without one, _lamp keeps its earlier value.
        if (found) _lamp = Victory.lamp;
        find<UIImage2D>("found_icon")->setFileName(isFund ? "icon/Fund" : "icon/Diamond");
        return;
    }
    const Mood& mood = moodOf(battles().getWinner(*resultPackage));
    _lamp = mood.lamp;
    find<UIImage>("top_bg")->setFrame(mood.room);
    const auto icon = _center->find(mood.icon);
    icon->setVisible(true);
    find("headlights")->setVisible(!mood.lamp.wrecked);
    const auto light = find<UIImage2D>("outcome_light");
    light->setFileName(mood.light);
    light->setVisible(true);
    light->setAlpha(Afterglow);
    // On the first showing, the light starts at alpha 0, waits .36 s, rises to 1 by .46 s, and
    // eases down to .7 by 1.06 s. On later ones, it simply stays at the .7 set above.
    if (!battleResults().gameResultShowed) {
        dropIn(*icon, .25);
        light->setAlpha(0);
        const auto flash = juggler().tween(light.get(), .1, {{"alpha", 1}});
        flash->setDelay(.36);
        flash->nextTween = make<Tween>(light.get(), .6, Transitions::EASE_OUT);
        flash->nextTween->animate("alpha", Afterglow);
    }
    // Compares addresses, which works because moodOf() returns the constant itself. The shadow,
    // the gold leaf and the sparks below are for a victory only.
    if (&mood != &Victory) return;
    icon->find<UIText>("word")->setShadow(Shadow{4, 90, 0x7A4A08, 1, 0, 0});
    find("gold_leaf")->group2D()->add(make<GoldLeaf>(battleResults().gameResultShowed));
    const auto sparks = make<VictoryLight>();
    sparks->scaleX = sparks->scaleY = 1.45;
    sparks->x = 200;  // the emblem's middle
    sparks->y = 147;
    icon->group2D()->add(sparks);
}

void GameResultUI::setLVLFlag() {
    _center->find("lvsl_info")->setVisible(true);
    _center->find<UIText>("lvsl_text")
        ->setText(LT(resultPackage->lvl_cup, "number.legion_vs_legion", "NUMBER_ICON_NONE"));
}

void GameResultUI::setBattleInfo() {
    const XMO_GameResult_200& result = *resultPackage;
    // The hit rate in whole percent, rounded down: 2 hits in 3 shots give 200 / 3 = 66. The
    // multiplication is done in 64 bits so that it can't overflow, and a battle without shots
    // gives 0 instead of a division by zero.
    const uint64_t accuracy = result.fire_count ? uint64_t{result.score_count} * 100 / result.fire_count : 0;
    _left->find<UIText>("kills_text")->show(result.killed);
    _left->find<UIText>("destroyavg_text")->show(std::to_string(accuracy) + "%");
    _left->find<UIText>("deaths_text")->show(result.dead);
    _left->find<UIText>("oneshot_text")->show(result.one_shot_killed);
}

// The photo has the window's proportions, and is transparent around the tank.
void GameResultUI::updateTankPhoto() {
    // screenAdapt() calls this too, whenever the size changes, so there may be no result or world
    // yet. The height is a divisor below and must be positive.
    if (!resultPackage || !lobby().world() || height() <= 0) return;
    const double tall = getAdaptY(0.9 * 640);
    // The lamp is set before the photo is requested, so that the photo can show it.
    lobby().world()->lightPhoto(_lamp);
    // The width follows from the height and the proportions of the view: with `tall` at 576 and a
    // view of 1280 by 720, it is 576 * 1280 / 720 = 1024.
    tankPhoto->setSprite2D(lobby().world()->getTankPhoto(tall * width() / height(), tall));
    tankPhoto->setAbsCenterPos(_left->find("tank_stand")->absCenterPos());
}

void GameResultUI::screenAdapt(double ws, double hs) {
    UISprite::screenAdapt(ws, hs);
    updateTankPhoto();
}

void GameResultUI::update(double dt) {
    UISprite::update(dt);
    // The order of the two tests matters: while a dialog is open, exchange() doesn't run and the
    // wish to show the ranking is kept. Once it runs, the flag is cleared, so the ranking opens
    // only once.
    if (views().dialogViews().empty() && std::exchange(_will_show_rank, false))
        views().createThisDialog(_game_result_rank);
}

void GameResultUI::dispose() {
    // The ranking can be in three states. If it has closed itself, it is already disposed and left
    // alone; if it is open, the view manager must remove it; if it was never opened, no one else
    // disposes it, so this does. The local reference keeps it alive meanwhile.
    if (const auto list = std::exchange(_game_result_rank, nullptr); list && !list->disposed()) {
        views().haveThisDialog(list.get()) ? views().destoryThisDialog(list) : list->dispose();
    }
    _will_show_rank = false;
    UISprite::dispose();
    Offers::hide();
}

void GameResultUI::goContiune() { ResultButtons::goContiune(*resultPackage); }

void GameResultUI::onContinueButtonClicked() {
    // Blocks a second press, which would call goContiune() again while the page is being left.
    _continue->setTouchable(false);
    goContiune();
}

void GameResultUI::onShareButtonClicked() { ResultButtons::share(*_share); }
// Hands over the same package, so the legion page shows this very battle. placeButtons() shows the
// button only for LAND_WAR_4V4.
void GameResultUI::onLegionButtonClicked() { lobby().enterGameResultTabUI(resultPackage); }
