/*
 * Plays short battles and checks what the player sees on the screen and how keys, clicks and
 * touches are answered. A Game acts for the player: it presses, holds, drags and waits until a
 * text or view appears or goes. A Fight is built on that Game and reaches into the battle's
 * server, where tanks are killed, props are put down and scores are given. A change made on the
 * server needs time to reach the screen, so the tests wait for a visible sign before they compare
 * values. Fight::me() is the client's view of the player's tank, fight.fighter() the server's.
 */
#include <gtest/gtest.h>

#include "battle/Joystick.h"
#include "battle/display/PlayerDisplayObject.h"
#include "battle/display/PlayerIconDisplayObject.h"
#include "game/matching/BattleManager.h"
#include "net/messages/SeasonMessages.h"
#include "runtime/display/Stage.h"
#include "runtime/system/Runtime.h"
#include "shell/NotifyCenter.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"
#include "ui/core/UIView.h"
#include "ui/widgets/text/UIText.h"

using enum BATTLE_TYPE;
using arena::PropType;

TEST(HUD, ABattleEndsWithTheScoreboardAndIsLeftFromThere) {
    Game game;
    // The battle is short so that its end is reached within the test. At 68 ms per frame, 300
    // frames last about 20 seconds.
    Fight fight(game, {.type = TEAM_MULTI_PLAY_TYPE, .frames = 300, .calm = true});
    game.see("OBJ_TEAM_DESC");
    // The prop lies 60 units against the turret's direction, so it is behind the player, and the
    // test needs the pointer that leads to it.
    const glm::dvec2 behind = Fight::me().position() - 60. * Fight::me().getTurretForwardDir();
    // The id that the server gives the prop is part of the name of the pointer's view.
    const std::string pointer =
        "entity icon" + std::to_string(fight.server().props.put(PropType::SuperAttack, behind));
    game.see(pointer);
    game.see("HUD_KEY_MOVE");
    // Driving must remove the hint about moving, and the hint about firing must then be there.
    game.hold('W');
    game.waitUntilGone("HUD_KEY_MOVE");
    EXPECT_TRUE(game.sees("HUD_KEY_FIRE"));

    // The first tank is destroyed by the second, so this gives the player the one kill that the
    // scoreboard shows below.
    fight.kill(*fight.foes().at(0), fight.fighter());
    game.hold('T');
    game.see("SCORE_TEAM_LEADING");
    EXPECT_EQ(game.text("scorelist[0]/killed_text"), "1");
    // The same key closes the scoreboard again. It must be gone here, so that what appears after
    // the countdown comes from the end of the battle.
    game.hold('T');
    game.waitUntilGone("SCORE_TEAM_LEADING");

    game.see("0:05");
    game.see("SKIRMISH_WIN");
    EXPECT_FALSE(game.sees(pointer)) << "the pointer would be visible behind the scoreboard";
    game.press("SCORE_CONTINUE");
    game.awaitState(StateType::ExhibitionState);
}

// Two deaths cover both ways back into the battle: a press on the dialog costs money and is quick,
// while waiting costs nothing.
TEST(HUD, ADestroyedPlayerPaysForHisRebirthOrWaits) {
    Game game;
    Fight fight(game, {.calm = true});
    fight.kill(fight.fighter(), *fight.foes().at(0));
    game.see("DIALOG_YOU_ARE_DEAD");
    // Both values are taken before the rebirth, as the checks below compare the time and the money
    // with them.
    const int32_t diedAt = fight.fighter().diedAt, price = Fight::world().rebornPayMoney;
    const auto before = game.role().profile.money;
    game.press("dead");  // ignored, since the dialog has only just appeared
    // After a second the dialog accepts a press. The money is still unchanged, which shows that
    // the early press wasn't merely answered late.
    game.wait(1000);
    EXPECT_EQ(game.role().profile.money, before);
    game.press("dead");
    game.waitUntilGone("DIALOG_YOU_ARE_DEAD");
    EXPECT_TRUE(Fight::me().isAlive());
    // Fewer than 60 frames, about 4 seconds, have passed since the death, so the press brought the
    // tank back and not the end of the waiting time.
    EXPECT_LT(fight.server().frame() - diedAt, 60);
    EXPECT_EQ(game.role().profile.money, before - price);

    // This time nothing is pressed. The tank must come back by itself, and the money must stay at
    // the amount left after the first rebirth.
    fight.kill(fight.fighter(), *fight.foes().at(0));
    game.see("DIALOG_YOU_ARE_DEAD");
    game.waitUntilGone("DIALOG_YOU_ARE_DEAD");
    EXPECT_TRUE(Fight::me().isAlive());
    EXPECT_EQ(game.role().profile.money, before - price);
}

TEST(HUD, BattleKeysDoNothingWhileTheTankIsDestroyed) {
    Game game;
    Fight fight(game, {.skills = {{.id = 4, .slot = 1}}, .calm = true});
    const auto isReady = [] { return Fight::me().joystick()->skills()[0].isReady(); };
    // The skill has to be ready before the tank is destroyed. Otherwise the key would have no
    // effect anyway, and the last check would prove nothing.
    game.until(isReady);
    fight.kill(fight.fighter(), *fight.foes().at(0));
    // The skill's key is tried twice, right after the kill and again once the dialog is open,
    // since the client may learn of the death in between.
    game.hold('1');
    game.see("DIALOG_YOU_ARE_DEAD");
    game.hold('1');
    game.hold('T');
    game.wait(300);
    EXPECT_TRUE(game.sees("DIALOG_YOU_ARE_DEAD")) << "the dialog about the rebirth must stay open";
    // Whether the skill was used can be told after the rebirth: it would still be cooling down.
    // The 300 ms give a late answer of the server time to arrive.
    game.until([] { return Fight::me().isAlive(); });
    game.wait(300);
    EXPECT_TRUE(isReady()) << "a destroyed tank must not use its skills";
}

TEST(HUD, TheDeathDialogWaitsUntilTheScoreboardIsClosed) {
    Game game;
    Fight fight(game, {.calm = true});
    // The player dies while the scoreboard is open. Closing it must then bring up the dialog,
    // which may not get lost behind the board.
    game.hold('T');
    game.see("SCORE_CONTINUE");
    fight.kill(fight.fighter(), *fight.foes().at(0));
    game.press("continue");
    game.see("DIALOG_YOU_ARE_DEAD");
}

// The players who have a cup on the scoreboard must be the winners on the result page.
TEST(HUD, TheScoreboardMarksTheSameWinnersAsTheResult) {
    // There are three winners. With two better foes the player comes third and wins, with three he
    // comes fourth and loses.
    for (const size_t better : {2, 3}) {
        Game game;
        Fight fight(game, {.frames = 150, .calm = true});
        for (size_t i = 0; i < better; ++i)
            fight.server().combat.reward(*fight.foes().at(i), REWARD_TYPE::SCORE, 50);
        // The player's 20 points are fewer than the 50 of the better foes, but more than the foes
        // without a reward have.
        fight.server().combat.reward(fight.fighter(), REWARD_TYPE::SCORE, 20);
        fight.playOut();
        game.see("SCORE_CONTINUE");
        // The cups are counted by asking for winner_icon[0], winner_icon[1] and so on until one is
        // missing.
        size_t cups = 0;
        while (game.sees("winner_icon[" + std::to_string(cups) + "]")) ++cups;
        EXPECT_EQ(cups, 3u);
        game.press("SCORE_CONTINUE");
        // The player's rank is better + 1, so he has a cup if better is less than the number of
        // cups: 2 < 3 is a win, 3 < 3 is not.
        game.see(better < cups ? "result_icon_win" : "result_icon_lose");
    }
}

TEST(HUD, QuittingAsksFirst) {
    Game game({.device = DeviceKind::Android});
    Fight fight(game, {.calm = true});
    // Both keys of the phone must open the question, and "no" must close it again. The second
    // round also shows that the battle went on after the first.
    for (const uint32_t key : {Key::Back, Key::Menu}) {
        game.hold(key);
        game.see("HUD_GAMEOUT");
        game.press("no");
        game.waitUntilGone("HUD_GAMEOUT");
    }
    // Only this time is the question answered with "yes". The way out then leads over the
    // scoreboard, as at the normal end of a battle.
    game.press("out_button");
    game.press("yes");
    game.press("SCORE_CONTINUE");
    game.awaitState(StateType::ExhibitionState);
}

TEST(HUD, APhoneDrivesFiresAndUsesWhatItPicksUp) {
    Game game({.device = DeviceKind::Android});
    Fight fight(game, {.skills = {{.id = arena::SkillId::RadarJammer, .slot = 1}}, .calm = true});
    arena::Fighter &foe = fight.duel(), &me = fight.fighter();
    game.press("fire_button");
    // The hit is awaited on the server, because the shell needs time to reach the foe.
    game.until([&] { return foe.health() < 1; }, "the hit");

    EXPECT_FALSE(game.sees("bonus_button"));
    // Mines put where the tank stands are picked up at once, and the button then shows that there
    // are two.
    for (int i = 0; i < 2; ++i) fight.server().props.put(PropType::Mine, me.position());
    game.see("bonus_button/2");
    game.press("bonus_button");
    // With a single mine left, the button has no number. The one mine on the server is the one
    // just laid.
    game.waitUntilGone("bonus_button/subscript");
    EXPECT_EQ(fight.server().props.mines().size(), 1u);

    // While the countdown is visible the skill can't be used, so the test waits for its end before
    // it presses the button.
    game.waitUntilGone("cd_text");
    game.press("skill1_button");
    game.see("cd_text");
    // The countdown alone only shows what the client believes. A ready time later than the current
    // frame proves that the server accepted the skill.
    game.until([&] { return me.skillReadyAt[0] > fight.server().frame(); }, "the skill");

    const glm::dvec2 start = me.position();
    // On the screen y grows downwards, so -70 pushes the stick up. On the map the tank's y must
    // grow.
    game.drag("joystick", {0, -70}, 1500);
    EXPECT_GT(me.position().y, start.y + 3);
}

TEST(HUD, AThumbOnTheStickDrivesAsSoonAsTheTankIsBack) {
    Game game({.device = DeviceKind::Android});
    Fight fight(game, {.calm = true});
    game.wait(500);
    // The position is kept in a variable that touch() reads by reference, so each step below moves
    // the thumb first and then sends the event.
    glm::dvec2 thumb = Hands::view("joystick")->absCenterPos();
    const auto touch = [&](PointerEvent::Phase phase) {
        // All events carry the same pointer id, 3, and therefore belong to one finger from Down to
        // Up.
        rt().stage->pointer({PointerEvent::Kind::Touch, phase, 3, thumb.x, thumb.y});
        game.wait(30);
    };
    // Measures on the server how far the tank gets within a second, so a movement that only the
    // client shows doesn't count.
    const auto driven = [&] {
        const glm::dvec2 start = fight.fighter().position();
        game.wait(1000);
        return glm::distance(start, fight.fighter().position());
    };
    touch(PointerEvent::Phase::Down);
    thumb.y -= 70;
    touch(PointerEvent::Phase::Move);
    EXPECT_GT(driven(), 2);
    // The thumb stays on the stick from here until after the rebirth, and no further event is
    // sent. The tank must stand still while destroyed and then drive again by itself.
    fight.kill(fight.fighter(), *fight.foes().front());
    EXPECT_LT(driven(), .1);
    game.until([&] { return Fight::me().isAlive(); });
    EXPECT_GT(driven(), 2);
    touch(PointerEvent::Phase::Up);
    // The tank gets a second to come to rest before its movement is measured again.
    game.wait(1000);
    EXPECT_LT(driven(), .1);

    fight.kill(fight.fighter(), *fight.foes().front());
    game.see("DIALOG_YOU_ARE_DEAD");
    // The thumb returns to the centre of the stick, since a new touch starts there and is then
    // moved up by 70 again.
    thumb.y += 70;
    touch(PointerEvent::Phase::Down);  // the finger is already on the joystick before the rebirth
    thumb.y -= 70;
    touch(PointerEvent::Phase::Move);
    game.until([&] { return Fight::me().isAlive(); });
    EXPECT_GT(driven(), 2);
}

// The player's side is green. Its two kills and the one kill of the other side must not be mixed
// up, hence the different numbers.
TEST(HUD, ThePanelOfADeathMatchCountsBothSides) {
    Game game;
    Fight fight(game, {.type = TANK_SEASON, .calm = true});
    const auto foes = fight.foes();
    fight.kill(*foes.at(0), fight.fighter());
    fight.kill(*foes.at(1), fight.fighter());
    fight.kill(fight.fighter(), *foes.at(2));
    // The dialog belongs to the last of the three kills, so the counters are read only after it
    // has arrived.
    game.see("DIALOG_YOU_ARE_DEAD");
    EXPECT_EQ(game.text("green_value"), "2");
    EXPECT_EQ(game.text("red_value"), "1");
    EXPECT_EQ(game.text("green_team_score"), "2");
}

TEST(HUD, ADragOnFreeScreenAimsTheScopeAndNothingElse) {
    for (const DeviceKind device : {DeviceKind::Desktop, DeviceKind::Android}) {
        SCOPED_TRACE(int(device));
        Game game({.device = device});
        Fight fight(game, {.type = DOMINATION, .calm = true});
        // Drags by 100 to the right from the given point and returns how far the turret's
        // direction has changed, which is 0 if the drag did nothing.
        const auto turnByDrag = [&](glm::dvec2 from) {
            using enum PointerEvent::Phase;
            const auto kind =
                device == DeviceKind::Desktop ? PointerEvent::Kind::Mouse : PointerEvent::Kind::Touch;
            const glm::dvec2 before = Fight::me().getTurretForwardDir();
            for (const auto& [phase, x] :
                 {std::pair(Down, from.x), {Move, from.x + 100}, {Up, from.x + 100}}) {
                rt().stage->pointer({kind, phase, 0, x, from.y});
                // The turret turns gradually, so each step of the drag gets time to take effect
                // before the next.
                game.wait(600);
            }
            return glm::distance(before, Fight::me().getTurretForwardDir());
        };
        // Without the scope, the same drag must leave the turret alone.
        EXPECT_LT(turnByDrag({450, 300}), 0.001);
        game.press("optical_sight");
        game.see("lens");
        // Two starting points show that the scope doesn't depend on one particular spot of the
        // screen.
        for (const glm::dvec2 from : {glm::dvec2(450, 300), {700, 450}}) EXPECT_GT(turnByDrag(from), 0.05);
        // Pressing and releasing the pointer during the drags must not have fired the gun.
        EXPECT_EQ(fight.fighter().tally.shots, 0);
    }
}

TEST(HUD, BothRebirthCountdownsShowTheSameTime) {
    Game game;
    Fight fight(game, {.type = DOMINATION, .calm = true});
    fight.kill(fight.fighter(), *fight.foes().at(0));
    game.see("DIALOG_YOU_ARE_DEAD");
    int looks = 0;
    for (; !Fight::me().isAlive(); ++looks) {
        // The scoreboard may show 0 for a while. This happens if the player dies just as others are reborn,
        // so that he must wait for the next round of rebirths.
        const auto agree = [&] {
            // Only the last digit is compared, as the two texts are written differently. For
            // example, a board with "12" agrees with "0:12", because the '2' occurs in it.
            const std::string board = game.text("dead_text");
            return board == "0" || game.text("domination/time_text").find(board.back()) != std::string::npos;
        };
        if (!agree()) game.wait(50);  // one countdown may change a moment before the other
        EXPECT_TRUE(agree()) << game.text("dead_text") << ", " << game.text("domination/time_text");
        game.wait(200);
    }
    // At least six looks, 200 ms apart, are needed. If the tank were back at once, the loop would
    // have compared nothing.
    EXPECT_GT(looks, 5);
}

TEST(HUD, ShowsSharesAsPercentages) {
    Game game;
    Fight fight(game, {.type = DOMINATION, .calm = true});
    EXPECT_EQ(game.text("my_team_text"), "0.0%");
    // This must be a reference: the effects have to reach the numbers that the HUD reads, not a
    // copy.
    TankNumbers& numbers = Fight::me().numericalObject;
    for (const auto& [type, share] : {std::pair(EFFECT_TYPE::COOLANT, 0.2f), {EFFECT_TYPE::DAMAGE, 0.125f}})
        numbers.applyEffect(num(type), share, 0, Fight::world().frameSync.remoteGameFrame, 150, 150, 1);
    // A whole percentage is written without decimals, so 0.2 becomes "+20%", while 0.125 keeps its
    // half as "+12.5%". The team's share above has a decimal even for zero.
    game.see("+20%");
    game.see("+12.5%");
}

TEST(HUD, AnAttackOnAnUnknownMapNamesOnlyTheLegion) {
    Game game;
    Fight fight(game, {.type = LEGION_ENCOUNTER_TYPE, .calm = true});
    const auto attack = make<XMO_Legion_Arena_Fight_Info>();
    attack->match_army_name = "Iron Wolves";
    attack->match_army_icon = 1;
    // The test relies on 999 not being the id of any map, so there is no place name to put into
    // the message.
    attack->map_id = 999;
    battles().setLegionArenaFightInfo(attack);
    // The legion's name has to be on the screen first. Before that, the missing words would say
    // nothing about the message.
    game.see("legion_name");
    EXPECT_EQ(game.screen().find("under attack"), std::string::npos);
}

TEST(HUD, NoPlateStaysOverTheNameOfAnother) {
    Game game;
    Fight fight(game, {.type = DOMINATION});
    // The test looks at the plates every 68 ms. For each pair of tanks, this counts the consecutive looks at
    // which the plate of one covered the name of the other.
    std::map<std::pair<int32_t, int32_t>, int> looks;
    int longest = 0;
    size_t most = 0;
    // This battle isn't calm, so the tanks move and meet. 1500 looks at 68 ms cover about 100
    // seconds of it.
    for (int look = 0; look < 1500; ++look) {
        fight.play(1);
        std::vector<std::pair<int32_t, const UIView*>> plates;
        for (const auto& tank : Fight::world().players()) {
            const auto* plate = PlayerDisplayObject::of(*tank).plate();
            // Plates that are fading in or out don't count, nor do those of destroyed tanks.
            if (plate && plate->visible() && plate->alpha() == 1 && tank->isAlive())
                plates.emplace_back(tank->id, plate);
        }
        most = std::max(most, plates.size());
        for (const auto& [id, plate] : plates) {
            for (const auto& [other, above] : plates) {
                const Box cut =
                    intersect(plate->find("head_text")->absRect(), above->find("head_name")->absRect());
                // The order of the pair matters: the text of the first is compared with the name
                // of the second, and the reverse case has its own counter.
                int& covered = looks[{id, other}];
                // An overlap of up to 4 in width or height is tolerated. The counter restarts at
                // the first look without a cover, so covered, covered, free, covered gives 1, 2,
                // 0, 1.
                covered = id != other && cut.width > 4 && cut.height > 4 ? covered + 1 : 0;
                longest = std::max(longest, covered);
            }
        }
    }
    // At least five plates must have been visible at the same time, otherwise the battle was too
    // empty to test anything.
    EXPECT_GT(most, 4u);
    // Seven looks in a row are allowed, and 7 * 68 ms are 476 ms.
    EXPECT_LT(longest, 8) << "one plate may cover another for at most half a second";
}

TEST(HUD, RepeatedAnnouncementsAreShownButRepeatedRefusalsAreNot) {
    Game game;
    Fight fight(game, {.calm = true});
    // Lets something happen twice in a row and returns how often a line became readable in the
    // following 3 seconds, which are 60 looks at 50 ms.
    const auto linesAfter = [&](const std::function<void()>& happens) {
        const auto isRead = [] {
            const auto lines = Hands::view("special_text")->children();
            return !lines.empty() && (*lines.begin())->alpha() == 1;
        };
        // A line left over from before would be counted too, so the test waits until none is
        // readable.
        game.until([&] { return !isRead(); });
        happens(), happens();
        int lines = 0;
        bool before = false;
        for (int look = 0; look < 60; ++look) {
            // Counts only the change from unreadable to readable. The looks no, yes, yes, no, yes
            // make 2 lines, not 3.
            lines += isRead() && !before;
            before = isRead();
            game.wait(50);
        }
        return lines;
    };
    // Announces the event on the client directly, without a real kill or assist on the server.
    const auto event = [](SPECIAL_EVENT_TYPE type, KILL_WAY_TYPE way) {
        NotifyCenter::instance()->specialEvent.execute(Fight::me(), num(type), 1, num(way));
    };
    using enum SPECIAL_EVENT_TYPE;
    EXPECT_EQ(linesAfter([&] { event(ASSIST_EVENT, KILL_WAY_TYPE::NORMAL_WAY); }), 2);
    EXPECT_EQ(linesAfter([&] { event(KILLED_EVENT, KILL_WAY_TYPE::HEAD_SHOT); }), 2);
    // A refusal may be caused many times by a player who keeps pressing a key, so the second one
    // must not appear as another line.
    EXPECT_EQ(linesAfter([] { Fight::world().hud().showTip("SKILL_FAILED_TEXT", "COLOR_RED"); }), 1);
}

TEST(HUD, TheBackgroundOfAnAnnouncementFitsItsTextAndVanishesWithIt) {
    Game game;
    Fight fight(game, {.calm = true});
    // Shows a tip and returns the width of the plate behind it. The plate's name tells
    // announcements and refusals apart.
    const auto width = [&](const char* words, const char* colour, const char* band) {
        Fight::world().hud().showTip(words, colour);
        game.see(band);
        game.wait(500);
        return Hands::view(band)->width();
    };
    const double brief = width("HUD_MINE_TIPS", "COLOR_GREEN_3", "special_plate");
    // The second text is longer, so a plate that didn't adapt to its text would fail here.
    EXPECT_GT(width("HUD_N2O_EXP_LEVEL_LOCK", "COLOR_RED", "refusal_plate"), brief)
        << "a refusal must replace the announcement immediately";
    EXPECT_FALSE(game.sees("special_plate"));
    // No new tip comes in these 4 seconds, so the plate has to vanish together with its own text.
    game.wait(4000);
    EXPECT_FALSE(game.sees("refusal_plate"));
}

TEST(HUD, OnlyOneMessageIsShownInTheMiddleAtATime) {
    for (const BATTLE_TYPE type : {FREE_MULTI_PLAY_TYPE, DOMINATION}) {
        SCOPED_TRACE(num(type));
        Game game(
            // Uses Japanese, since its texts need the most room.
            {.setUpDevice = [](TestRuntime& device) { device.app.languageCode = "ja"; }});
        Fight fight(game, {.type = type, .calm = true});
        arena::Fighter& foe = *fight.foes().at(0);
        game.see("battle_tips");
        const auto kill = [](uint32_t kills) {
            NotifyCenter::instance()->specialEvent.execute(Fight::me(), num(SPECIAL_EVENT_TYPE::KILLED_EVENT),
                                                           kills, 0);
        };
        // Two announcements at once must not stand below each other: the second has to wait for
        // its turn.
        kill(8), kill(9);
        game.wait(400);
        const UIView* lines = Hands::view("special_text");
        // This must be an ASSERT, since the first child is dereferenced below.
        ASSERT_EQ(lines->children().size(), 1u);
        EXPECT_FALSE(game.sees("battle_tips/text")) << "the banner must wait until the lines have gone";
        const UIView& line = **lines->children().begin();
        EXPECT_LT(line.absY() + line.height(), 0.45 * game.setup.height)
            << "the line must not cover the player's tank";
        // The comma makes the wait part of the loop, so the three announcements come 1.5 seconds
        // apart and keep the banner waiting.
        for (const uint32_t kills : {10, 11, 12}) kill(kills), game.wait(1500);
        game.see("battle_tips/text");  // the banner appears after the last message
        game.wait(5000);               // at first, a new tank can't be damaged
        // The area must be empty before the next step, which checks that a line doesn't appear too
        // early.
        game.until([&] { return lines->children().empty(); });
        kill(8);  // announces the kill, as the server does before the hit is visible
        fight.server().combat.hurt(foe, fight.fighter(), {arena::Hit::Shell, 10, foe.position()});
        fight.catchUp();
        // The line must appear between 400 and 1000 ms after the hit: the first check demands that
        // it isn't there yet, the second that it is.
        game.wait(400);
        EXPECT_TRUE(lines->children().empty()) << "the line must wait until the damage has been shown";
        game.wait(600);
        EXPECT_EQ(lines->children().size(), 1u);
    }
}
