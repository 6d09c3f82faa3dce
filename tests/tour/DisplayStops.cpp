/*
 * Builds scenes on the battlefield for the tour. Every stop starts a Fight and most then place
 * tanks, props or marks directly on its server, so that a scene does not depend on how a battle
 * happens to go. The waits that follow give the game time to show the new state. Where a short
 * moment matters, the stop takes its own named pictures.
 */
#include "tests/fixture/Fight.h"
#include "tests/fixture/Tour.h"
#include "world/EntityDisplayManager.h"

using enum SKILL_SPECIAL_EFFECT_TYPE;

STOP(field_first_view, .toLobby = true) {
    const uint32_t map = game.setup.device == DeviceKind::Desktop ? 3 : 2;  // a phone must download map 3
    Fight fight(game, {.type = BATTLE_TYPE::TEAM_MULTI_PLAY_TYPE, .map = map});
    game.hold('W', 2500);
}

// Takes twelve pictures, from the shot until the enemy's tank is a wreck.
STOP(field_kill, .toLobby = true) {
    Fight fight(game, {.calm = true});
    arena::Fighter& foe = fight.duel(30);
    // Leaves the enemy exactly 1 HP, so that the next shell destroys it. With 500 HP, for example,
    // the damage would be 499.
    fight.server().combat.hurt(foe, fight.fighter(),
                               {arena::Hit::Shell, foe.numbers.HP() - 1, foe.position()});
    game.wait(1500);
    game.setup.device == DeviceKind::Desktop ? game.key(' ', true) : game.press("fire_button");
    // The second condition ends the wait even if the shot was so brief that its display was never
    // noticed.
    game.until([&] { return EntityDisplayManager::instance()->numItems("firing") > 0 || !foe.fights(); },
               "the shot");
    game.key(' ', false);
    int frame = 0;
    // The first five pictures follow without a wait, because the flash is short. Later gaps grow
    // up to 600 ms, about 1.4 seconds in all. Numbering from 10 to 21 keeps the names at two
    // digits and in order.
    for (const int ms : {0, 0, 0, 0, 0, 30, 60, 100, 130, 200, 300, 600}) {
        game.wait(ms);
        game.picture("field-kill-" + std::to_string(10 + frame++));
    }
}

STOP(field_skills, .toLobby = true) {
    Fight fight(game, {.calm = true});
    arena::Fighter &foe = fight.duel(26), &me = fight.fighter();
    const auto others = fight.foes();
    // The neighbours stand 13 to either side of the enemy, so that the effects on the three tanks
    // can be told apart.
    fight.put(*others[1], foe.position() + glm::dvec2(-13, 4), 2);
    fight.put(*others[2], foe.position() + glm::dvec2(13, 0), 4);
    arena::Combat& combat = fight.server().combat;
    combat.mark(foe, ELECTROMAGNETIC, 300, me);
    combat.mark(*others[1], HUNTER_MARK, 300, me);
    combat.mark(*others[1], HIGH_INJURY_FIRE, 300, me);
    combat.mark(*others[2], RADAR_JAMMING_RECEIVER, 300, me);
    combat.effect(*others[2], EFFECT_TYPE::EXPLOSION_SEED, 2, 100, me);
    game.wait(1000);
}

// All other tanks stand close together, but each name must be readable.
STOP(field_crowd, .toLobby = true) {
    Fight fight(game, {.type = BATTLE_TYPE::TEAM_MULTI_PLAY_TYPE, .calm = true});
    fight.put(fight.fighter(), {0, -84});
    int i = 0;
    for (const auto& other : fight.server().fighters) {
        if (other.get() == &fight.fighter()) continue;
        // The columns repeat after five tanks, from -12 to 4, while each tank stands 9 farther
        // away than the one before. The seventh, with i = 6, stands at {-8, 4}.
        fight.put(*other, {-12 + 4 * (i % 5), -50 + 9 * i}, 0.3 * i);
        ++i;
    }
    game.wait(1000);
}

STOP(field_pickups, .toLobby = true) {
    using enum arena::PropType;
    Fight fight(game, {.type = BATTLE_TYPE::FREE_FAK_DIAMOND_TYPE, .calm = true});
    arena::Fighter& foe = fight.duel(38);
    const glm::dvec2 here = fight.fighter().position();
    // std::exchange hands out the old x and then adds 4, so the eight props lie in a row from -14
    // to 14.
    double x = -14;
    for (const auto type : {Repair, Coolant, Attack, Mine, Boost, Diamond, Fund, Fuel})
        fight.server().props.put(type, here + glm::dvec2(std::exchange(x, x + 4), 20));
    fight.server().props.put(SuperAttack, here + glm::dvec2(9, 30), {.falls = true});
    fight.server().props.put(SuperScore, here + glm::dvec2(-10, -40), {.falls = true});
    fight.server().combat.reward(foe, REWARD_TYPE::DIAMOND, 3);
    game.wait(2000);
}

STOP(field_bomber, .toLobby = true) {
    Fight fight(game, {.calm = true});
    const glm::dvec2 target = fight.duel(34).position();
    SkillShow& skills = fight.world().skillShow();
    // The effects go straight to the display and not through a skill on the server, so the warning
    // and the strike can be timed separately.
    skills.applyEffect(BOMBER_PREPARE, target);
    game.wait(700);
    game.picture("field-bomber-warning");
    skills.applyEffect(BOMBER, target);
    game.wait(200);
    game.picture("field-bomber-strike");
}

STOP(field_bush, .toLobby = true) {
    Fight fight(game, {.calm = true});
    fight.put(*fight.foes()[0], {84, -10}, 3);
    fight.put(fight.fighter(), {86, -40});
    game.wait(1000);
}

// Two enemies, one of them in the bush ahead. All others are behind the camera.
STOP(field_hidden, .toLobby = true) {
    Fight fight(game, {.calm = true});
    const std::vector<arena::Fighter*> foes = fight.foes();
    // The 8. keeps the calculation in floating point. With the unsigned i alone, 88 - 8 * 12 would
    // wrap around instead of giving -8.
    for (size_t i = 2; i < foes.size(); ++i) fight.put(*foes[i], {88 - 8. * i, -112});
    fight.put(*foes[0], {16, -55}, 2);
    fight.put(*foes[1], {28, -52}, 2);
    fight.put(fight.fighter(), {14, -88});
    // Waits for the state itself, since a fixed time could end before the bush has hidden the
    // first enemy.
    game.until([&] { return Fight::tank(*foes[0]).isHidden && !Fight::tank(*foes[1]).isHidden; }, "the bush");
    game.wait(1000);
}

STOP(field_boost, .toLobby = true) {
    Fight fight(game, {.map = 2, .calm = true});
    fight.put(fight.fighter(), {0, -76});
    // Lies at the tank's own position, so the tank collects it without driving.
    fight.server().props.put(arena::PropType::Boost, fight.fighter().position());
    game.wait(1000);
    if (game.setup.device == DeviceKind::Desktop) {
        // W is not released, so the tank is still driving when the stop ends.
        game.key('W', true);
        game.hold('R');
        game.wait(1500);
    } else {
        game.press("n2o_button");
        game.drag("joystick", {0, -70}, 1500);
    }
}
