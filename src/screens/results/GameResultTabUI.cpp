#include "screens/results/GameResultTabUI.h"

#include "game/legion/Corps.h"
#include "game/matching/BattleManager.h"
#include "net/messages/BattleResultMessages.h"
#include "screens/kit/Kit.h"
#include "screens/results/GameResultLegionUI.h"
#include "screens/results/ResultButtons.h"

const ScreenLayout GameResultTabUI::Layout{
    XMLResources::GAME_RESULT_TAB,
    {{"battle_satus", &GameResultTabUI::_outcome},
     {"middle", &GameResultTabUI::_sides},
     {"onShareButtonClicked", &GameResultTabUI::onShareButtonClicked},
     {"onRewardButtonClicked", &GameResultTabUI::onRewardButtonClicked},
     {"onContinueButtonClicked", &GameResultTabUI::onContinueButtonClicked}}};

GameResultTabUI::GameResultTabUI(Ref<XMO_GameResult_200> resultPackage)
    : _resultPackage(std::move(resultPackage)) {
    Layout.load(*this);
}

void GameResultTabUI::onBuilt() {
    const BATTLE_RESULT_TYPE outcome = BattleManager::instance()->getWinner(*_resultPackage);
    _outcome->setFileName(outcome == BATTLE_RESULT_TYPE::WIN    ? "result/Result_Win_Icon"
                          : outcome == BATTLE_RESULT_TYPE::DRAW ? "result/Result_Draw_Icon"
                                                                : "result/Result_Lose_Icon");
    Ref<XMO_Land_Final_Battle_Element> own, rival;
    for (const auto& legion : _resultPackage->land_final_infos)
        (legion->army_id == Corps::id() ? own : rival) = legion;
    if (own) make<GameResultLegionUI>(*own, true)->addToParent(_sides.get());
    if (rival) make<GameResultLegionUI>(*rival, false)->addToParent(_sides.get());
}

void GameResultTabUI::onShareButtonClicked(UIButton2D& button) { ResultButtons::share(button); }
void GameResultTabUI::onRewardButtonClicked() { lobby().enterGameResultFrameUI(); }
void GameResultTabUI::onContinueButtonClicked() { ResultButtons::goContiune(*_resultPackage); }
