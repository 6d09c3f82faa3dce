/*
 * Shows the outcome of a legion final with both legions side by side. The result package is kept
 * for the life of the page: onBuilt() reads the winner and the legions from it, saveState()
 * returns it, and the continue button passes it on to ResultButtons.
 */
#include "screens/results/GameResultTabUI.h"

#include "game/legion/Corps.h"
#include "game/matching/BattleManager.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/BattleResultMessages.h"
#include "screens/kit/Kit.h"
#include "screens/results/GameResultLegionUI.h"
#include "screens/results/GoldLeaf.h"
#include "screens/results/ResultButtons.h"

const ScreenLayout GameResultTabUI::Layout{
    LayoutName{"game_result_main"},
    {{"battle_satus", &GameResultTabUI::_outcome},
     {"middle", &GameResultTabUI::_sides},
     {"onShareButtonClicked", &GameResultTabUI::onShareButtonClicked},
     {"onRewardButtonClicked", [] { lobby().enterGameResultFrameUI(); }},
     {"onContinueButtonClicked", &GameResultTabUI::onContinueButtonClicked}}};

GameResultTabUI::GameResultTabUI(Ref<XMO_GameResult_200> resultPackage)
    : _resultPackage(std::move(resultPackage)) {
    Layout.load(*this);
}

void GameResultTabUI::onBuilt() {
    struct Outcome {
        std::string picture, word, color;
    };
    const BATTLE_RESULT_TYPE result = battles().getWinner(*_resultPackage);
    // Whatever is neither a win nor a draw is shown as a defeat. The picture's word is part of two
    // file names, so "Win" gives "result/Result_Win_Icon" and "result/Light_Win".
    const Outcome outcome = result == BATTLE_RESULT_TYPE::WIN ? Outcome{"Win", "SCORE_TEAM_WIN", "#FFD25A"}
                            : result == BATTLE_RESULT_TYPE::DRAW
                                ? Outcome{"Draw", "SKIRMISH_DRAW", "#DCEBF5"}
                                : Outcome{"Lose", "SCORE_TEAM_LOST", "COLOR_WHITE"};
    _outcome->setFileName("result/Result_" + outcome.picture + "_Icon");
    find<UIImage2D>("outcome_light")->setFileName("result/Light_" + outcome.picture);
    find<UIText>("outcome")->showIn(outcome.color, LTString(outcome.word));
    if (result == BATTLE_RESULT_TYPE::WIN) {
        find("gold")->setVisible(true);
        find("gold_leaf")->group2D()->add(make<GoldLeaf>(true));
    }
    Ref<XMO_Land_Final_Battle_Element> own, rival;
    // The condition selects which of the two references is assigned. An entry with the player's
    // legion id becomes `own`, any other one `rival`; if several fall on the same side, the last
    // one stays.
    for (const auto& legion : _resultPackage->land_final_infos)
        (legion->army_id == Corps::id() ? own : rival) = legion;
    // Either side can be null, for example if the package lists no legion with the player's id.
    // That half is then left out.
    if (own) make<GameResultLegionUI>(*own, true)->addToParent(_sides.get());
    if (rival) make<GameResultLegionUI>(*rival, false)->addToParent(_sides.get());
    // Without the share button, the remaining two move to equal distances on both sides of the
    // middle.
    if (!ResultButtons::canShare()) {
        find("share_button")->setVisible(false);
        find("reward_button")->setAlignPointX(getAdaptX(-147));
        find("continue_button")->setAlignPointX(getAdaptX(147));
    }
}

void GameResultTabUI::onShareButtonClicked(UIButton2D& button) { ResultButtons::share(button); }
void GameResultTabUI::onContinueButtonClicked() { ResultButtons::goContiune(*_resultPackage); }
