#include "game/player/GameManager.h"
#include "game/rankings/TopListManager.h"
#include "peers/hall/Legions.h"
#include "screens/kit/Kit.h"
#include "tests/fixture/Tour.h"

namespace {

constexpr uint32_t OtherLegion = 2;

uint32_t aFounder(Game& game) {
    return game.hall().part<hall::Legions>().find(OtherLegion)->members.front()->role_id;
}

}  // namespace

STOP(people_player) { lobby().enterPersonalInfoUI(aFounder(game)); }
STOP(people_member_statistics) {
    lobby().enterLegionInfoUI(OtherLegion);
    game.press("legion_list_button_1");
    game.drag("signature", {0, -200}, 300);
}
STOP(people_legion) { lobby().enterLegionInfoUI(OtherLegion); }
STOP(people_legion_clash) { lobby().enterLegionInfoUI(hall::Legions::VeteransLegion, 1); }
STOP(people_legion_history) {
    lobby().enterLegionInfoUI(hall::Legions::VeteransLegion);
    game.press("legion_history_button");
    game.press("normal_mode[1]");
}
STOP(people_leagues) { lobby().enterPersonalIntroduceUI(); }
STOP(people_clash_leagues) {
    TopListManager::instance()->requestTopList(TopListManager::Board::LegionVsLegion);
    game.settle();
    lobby().enterLegionVsLegionIntroduceUI();
}
STOP(people_ranks) { lobby().enterRankIntroduceUI(game.role().profile.rank_level); }
