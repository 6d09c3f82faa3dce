/*
 * Plays the land war map as a player would, with presses, drags and typed digits, and compares the
 * screen with the client's data and with the requests that reached the hall. A test starts a Game,
 * often with a prepare function that sets up the hall's war, then usually calls openWorldMap and
 * selectLand before it touches the page. Views are found by a sign, which is a name or a path such
 * as "about_land/leader_value". Steps within a test build on each other, because the selection,
 * the zoom level and the legion's glory carry over from one to the next. Some tests make the hall
 * refuse a request or change its answer, to see how the page copes.
 */
#include <gtest/gtest.h>

#include "data/LegionCodes.h"
#include "data/rows/LegionRows.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/legion/RoleFlags2Manager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LandWarMessages.h"
#include "peers/hall/Legions.h"
#include "peers/hall/Standings.h"
#include "peers/hall/WarRecords.h"
#include "runtime/base/Find.h"
#include "runtime/display/Stage.h"
#include "runtime/system/Runtime.h"
#include "screens/kit/Kit.h"
#include "screens/landwar/LandWarUI.h"
#include "screens/landwar/WorldMapLandSaleUI.h"
#include "screens/landwar/WorldMapShapes.h"
#include "screens/landwar/WorldMapUI.h"
#include "tests/fixture/WarWays.h"
#include "ui/widgets/text/UIInputText.h"

namespace {

using enum LAND_WAR_STAGE_TYPE;
using Fault = hall::Hall::Fault;

// The tests rely on the state that these lands have in the hall's setup. FreeLand has no owner, so
// its panel shows a placeholder instead of a legion's name, and the lowest bid for RedKiln is
// 1500.
constexpr uint32_t OwnLand = 102, RedKiln = 203, BrakmoorHall = 210, FreeLand = 205;

// Returns the hall's own record of the player's legion, not the client's copy. The player must be
// in a legion, since the result is dereferenced at once.
hall::Legion& legionOf(Game& game) { return *game.hall().part<hall::Legions>().of(game.role()); }
// Gives the legion two amounts that a bid can draw on. A bid of 4500 takes all 4100 of military
// glory and 400 of the 900 active glory, which leaves 500. Tests below depend on these exact
// numbers.
void atAuction(Game& game) {
    warAt<AUCTION>(game);
    legionOf(game).military_glory = 4100;
    legionOf(game).activity_military_glory = 900;
}

// The sign must belong to an existing button. The cast to a reference throws std::bad_cast for a
// view of another type, so a wrong sign fails the test instead of counting as disabled.
bool enabled(const std::string& sign) { return !dynamic_cast<UIButton2D&>(*Hands::view(sign)).isDisabled(); }
// The map moves by changing the position of this view inside its group, so two readings tell
// whether and in which direction it was moved.
glm::dvec2 mapPlace() { return Hands::view("content_group/content")->position(); }
// Returns the distance per axis from the point (512, 320), the middle of an area of 1024 by 640.
// It suits tests that keep the default size of the game, not those that set a width and height.
glm::dvec2 offCentre(const std::string& sign) {
    return glm::abs(Hands::view(sign)->absCenterPos() - glm::dvec2(512, 320));
}
// Allows less than 3 units per axis: a centre at (514, 318) passes, one at (515, 320) doesn't.
bool isCentred(const std::string& sign) { return offCentre(sign).x < 3 && offCentre(sign).y < 3; }

// Reads the text as the player sees it, so an empty field and "0" remain different results.
std::string bid() { return dynamic_cast<UIInputText&>(*Hands::view("sale_num/input")).textField()->text(); }
// Replaces the whole bid by keystrokes, so the field's own checks see each digit. End comes first
// because Backspace deletes only what is before the cursor, and the loop ends only when the field
// is empty.
void typeBid(Game& game, const std::string& digits) {
    game.press("sale_num/input");
    game.hold(Key::End);
    while (!bid().empty()) game.hold(Key::Backspace);
    game.type(digits);
    game.wait(100);
}
// Waits for the message before the press and until it has gone after it, so that the caller's next
// press can't land on a message that is still closing.
void dismiss(Game& game, const char* key) {
    game.see(key);
    game.press("yes");
    game.waitUntilGone(key);
}

// Returns the names in the rows of the search window, such as "1. Harrow".
std::vector<std::string> rows() {
    std::vector<std::string> names;
    // The number of names found so far is also the index of the next row. The loop asks for
    // name[0], name[1] and so on, and the cast gives null at the first index without a text, which
    // ends it.
    while (const auto* name = dynamic_cast<UIText*>(
               Hands::view("world_map_search/name[" + std::to_string(names.size()) + "]")))
        names.push_back(name->text());
    return names;
}

// One long visit in which later checks need the earlier steps: the bid needs the land chosen
// through the search, and the check of the map's place needs a map that is zoomed in with nothing
// selected.
TEST(WorldMap, LeadsFromTheTileToABidAndThroughTheRules) {
    Game game({.prepare = atAuction});
    openWorldMap(game);
    EXPECT_TRUE(isCentred("svg_MID"));
    // These signs tell the zoomed-out map from the zoomed-in one. Zoomed out, it shows the
    // countdown and the zones, but no shapes of single lands and no button to bid.
    EXPECT_TRUE(game.sees("count_down") && game.sees("search_HL") && !game.sees("auction") &&
                !game.sees("svg_HARROW"));
    EXPECT_NE(game.text("zone_WEST").find("3 VS 3 VS 3"), std::string::npos);
    EXPECT_FALSE(game.sees("zone_MID/next_stage"));

    // A drag in any direction must not count as a tap.
    for (const glm::dvec2 way : {glm::dvec2(90, 0), {-90, 0}, {0, 70}, {0, -70}, {60, 60}}) {
        const glm::dvec2 before = mapPlace();
        game.drag("svg_MID", way, 300);
        game.wait(600);
        // Compares only the direction, per axis. For a drag of (90, 0) the signs must be (1, 0),
        // so the map must move right and must not shift vertically at all.
        EXPECT_EQ(glm::sign(mapPlace() - before), glm::sign(way));
        ASSERT_TRUE(game.sees("add")) << "a drag must not zoom in";
    }
    game.drag("svg_MID", {0, 300}, 600);  // tries to move the map beyond its edge
    game.wait(600);
    ASSERT_TRUE(game.sees("add")) << "a drag must not zoom in";
    game.press("svg_MID");
    // The zoom buttons replace each other: "add" is offered only while the map is zoomed out,
    // "sub" only while it is zoomed in. Later checks use them to tell which state the map is in.
    EXPECT_TRUE(isCentred("svg_MID") && game.sees("sub") && !game.sees("add") && !game.sees("count_down"));
    // The same rule applies when zoomed in, where a tap would select a land: a drag must not open
    // the land's panel.
    game.drag("content_group", {80, 0}, 300);
    EXPECT_FALSE(game.sees("infomation"));

    // A row of the search window selects its land, even if the last touch on the map was a drag.
    selectLand(game, BrakmoorHall);
    EXPECT_TRUE(isCentred("svg_BRAKMOOR_HALL") && !game.sees("world_map_search") && !game.sees("search_HL"));
    // The highlight on the search button goes away after the first use. That is stored as a bit in
    // the role's flags at the hall, so the test looks there as well as on the screen.
    EXPECT_TRUE(game.role().profile.role_flags2 & RoleFlags2Manager::SHOW_LAND_WAR_SEARCH_TIPS);
    // The expected name comes from the client's land record, and both tabs of the panel, the one
    // about the land and the one about its leader, must agree with it.
    const std::string owner = landWar().getLandInfoByID(BrakmoorHall)->land_xmo->army_name;
    EXPECT_EQ(game.text("about_land/leader_value"), owner);
    EXPECT_EQ(game.text("tank_group_value"), "TIER III·TIER IV");
    game.press("button2");
    EXPECT_EQ(game.text("about_leader/leader_value"), owner);
    EXPECT_EQ(game.text("land_name_text"), "Large land");

    game.pressAt({512, 634});
    EXPECT_TRUE(isCentred("svg_BRAKMOOR_HALL") && game.text("infomation/name_text") == "Brakmoor Hall")
        << "a tap beside the button must not select a land";
    EXPECT_EQ(game.text("auction/text"), "BID (0/4)");
    game.press("auction");
    game.press("addButton");
    EXPECT_EQ(bid(), "4010");
    EXPECT_TRUE(game.sees("infomation") && isCentred("svg_BRAKMOOR_HALL"))
        << "taps on the pop-up must not select a land";
    // 4500 is more than the 4100 of military glory, so the confirm button opens a second dialog
    // about the use of active glory. Closing that dialog must lead back to the first one with the
    // typed bid intact.
    typeBid(game, "4500");
    game.press("confirmButton");
    game.press("world_map_land_conver/close");
    game.see("world_map_land_sale");
    EXPECT_EQ(bid(), "4500");
    game.press("confirmButton");
    game.press("world_map_land_conver/confirmButton");
    game.see("TW_MAP_BTN_BTM_5");
    EXPECT_FALSE(enabled("auction"));
    // Exactly one request is expected although the bid was confirmed twice in the first dialog,
    // because the second dialog was closed the first time.
    const auto bids = game.requestsOf<XMO_Land_War_Auction>();
    ASSERT_EQ(bids.size(), 1u);
    // The price is the whole bid. The last number is the part of it that active glory pays: 4500 -
    // 4100 = 400.
    EXPECT_EQ(std::tuple(bids[0]->land_id, bids[0]->price, bids[0]->use_activity_military_glory),
              std::tuple(BrakmoorHall, 4500u, 400u));
    EXPECT_EQ(corps().info->activity_military_glory, 500u);

    // Any one of the three views counts as a selection, so a false result means that the panel,
    // the bid button and the information window have all gone.
    const auto isChosen = [&] {
        return game.sees("infomation") || game.sees("auction") || game.sees("world_map_infomation");
    };
    // A press on the selected land clears the selection, and zooming out and in again must not
    // bring it back. Only another press on the land does.
    game.press("svg_BRAKMOOR_HALL");
    EXPECT_FALSE(isChosen());
    game.press("svg_BRAKMOOR_HALL");
    game.press("sub");
    game.press("add");
    EXPECT_FALSE(isChosen());
    game.press("svg_BRAKMOOR_HALL");
    EXPECT_TRUE(isChosen());
    // Clears the selection once more, so that the place recorded next belongs to a map without a
    // chosen land.
    game.press("svg_BRAKMOOR_HALL");

    // The map must look the same after a visit to the rankings.
    const glm::dvec2 place = mapPlace();
    game.press("button_rank");
    game.settle();
    // The rankings must take away the map together with its buttons, not just cover it.
    EXPECT_FALSE(game.sees("world_map") || game.sees("button_battle") || game.sees("search"));
    game.press("button_map");
    // Compared without a tolerance, since the map must be put back at exactly the same place.
    EXPECT_EQ(mapPlace(), place);
    EXPECT_FALSE(game.sees("land_war_rank"));

    game.press("button_desc");
    game.see("~S1 is this season's name");
    for (const auto& [page, words] : {std::pair("process", "up to 10 members"),
                                      {"auction", "Large lands: TIER III,TIER IV"},
                                      {"rule", "your legion 20 victory points"},
                                      {"stage", "in【4 vs 4】battles"},
                                      {"reward", "your legion needs 500"},
                                      {"card", "Highland: "}}) {
        game.press(std::string("buttonlayer/") + page);
        EXPECT_TRUE(game.sees(std::string("~") + words)) << page;
        // A page must not show a raw "#{" in any of its texts.
        EXPECT_FALSE(game.sees("~#{"));
        const UIView& content = *Hands::view("pages/content");
        EXPECT_EQ(content.y(), 0) << page;
        // Leaves the page scrolled. The check that the content is at 0 would prove little if no
        // page had been moved before the next one opens.
        game.drag(std::string("page_") + page, {0, -120}, 300);
    }
    // This page was opened and scrolled in the loop, so it also shows that a page doesn't come
    // back at its old scroll position.
    game.press("buttonlayer/stage");
    EXPECT_EQ(Hands::view("pages/content")->y(), 0) << "the page must begin at its top";
    lobby().backUI();
    game.see("svg_MID");
    game.press("button_battle");
    game.see("BENTER_BTN_GOEW");
}

// The panel stays open while the stage changes, and must take over the new owner without another
// selection.
TEST(WorldMap, ShowsTheNewOwnersOnceAStageHasEnded) {
    Game game({.prepare = [](Game& game) { hall::startLandWar(game.hall(), KNOCKOUT, 1); }});
    openWorldMap(game);
    selectLand(game, FreeLand);
    EXPECT_EQ(game.text("leader_value"), LTString("TW_MAP_DETAILEDINFO_NONE"));
    const uint32_t legion = legionOf(game).army_id;
    // Writes the owner straight into the hall's saved record and sends nothing. The client can
    // therefore learn of it only by asking for the lands again when the next stage begins.
    findBy(game.hall().savedRecord<WarState>().lands, &WarLand::land_id, FreeLand)->owner = legion;
    reachStage(game, FINAL);
    game.settle();
    EXPECT_EQ(game.text("leader_value"), legionOf(game).army_name);
}

// If the client tried to update a zone that has no next stage, it would send a request every five seconds,
// and each answer would interrupt the player with a waiting sign.
TEST(WorldMap, SendsNoRequestsWhileAZoneHasNoNextStage) {
    Game game({.prepare = atAuction});
    // The hall passes what it is about to send to this function. A null result leaves the message
    // as it is, any other result is sent in its place.
    game.hall().distort = [](const XMO_Interface& told) -> Ref<XMO_Interface> {
        const auto* stages = dynamic_cast<const XMO_Land_War_Stages*>(&told);
        if (!stages) return nullptr;
        const auto record = make<XMO_Land_War_Stages>(*stages);
        // Copying the record copies only references to its stages. The last stage needs a copy of
        // its own, or the next line would change the hall's data as well.
        record->stages.back() = make<XMO_Land_War_Stage>(*record->stages.back());
        record->stages.back()->next_stage_start_time = 0;
        return record;
    };
    // Fetches the changed record before the map opens, so that the map starts with a zone that has
    // no next stage.
    landWar().getStage();
    openWorldMap(game);
    // Drops the requests made while the page opened. Only those of the following 20 seconds count.
    game.requests.clear();
    game.wait(20'000);
    // Shows that the client was still asking for the stages in that time. Without this, the check
    // for land requests would also pass if nothing ran at all.
    EXPECT_GT(game.requestsOf<XMO_Land_War_Stage_Request>().size(), 2u);
    EXPECT_TRUE(game.requestsOf<XMO_Land_Infos_Request>().empty());
}

// One finger holds the bid button while another zooms out. When the first is lifted, the button
// has lost its land, and no dialog may open.
TEST(WorldMap, ASecondFingerThatZoomsOutLeavesNothingToBidFor) {
    Game game({.device = DeviceKind::Android, .width = 1480, .height = 800, .prepare = atAuction});
    openWorldMap(game);
    selectLand(game, BrakmoorHall);
    // Sends a single event for one finger and then lets the game run for 100 ms, so that the page
    // handles it before the next finger acts.
    const auto touch = [&](int finger, PointerEvent::Phase phase, glm::dvec2 at) {
        rt().stage->pointer({PointerEvent::Kind::Touch, phase, finger, at.x, at.y});
        game.wait(100);
    };
    // Both places are read before the first touch, because zooming out takes away the bid button
    // and the view could no longer be found afterwards.
    const glm::dvec2 bid = Hands::view("auction")->absCenterPos(), minus = Hands::view("sub")->absCenterPos();
    touch(0, PointerEvent::Phase::Down, bid);
    touch(1, PointerEvent::Phase::Down, minus);
    touch(1, PointerEvent::Phase::Up, minus);
    game.see("add");
    touch(0, PointerEvent::Phase::Up, bid);
    EXPECT_FALSE(game.sees("world_map_land_sale"));
}

// Checks the drawn shapes against the tables. The zoom comes first, since single lands are shown
// only on the zoomed-in map.
TEST(WorldMap, HasEveryLandOnceAndUnderItsOwnName) {
    Game game({.width = 1280, .height = 800});
    openWorldMap(game);
    game.press("add");
    const UIViews lands = Hands::view("content/land")->children(),
                  zones = Hands::view("content/zone")->children();
    ASSERT_EQ(lands.size(), LandTables::LAND_INFO().size());
    for (const auto& view : lands) {
        const auto& land = dynamic_cast<Land&>(*view);
        // Tests whether a land's centre point lies within a shape. It is used for lands and zones
        // alike, because both are sprites with a hit map.
        const auto hasTheName = [&](const Ref<UIView>& shape) {
            return dynamic_cast<SvgSprite&>(*shape).map().hit(land.centerPoint());
        };
        EXPECT_TRUE(hasTheName(view)) << land.name();
        // The point must hit one land only. A second hit would mean that two shapes overlap where
        // the name stands.
        EXPECT_EQ(std::ranges::count_if(lands, hasTheName), 1) << land.name();
        // Finds the zone by geometry, not by its id, so that the next comparison checks the
        // drawing against the table.
        const auto zone = std::ranges::find_if(zones, hasTheName);
        ASSERT_NE(zone, zones.end()) << land.name();
        EXPECT_EQ(int64_t{dynamic_cast<Zone&>(**zone).zone_info->zone_id}, land.land_info->land_db->zone_id)
            << land.name();
    }
}

// The window is opened once before the bid, so a list kept from that first visit would lack the
// new row.
TEST(WorldMap, TheSearchShowsABidThatWasMadeMeanwhile) {
    Game game({.prepare = atAuction});
    openWorldMap(game);
    selectLand(game, BrakmoorHall);
    game.press("search");
    game.press("type3");
    const size_t before = rows().size();
    game.press("world_map_search/close");
    game.press("auction");
    game.press("confirmButton");
    game.settle();
    // The list isn't chosen again here. The comparison relies on the window coming back with type3
    // still selected.
    game.press("search");
    EXPECT_EQ(rows().size(), before + 1);
}

TEST(WorldMap, SearchesWithTheLegionsOwnLandsLast) {
    Game game({.prepare = warAt<KNOCKOUT>});
    openWorldMap(game);
    game.press("search");
    // The window starts at the first level, so there is nothing to the left. After level2, one
    // press on right_button leads to the last level, shown as "3 / 3" below.
    EXPECT_FALSE(enabled("left_button"));
    game.press("type3");
    EXPECT_EQ(rows(), std::vector<std::string>{"1. Gullstone"});
    game.press("level2");
    game.see("TW_MAP_SEARCH_LEGION_NONE");
    game.press("type4");
    game.see("TW_MAP_SEARCH_PLAYER_NONE");

    // Changes only the client's copy of the land, which is what the window sorts. Nothing is sent
    // to the hall.
    const auto attack = [](uint32_t id, uint32_t attacks) {
        landWar().getLandInfoByID(id)->land_xmo->attack_number = attacks;
    };
    // One land gets 3 attacks, one gets 0 and the rest get 1, so the first and last places are
    // certain and the six between them are ties.
    for (const uint32_t id : {206, 208, 213, 216, 218, 223, 226, 228})
        attack(id, id == 216 ? 3 : id == 228 ? 0 : 1);
    attack(RedKiln, 0);
    game.press("right_button");
    game.press("type1");
    // Joins rows 1, 2, 8 and 9 into one string. at() throws if there are fewer than nine rows.
    const auto some = [] { return rows().at(0) + rows().at(1) + rows().at(7) + rows().at(8); };
    // Sorted by rising attacks: Drum Fell has 0 and Ironworks 3. Red Kiln also has 0, but comes
    // last because it is the legion's own.
    EXPECT_EQ(some(), "1. Drum Fell2. Stonecross8. Ironworks9. Red Kiln");
    game.press("type2");
    // The order turns round, yet Stonecross stays second as the first of the ties, and Red Kiln
    // stays last. The second list is thus not just the first one reversed.
    EXPECT_EQ(some(), "1. Ironworks2. Stonecross8. Drum Fell9. Red Kiln");
    EXPECT_EQ(game.text("world_map_search/rank"), "3 / 3");

    // When the map is zoomed out, a press on a row of the search window zooms in and updates the page's
    // buttons.
    game.press("sub");
    game.press("1. Ironworks");
    EXPECT_TRUE(isCentred("svg_IRONWORKS") && game.sees("sub"));
    EXPECT_EQ(game.text("match_value"), "3/3");
    EXPECT_EQ(game.text("auction/text"), "BID ");
    // In this stage the button shows no count of bids and can't be pressed.
    EXPECT_FALSE(enabled("auction"));
}

// Follows the tab about the leader through a refusal, an empty answer and a land without an owner,
// and ends with a promotion while the page is open.
TEST(WorldMap, ShowsAPlainMemberTheOwnersAndNoWayToBid) {
    Game game({.prepare = [](Game& game) {
        atAuction(game);
        hall::Legions::memberOf(legionOf(game), game.role().id())->access = num(ARMY_ACCESS::MEMBER);
    }});
    openWorldMap(game);
    selectLand(game, OwnLand);
    EXPECT_FALSE(game.sees("auction") || game.sees("bottomButton/dock"));
    // Refuses one request only. The panel must then show its tip, and the next selection asks
    // again and succeeds with the same tab still open.
    game.hall().fault<XMO_Land_War_Get_Army_Detail>(Fault::Refuse, 1,
                                                    hall::Refusal("SERVER_ERROR_ARMY_NOT_EXIST"));
    game.press("button2");
    dismiss(game, "SERVER_ERROR_ARMY_NOT_EXIST");
    EXPECT_TRUE(game.sees("tip_text") && !game.sees("about_leader"));
    selectLand(game, RedKiln);
    game.see("about_leader");
    EXPECT_FALSE(game.sees("tip_text"));

    // If a legion has not fought for lands of this size yet, the panel must show zeros, not the numbers of
    // the legion that was shown before.
    ASSERT_NE(game.text("war_num_value"), "0");
    game.hall().on<XMO_Land_War_Get_Army_Detail>(
        [](hall::Role& role, const auto&) { role.send(XMO_Land_War_Army_Detail{}); });
    selectLand(game, OwnLand);
    EXPECT_EQ(game.text("war_num_value") + " " + game.text("win_rate_value"), "0 0%");
    selectLand(game, FreeLand);
    // Without an owner there is no leader to describe, so the panel must fall back to the tab
    // about the land and hide the button for the other one.
    EXPECT_TRUE(game.sees("no_leader_text") && game.sees("about_land") && !game.sees("button2"));
    EXPECT_EQ(game.text("about_land/leader_value"), "None");

    auto& legions = game.hall().part<hall::Legions>();
    hall::Role& founder = *legions.rolesOf(legionOf(game)).front();
    // The promotion has to come from somebody with the rank for it, so another member is made
    // founder directly in the hall's data first.
    hall::Legions::memberOf(legionOf(game), founder.id())->access = num(ARMY_ACCESS::FOUNDER);
    legions.setAccess(founder, game.role(), num(ARMY_ACCESS::AUCTIONEER));
    // The button must appear for the land that is already selected, without another press on it.
    game.see("auction");
}

TEST(WorldMap, KeepsABidWithinWhatTheLandAsksAndTheLegionHas) {
    Game game({.prepare = atAuction});
    openWorldMap(game);
    selectLand(game, RedKiln);
    game.press("auction");
    game.see("world_map_land_sale");
    EXPECT_FALSE(enabled("subButton") || enabled("auction"));
    // A step down from 5 must stop at 0, not below it. Confirming 0 is then refused with a
    // message, and the field goes back to the lowest bid of 1500.
    typeBid(game, "5");
    game.press("subButton");
    EXPECT_TRUE(bid() == "0" && !enabled("subButton"));
    game.press("confirmButton");
    dismiss(game, "TW_TIPS_AUCTION_4");
    EXPECT_EQ(bid(), "1500");
    // The letter is dropped and the number ends at 999999, the highest bid that the field takes,
    // so there is no further step up.
    typeBid(game, "99999999999x");
    EXPECT_TRUE(bid() == "999999" && !enabled("addButton"));
    // The bid is too high. A message says so, and behind it, the bid is reset to the lowest one. If the
    // player continues to tap at the same place, he must not confirm this new bid, which he hasn't seen.
    const glm::dvec2 confirm = Hands::view("confirmButton")->absCenterPos();
    // Presses a fixed place, not the button's sign, because a player's finger hits whatever lies
    // there, be it the button or the message over it.
    game.pressAt(confirm);
    game.see("TW_MAP_SUFFICIENT_LF");
    game.wait(1000);
    // Six quick taps at most, so the loop ends even if the message stays. The pause of 470 ms
    // keeps them at a player's pace.
    for (int tap = 0; tap < 6 && game.sees("TW_MAP_SUFFICIENT_LF"); ++tap)
        game.pressAt(confirm), game.wait(470);
    game.waitUntilGone("TW_MAP_SUFFICIENT_LF");
    // One more tap after the message has gone is the risky one, since it hits the confirm button
    // with the new bid behind it.
    game.pressAt(confirm);
    game.settle();
    EXPECT_TRUE(game.requestsOf<XMO_Land_War_Auction>().empty());

    game.hall().fault<XMO_Land_War_Auction>(Fault::Refuse, 1, hall::Refusal("SERVER_ERROR_LAND_WAR_STAGE"));
    // Equal to the military glory, so no active glory is needed and the second dialog doesn't come
    // up.
    typeBid(game, "4100");
    game.press("confirmButton");
    dismiss(game, "SERVER_ERROR_LAND_WAR_STAGE");
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Auction>().at(0)->use_activity_military_glory, 0u);
    game.press("world_map_land_sale/close");
    EXPECT_TRUE(enabled("auction"));

    // The dialog for bids must open even if the hall hasn't sent this land yet.
    const auto land = landWar().getLandInfoByID(RedKiln);
    // Simulates a land that the client knows only from its table. With no record there is no
    // lowest bid, and the field starts at 0.
    land->land_xmo = nullptr;
    game.press("auction");
    game.see("world_map_land_sale");
    EXPECT_EQ(bid(), "0");
    game.press("world_map_land_sale/close");
    // This dialog uses active glory for the part of a bid that the legion's military glory doesn't cover.
    // Here, military glory covers the whole bid.
    openDialog<WorldMapLandConverUI>(land, 2000);
    game.press("confirmButton");
    game.see("TW_MAP_BTN_BTM_5");
    // Index 1, because the refused bid above was recorded as a request too.
    EXPECT_EQ(game.requestsOf<XMO_Land_War_Auction>().at(1)->use_activity_military_glory, 0u);
}

// The player goes back while the map is still loading. Whatever waits for the map must end with
// the page, or the lobby would stay blocked.
TEST(WorldMap, LeavesNoWaitingSignWhenItsPageHasGone) {
    Game game;
    lobby().enterLandWarUI(num(LAND_WAR_UI_TYPE::RANK));
    game.settle();
    ASSERT_FALSE(LandWarUI::instance()->mapView() || game.sees("button_battle"));
    // Calls the button's handler directly. A press through the game would let time pass, and the
    // map might be built before the next line checks that it isn't.
    dynamic_cast<UIButton2D&>(*Hands::view("button_map")).onButtonClicked();
    ASSERT_FALSE(LandWarUI::instance()->mapView()->isBuilt());
    lobby().backUI();
    game.settle();
    EXPECT_FALSE(LandWarUI::instance());
    openWorldMap(game);
}

// Runs the same visit twice, first with a record without stages, then with a zone the client
// doesn't know and seven states of the season.
TEST(WorldMap, AcceptsAStageRecordWithoutZonesOrWithUnknownOnes) {
    Game game;
    XMO_Land_War_Stages record;
    record.season_end_time = 1000;
    const auto visit = [&] {
        // The inner function keeps a copy of the record as it is at the time of the visit. Later
        // changes to the record reach the hall only with the next visit.
        game.hall().on<XMO_Land_War_Stage_Request>(
            [record](hall::Role& role, const auto&) { role.send(record); });
        landWar().getStage();
        game.settle();
        openWorldMap(game);
        EXPECT_EQ(game.text("zone_MID/name"), "Moorland");
        EXPECT_EQ(game.sees("state_pannel"), !record.stages.empty());
        game.press("button_desc");
        game.see("TW_SCHEDULE_TITLE_1");
    };
    visit();
    // Two steps back, from the rules to the map and then out of it, so that the second visit opens
    // the page anew.
    game.press("top/back_button");
    game.see("svg_MID");
    game.press("top/back_button");
    hall::append(record.stages, 9, WAIT, 500, WAIT, 500);
    for (uint32_t state = 1; state <= 7; ++state)
        hall::append(record.season_states, state).state_time = "a day";
    visit();
    EXPECT_NE(game.text("pages").find("Stage 6 lasts a day."), std::string::npos);
}

// The player does nothing: with auto_auction set, the hall bids for the legion, which then has one
// battle and 500 less military glory.
TEST(WorldMap, ALegionMayLeaveItsBidToTheHall) {
    Game game({.prepare = [](Game& game) { legionOf(game).auto_auction = 1; }});
    const uint32_t before = corps().info->military_glory;
    reachStage(game, KNOCKOUT);
    EXPECT_EQ(landWar().battleInfo().size(), 1u);
    EXPECT_EQ(corps().info->military_glory, before - 500);
}

// The places are fixed points on the plates around the map. A tap that went through would zoom in
// or change the selected land.
TEST(WorldMap, TapsOnItsPlatesDoNotReachTheMap) {
    Game game({.prepare = warAt<KNOCKOUT>});
    openWorldMap(game);
    for (const glm::dvec2 countdown : {glm::dvec2{512, 101}, {900, 100}}) game.pressAt(countdown);
    game.settle();
    EXPECT_FALSE(game.sees("sub")) << "a tap on the plates must not zoom in";
    selectLand(game, BrakmoorHall);
    const std::string selected = game.text("infomation/name_text");
    for (const glm::dvec2 plate :
         {glm::dvec2{900, 100}, {681, 400}, {850, 581}, {155, 150}, {155, 600}, {80, 507}}) {
        game.pressAt(plate);
        game.settle();
        EXPECT_EQ(game.text("infomation/name_text"), selected) << plate.x << ", " << plate.y;
    }
}

}  // namespace
