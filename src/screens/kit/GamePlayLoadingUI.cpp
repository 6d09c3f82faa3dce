/*
 * Shows the loading screen before a battle or another scene. The constructor requests all the
 * pictures; once they are loaded, onloadResourcesCompleted() picks a background by the type of the
 * coming battle, builds the layout and shows either a picture hint, for players of low rank, or a
 * line of text. Last, it takes the introduction of the two legions if one is due.
 * preloadResource() can fetch the same files earlier.
 */
#include "screens/kit/GamePlayLoadingUI.h"

#include <cmath>

#include "content/LT.h"
#include "data/BattleCodes.h"
#include "data/GameQueries.h"
#include "data/GameStep.h"
#include "game/matching/BattleManager.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SeasonMessages.h"
#include "runtime/system/Runtime.h"
#include "screens/kit/ShowVSUI.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/text/UIText.h"

namespace {

// The order matters: the first is used when no battle is ahead, the second for TANK_SEASON, and
// other battles draw between the first and the third.
constexpr const char* Backgrounds[]{"assets/ui/ExhibitionUI/loading_background.json",
                                    "assets/ui/ExhibitionUI/loading_TankSeson_background.json",
                                    "assets/ui/ExhibitionUI/loading_background_2.json"};

// A random number from 1 to `last`.
int draw(int last) { return static_cast<int>(std::ceil(rt().app.random() * last)); }

LTPieces small(const std::string& key) { return LT(LTString(key), "T26", "COLOR_LIGHTKHAKI"); }

std::string tipKey() {
    const double max = toNumber(LTString("LOADING_TIPS_MAX"));
    // If the text is not a finite number, `last` is 0.
    const int last = std::isfinite(max) ? static_cast<int>(max) : 0;
    int tip;
    // With a maximum of 20, draw(19) gives 1 to 19, so the tips run from 2 to 20.
    do tip = draw(last - 1) + 1;
    // Shows tip 15 only on platform 0, since it mentions a store that other platforms don't have.
    while (tip == 15 && Configuration::PACKAGE_PLATFORM() != 0);
    // Tip 15 has a separate text for Android devices.
    const bool own = tip == 15 && Configuration::isAndroidDevice();
    return "LOADING_TIPS_" + std::to_string(tip) + (own ? "_ANDROID" : "");
}

std::optional<uint32_t> battleTypeAhead() {
    // Empty if there is no battle manager or it has no server yet, which the callers take as no
    // battle ahead.
    const auto* battles = BattleManager::instance();
    if (!battles || !battles->battleServerInfo) return {};
    return battles->battleServerInfo->battle_type;
}

// The introduction of the two legions, shown once before their battle. Null if there is none.
Ref<UIView> takeVS() {
    auto* battles = BattleManager::instance();
    if (!battles || !battles->needShowFightInfo ||
        battles->legionArenaFightInfo->battle_type != BATTLE_TYPE::LEGION_VS_LEGION_TYPE)
        return nullptr;
    // Clearing the flag is what keeps the introduction from appearing again on the next loading
    // screen.
    battles->needShowFightInfo = false;
    return make<ShowVSUI>(battles->legionArenaFightInfo);
}

const char* backgroundAhead() {
    const auto type = battleTypeAhead();
    if (!type) return Backgrounds[0];
    if (*type == BATTLE_TYPE::TANK_SEASON) return Backgrounds[1];
    return Backgrounds[draw(2) == 1 ? 2 : 0];
}

}  // namespace

const ScreenLayout GamePlayLoadingUI::Layout{
    LayoutName{"gameplayloading"},
    {
        {"tips_text", &GamePlayLoadingUI::_tip},
        {"tip_bg", &GamePlayLoadingUI::_hintPicture},
        {"tip_keys", &GamePlayLoadingUI::_keys},
        {"tips_1", &GamePlayLoadingUI::_hint},
        {"tips_2_left", &GamePlayLoadingUI::_left},
        {"tips_2_right", &GamePlayLoadingUI::_right},
    },
    pictures("ui2d/loading/",
             {"Loading_Tips_ATK_Bg", "Loading_Tips_HP_Bg", "Loading_Tips_MINE_Bg", "Loading_Tips_N2_Bg",
              "Loading_Tips_Fire_Bg", "Loading_Tips_SPD_Bg", "Loading_Tips_Control_Bg"})};

GamePlayLoadingUI::GamePlayLoadingUI() {
    auto files = Layout.pictures;
    // All backgrounds are requested, because the choice is made only after loading. Each is
    // registered under its own path, the string that addAtlas() receives later.
    for (const char* json : Backgrounds) files.push_back({json, json});
    loadResources(files);
}

LoadingBackgroundUI::Urls GamePlayLoadingUI::resourcesURL() {
    Urls urls;
    for (const std::string json : Backgrounds) {
        urls.push_back(json);
        // Each .json has its picture beside it: "loading_background.json" goes with
        // "loading_background.atf".
        urls.push_back(json.substr(0, json.rfind('.')) + ".atf");
    }
    for (const UIViewResource& picture : Layout.pictures) urls.push_back(picture.url);
    return urls;
}

// Two of the pictures are only shown before battles and take 7 MB each, so they are left out otherwise.
void GamePlayLoadingUI::preloadResource() {
    Urls urls = resourcesURL();
    if (!battleTypeAhead()) {
        // Drops the .atf of each background except the first, whose path up to the dot matches the
        // start of Backgrounds[0]. The small .json files stay in the list.
        std::erase_if(urls, [](const std::string& url) {
            return url.ends_with(".atf") &&
                   !std::string_view(Backgrounds[0]).starts_with(url.substr(0, url.rfind('.') + 1));
        });
    }
    preload(urls);
}

void GamePlayLoadingUI::onloadResourcesCompleted() {
    addAtlas(backgroundAhead());
    Layout.build(*this);
    // Without a profile the rank is unknown, and the player gets a text tip.
    const auto* profile = GameQueries::current().xAttributeInfo();
    if (profile && profile->rank_level <= LoadingUI_Tips_Rank)
        setRandLoadingHint();
    else
        showTip();
    LoadingBackgroundUI::onloadResourcesCompleted();
    // Taken only now because takeVS() clears the flag: a screen that is disposed before its
    // pictures are loaded doesn't use up the introduction.
    _vs = takeVS();
}

void GamePlayLoadingUI::showTip() {
    // Leaves 80 units of the window's width free; longer tips wrap.
    _tip->setComposeWidth(uiWindow().windowSize().x - 80);
    _tip->setWordWrap(true);
    _tip->setText(small(tipKey()));
}

void GamePlayLoadingUI::setRandLoadingHint() {
    struct Hint {
        const char *key, *image;
    };
    static constexpr Hint Hints[]{{"NEW_TUTORIAL_CONTROL_SHOT", "Loading_Tips_Fire_Bg"},
                                  {"NEW_TUTORIAL_CONTROL_ATK", "Loading_Tips_ATK_Bg"},
                                  {"NEW_TUTORIAL_CONTROL_HP", "Loading_Tips_HP_Bg"},
                                  {"NEW_TUTORIAL_CONTROL_MINE", "Loading_Tips_MINE_Bg"},
                                  {"NEW_TUTORIAL_CONTROL_N2", "Loading_Tips_N2_Bg"},
                                  {"NEW_TUTORIAL_CONTROL_SPD", "Loading_Tips_SPD_Bg"}};
    // Gives 0 to 6, one more than the last index of Hints; 6 stands for the hint about the
    // controls. The max() covers a draw of 0, which would wrap around when 1 is subtracted.
    const size_t hint = static_cast<size_t>(std::max(draw(7), 1)) - 1;
    // Until the tutorial is finished, the draw is ignored and the controls are shown.
    const bool learns = stepOrdinal(Player::current().tutorialStep()) < stepOrdinal(GAMESTEP::NEW_FINISHED);
    if (hint < std::size(Hints) && !learns) return setLoadingHint(Hints[hint].key, Hints[hint].image);
    // Touch players see a picture of the controls, others the view with the keys, and the two
    // texts change to match.
    const bool touch = Configuration::controllerType() == Configuration::TOUCH;
    _hintPicture->setFileName("Loading_Tips_Control_Bg");
    _hintPicture->setVisible(touch);
    _keys->setVisible(!touch);
    _left->setText(small(touch ? "NEW_TUTORIAL_CONTROL_MOVE" : "NEW_TUTORIAL_CONTROL_MOVE_KEYS"));
    _right->setText(small(touch ? "NEW_TUTORIAL_CONTROL_FIRE" : "NEW_TUTORIAL_CONTROL_FIRE_KEYS"));
}

void GamePlayLoadingUI::setLoadingHint(const std::string& hint, const std::string& image) {
    _hintPicture->setFileName(image);
    _hintPicture->setVisible(true);
    _hint->setText(LT(LTString(hint), "T20", "COLOR_LIGHTKHAKI"));
}

void GamePlayLoadingUI::dispose() {
    // The introduction is a view of its own, so it has to be removed explicitly when the loading
    // screen goes.
    if (_vs) _vs->removeFromParent(true);
    LoadingBackgroundUI::dispose();
}
