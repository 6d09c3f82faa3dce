/*
 * Shows the battle screen in various modes, on several devices and at chosen moments. A Fight
 * starts a battle and gives access to its server, where pickups, damage and marks are applied
 * directly, while presses go through game. equip sets up a duel with much to display, and midway
 * and showBoard show a battle that has run for a while. The helpers may let their Fight go, since
 * the stops carry on with game alone.
 */
#include "game/matching/BattleManager.h"
#include "net/messages/SeasonMessages.h"
#include "tests/fixture/Fight.h"
#include "tests/fixture/Tour.h"

using enum BATTLE_TYPE;
using arena::PropType;

namespace {

// Starts a battle with skills that are ready, an enemy in the sight, and all kinds of pickups.
void equip(Game& game) {
    using namespace arena::SkillId;
    Fight fight(game, {.type = TEAM_MULTI_PLAY_TYPE,
                       .skills = {{.id = RepairKit, .slot = 1},
                                  {.id = Airburst, .slot = 2},
                                  {.id = RadarJammer, .slot = 3}},
                       .calm = true});
    arena::Fighter& foe = fight.duel();
    // Put where the fighter stands, so that it needn't drive to reach them: seven pickups, with
    // Mine and Boost twice.
    for (const PropType type : {PropType::Mine, PropType::Mine, PropType::Boost, PropType::Boost,
                                PropType::Attack, PropType::Coolant, PropType::Fund})
        fight.server().props.put(type, fight.fighter().position());
    // The hit is worth a third of numbers.HP(), 300 if that is 900, so the health shown is neither
    // full nor gone.
    fight.server().combat.hurt(fight.fighter(), foe,
                               {arena::Hit::Shell, fight.fighter().numbers.HP() / 3, foe.position()});
    // The changes above were made on the server; this lets the game receive them before a caller
    // presses anything.
    fight.catchUp();
}

// Uses a skill by its key or, on a phone, by its button.
void use(Game& game, uint32_t key, const char* button) {
    // A desktop game gets the key held down and other devices get the named button, so one call
    // serves both.
    game.setup.device == DeviceKind::Desktop ? game.hold(key) : game.press(button);
}

void useAll(Game& game) {
    use(game, 'R', "n2o_button"), use(game, '2', "skill2_button"), use(game, ' ', "fire_button");
}

Fight midway(Game& game, BATTLE_TYPE type) {
    Fight fight(game, {.type = type});
    fight.play(25'000);
    // After 25 seconds of battle the fighter may just have been destroyed, so this waits until it
    // is back.
    game.until([] { return Fight::me().isAlive(); });
    return fight;
}

void showBoard(Game& game, BATTLE_TYPE type) {
    midway(game, type);
    use(game, 'T', "score_button");
}

}  // namespace

STOP(hud_start, .toLobby = true) {
    Fight fight(game);
    game.see("OBJ_FFA_DESC");
}

STOP(hud_equipped, .toLobby = true) {
    equip(game);
    useAll(game);
}

STOP(hud_phone, .device = DeviceKind::Android) {
    equip(game);
    useAll(game);
}

STOP(hud_scope, .toLobby = true) {
    equip(game);
    use(game, 'Q', "optical_sight");
    game.see("lens");
}

STOP(hud_jammed, .toLobby = true) {
    Fight fight(game, {.type = TEAM_MULTI_PLAY_TYPE, .calm = true});
    arena::Fighter& foe = fight.duel();
    fight.server().combat.mark(fight.fighter(), SKILL_SPECIAL_EFFECT_TYPE::RADAR_JAMMING_RECEIVER, 300, foe);
    game.until([&] { return game.sees("minimap_radar_jamming"); });  // visible for only two frames at a time
}

STOP(hud_death, .toLobby = true) {
    Fight fight = midway(game, FREE_MULTI_PLAY_TYPE);
    fight.put(fight.fighter(), {0, -84});  // away from bushes, which would hide half of the field
    fight.kill(fight.fighter(), *fight.foes().at(0));
    game.see("DIALOG_YOU_ARE_DEAD");
}

STOP(hud_find_and_keep, .toLobby = true) { showBoard(game, FREE_FAK_FUND_TYPE); }
STOP(hud_death_match, .toLobby = true) { showBoard(game, TANK_SEASON); }
STOP(hud_land_war, .toLobby = true) { showBoard(game, LAND_WAR_3V3V3); }
STOP(hud_domination, .toLobby = true) { midway(game, DOMINATION); }

STOP(hud_end, .toLobby = true) {
    Fight(game, {.type = TEAM_MULTI_PLAY_TYPE, .frames = 300}).playOut();
    game.see("SCORE_CONTINUE");
}

STOP(hud_last_seconds, .toLobby = true) {
    Fight fight(game, {.type = LAND_WAR_3V3V3, .frames = 400});
    fight.play(18'000);
    // After 18 seconds of a battle cut to 400 frames, the clock is close to five seconds.
    game.see("0:05");
}

STOP(hud_legion, .toLobby = true) {
    Fight fight(game, {.type = LEGION_ENCOUNTER_TYPE});
    battles().legionArenaFightInfo = make<XMO_Legion_Arena_Fight_Info>();
    battles().legionArenaFightInfo->match_army_name = "Iron Wolves";
    battles().legionArenaFightInfo->match_army_icon = battles().legionArenaFightInfo->map_id = 1;
    // Raised last, when the name, icon and map of the other legion are filled in.
    battles().needShowFightInfo = true;
    game.see("legion_name");
}

STOP(hud_notched_phone, .device = DeviceKind::IOS, .width = 2436, .height = 1125) { equip(game); }

STOP(hud_tablet_board, .device = DeviceKind::IOS, .width = 2732, .height = 2048) {
    equip(game);
    game.press("score_button");
}
