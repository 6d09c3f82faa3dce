/*
 * Shows the pages about players and legions, and the player's own profile. Some windows are opened
 * by calls such as enterLegionInfoUI, which takes a legion's id, and the profile by pressing its
 * button. State that the pages display, such as cups, is set in prepare, before they open.
 */
#include "game/rankings/TopListManager.h"
#include "lobby/DialogOpeners.h"
#include "tests/fixture/LegionPage.h"
#include "tests/fixture/StoreEdition.h"
#include "tests/fixture/Tour.h"

namespace {

constexpr uint32_t OtherLegion = 2;

// Takes the first member in the list, so legion 2 must exist and have at least one.
uint32_t aFounder(Game& game) { return legions(game).find(OtherLegion)->members.front()->role_id; }

}  // namespace

STOP(people_player) { enterPersonalInfoUI(aFounder(game), PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION); }
STOP(people_member_statistics) {
    enterLegionInfoUI(OtherLegion, LEGION_INFO_TYPE::SCORE);
    game.press("legion_list_button_1");
    game.drag("signature", {0, -200}, 300);
}
STOP(people_legion) { enterLegionInfoUI(OtherLegion, LEGION_INFO_TYPE::SCORE); }
STOP(people_legion_clash) {
    enterLegionInfoUI(hall::Legions::VeteransLegion, LEGION_INFO_TYPE::LEGION_VS_LEGION);
}
STOP(people_legion_history) {
    enterLegionInfoUI(hall::Legions::VeteransLegion, LEGION_INFO_TYPE::SCORE);
    game.press("legion_history_button");
    game.press("normal_mode[1]");
}
STOP(people_history_page) {
    openLegion(game, "history_button");
    game.press("normal_mode[1]");
}
STOP(
    people_history_none, .prepare = [](Game& game) {
        withoutLegion(game);
        game.role().profile.has_join_army_bonus = 0;
    }) {
    openLegion(game, "history_button");
}
STOP(people_leagues) { enterPersonalIntroduceUI(); }
STOP(people_clash_leagues) {
    topLists().requestTopList(TopListManager::Board::LegionVsLegion);
    // The window is about the board that was just requested, so the answer has to arrive first.
    game.settle();
    enterLegionVsLegionIntroduceUI();
}
STOP(people_ranks) { enterRankIntroduceUI(game.role().profile.rank_level); }

STOP(
    profile_record, .prepare = [](Game& game) {
        // A reference, so the cups below go into the role's own profile and not into a copy.
        XMO_Attribute_Info_200& profile = game.role().profile;
        profile.person_cup = 2, profile.diamond_cup = profile.land_toplist_cup = 1,
        profile.tank_toplist_cup = 12;
        // An end in the future, 200'000 past the hall's present time, keeps the land cup valid.
        game.role().savedNumber("land cup until") = game.hall().now() + 200'000;
    }) {
    game.press("top_user_button");
}
STOP(profile_statistics) {
    game.press("top_user_button");
    game.drag("personal_text", {0, -240}, 300);
}
STOP(profile_signature) {
    game.press("top_user_button");
    game.press("signature_button");
}
STOP(profile_elite) { game.press("vip_icon_button"); }
STOP(profile_store_edition, storeEdition(1280, 720)) {
    signInAtTheFirm(game);
    game.press("top_user_button");
    game.drag("personal_text", {0, -400}, 300);
}
