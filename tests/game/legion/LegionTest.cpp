/*
 * Runs the client's side of a legion, which is corps() with its members, news and managers,
 * against the legions of a hall inside the test. The player's actions mostly go through ask(),
 * which sends a request and waits for the outcome, while the actions of others are made directly
 * on legions() or left to the bots. Most results are read from corps().legion_messages, a single
 * list that mixes chat lines, team items and calls for help. Where both sides keep the same facts,
 * such as the members, the client's copy is compared with the hall's.
 */
#include <gtest/gtest.h>

#include "data/StoreCodes.h"
#include "data/TechInfo.h"
#include "data/rows/LegionRows.h"
#include "data/rows/StoreRows.h"
#include "game/garage/TechManager.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/AssistManager.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/LegionIconManager.h"
#include "game/legion/LegionMedalManager.h"
#include "game/legion/LegionRequests.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/LegionTeamMessages.h"
#include "peers/hall/Chat.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Legions.h"
#include "tests/Game.h"

namespace {

using namespace ops;
using enum LEGION_MSG_TYPE;

struct Legion : testing::Test, Tracked {
    // Turns off the bots' small talk, which would otherwise add news of its own while a test
    // counts or orders them.
    Game game{{.prepare = [](Game& game) { game.hall().part<hall::Chat>().smallTalkMs = 0; }}};

    hall::Legions& legions() { return game.hall().part<hall::Legions>(); }
    // Looked up anew on each call, because the player changes legions during a test. He must be in
    // one.
    hall::Legion& own() { return legions().own(game.role()); }

    // No callbacks are passed, so a refusal is not reported here; a test has to look at the state
    // afterwards.
    template <class T>
    void ask(typename T::Sent::Fields question) {
        GameDataManager::requestData<T>(std::move(question));
        game.settle();
    }
    void quit() { ask<QUIT_ARMY_TYPE>({.army_id = Corps::id()}); }
    void join(uint32_t army_id) {
        ask<ARMY_VIEW_TYPE>({.army_id = army_id});
        ask<JOIN_ARMY_TYPE>({.army_id = army_id});
    }
    // Newer entries are further back in the list, so the search goes on after a match and keeps
    // the last one. Gives null if there is none.
    static Ref<XMO_LegionMsg> newest(LEGION_MSG_TYPE type) {
        Ref<XMO_LegionMsg> found;
        for (const auto& entry : corps().legion_messages) {
            if (entry.legionNews && entry.legionNews->msg_type == type) found = entry.legionNews;
        }
        return found;
    }
    static Ref<XMO_Army_Assist_Chat_Msg> assist(uint32_t type) {
        Ref<XMO_Army_Assist_Chat_Msg> found;
        for (const auto& entry : corps().legion_messages) {
            if (entry.legionAssistNews && entry.legionAssistNews->msg_type == type)
                found = entry.legionAssistNews;
        }
        return found;
    }
    // The members that the client has collected from the news must be those in the hall.
    void expectTheHallsMembers() {
        const auto roll = [](const Corps::Members& members) {
            // Sorted by role, so the order of the two lists doesn't matter. A multimap is needed
            // because a map would hide a member who is listed twice.
            std::multimap<uint32_t, uint32_t> access;
            for (const auto& member : members) access.emplace(member->role_id, member->access);
            return access;
        };
        EXPECT_EQ(roll(corps().members), roll(own().members));
        EXPECT_EQ(corps().info->total_member, own().total_member);
    }
};

TEST_F(Legion, ALateRefusalByAnotherLegionDoesNotEndTheNewApplication) {
    quit();
    const auto open = std::ranges::find_if(legions().all(), [](const auto& legion) {
        return legion->army_mode == 3 && legion->members.size() < legion->limit_member;
    });
    ASSERT_NE(open, legions().all().end());
    const uint32_t army_id = (*open)->army_id;
    ask<ARMY_VIEW_TYPE>({.army_id = army_id});
    std::string told;
    // Holds back the hall's answer to the application, so that the refusal below reaches the
    // client first.
    game.hall().fault<XMO_Army_Join>(hall::Hall::Fault::Late);
    GameDataManager::requestData<JOIN_ARMY_TYPE>({.army_id = army_id}, {this, [&] { told += "joined"; }},
                                                 {this, [&](const std::string& key) { told += key; }});
    XMO_Army_Join_Failed refusal;
    // Names a legion other than the one applied to, which is how the client can tell that the
    // refusal is not for this application.
    refusal.army_id = army_id + 1;
    refusal.failed_description = "SERVER_ERROR_ARMY_REJECTED";
    game.role().send(refusal);
    game.until([&] { return !told.empty(); });
    // Both callbacks add to the same text, so this also proves that the error callback has not
    // run.
    EXPECT_EQ(told, "joined");
    EXPECT_EQ(Corps::id(), army_id);
}

TEST_F(Legion, TheFounderAcceptsPromotesKicksHandsOverAndLeaves) {
    ASSERT_TRUE(Corps::isLegionFounder());
    EXPECT_TRUE(std::ranges::is_sorted(corps().members, Corps::sortMembers));
    const auto request = newest(REQUEST_JOIN);
    ask<ALLOW_JOIN_ARMY_TYPE>({.msg_id = request->msg_id});
    // Accepting a request turns its entry into the answer and keeps its id, instead of adding a
    // new line.
    EXPECT_EQ(newest(RESPONSED_JOIN)->msg_id, request->msg_id);
    expectTheHallsMembers();

    const auto newcomer = corps().member(request->sender_id);
    // The founder is the player himself and must not be kicked, so the next member is taken if he
    // is at index 3.
    const auto& kicked = *corps().members[corps().members[3]->access == ARMY_ACCESS::FOUNDER ? 4 : 3];
    ask<KCIK_MEMBER_TYPE>({.role_id = kicked.role_id, .role_account = kicked.role_account});
    // Founder must come last, since the player can give ranks only while he holds that one.
    // Handing it over leaves him as auctioneer.
    for (const ARMY_ACCESS access : {ARMY_ACCESS::AUCTIONEER, ARMY_ACCESS::FOUNDER})
        ask<SET_MEMBER_ACCESS_TYPE>({.role_id = newcomer->role_id,
                                     .role_account = newcomer->role_account,
                                     .access_value = num(access)});
    expectTheHallsMembers();
    EXPECT_TRUE(Corps::isLegionAuctioneer());

    quit();
    EXPECT_EQ(Corps::id(), 0u);
    EXPECT_TRUE(!corps().info && corps().members.empty() && corps().legion_messages.empty());
}

TEST_F(Legion, ANewLineFollowsATeamsItemThatHasJustChanged) {
    const uint32_t now = game.hall().now();
    XMO_LegionTeamMsg team;
    XMO_LegionMsg line;
    team.msg_id = 900'001;
    team.msg_type = Corps::MSG_TYPE_ELAMT_Invite;
    line.msg_type = num(CHITCHAT);
    const auto send = [&](auto& message, uint32_t after) {
        message.msg_time_stamp = now + after;
        game.role().send(message);
    };
    send(team, 10);
    line.msg_id = 900'002, send(line, 20);
    send(team, 30);
    line.msg_id = 900'003, send(line, 40);
    game.settle();
    std::vector<int32_t> last;
    for (const auto& entry : std::span(corps().legion_messages).last(3)) last.push_back(entry.getNewMsgID());
    EXPECT_EQ(last, (std::vector{900'002, 900'001, 900'003}));
}

TEST_F(Legion, IsFoundedWithBoughtPartsAndKeepsThemOverARestart) {
    quit();
    LegionIconManager& parts = *LegionIconManager::instance();
    // Part 111 costs no diamonds and doesn't expire, while part 127 costs diamonds and has a
    // limited life; the rest of the test depends on this difference.
    const auto forFund = parts.getIconInfo(111), timed = parts.getIconInfo(127);
    const uint32_t diamonds = me().diamonds();
    ask<LEGION_ICON_BUY>(LEGION_ICON_BUY::of({forFund, timed}));
    LegionColorManager::buyLegionColor(3);
    game.settle();
    EXPECT_TRUE(forFund->can_use && timed->can_use);
    // 60 is the price of the colour, bought separately from the parts.
    EXPECT_EQ(me().diamonds(), diamonds - timed->price_value - 60);

    XMO_Army_Icon badge = LegionIconManager::defaultBadge();
    badge.shape = 111;
    ask<ARMY_CREAT_TYPE>(ARMY_CREAT_TYPE::of("Test Tubes", badge, Army::MODE_CLOSE, 3));
    badge.background = 127;
    // The legion is founded closed and with the default background, so the values checked after
    // the restart show that this later change was kept as well.
    ask<SET_ARMY_MODE_TYPE>(SET_ARMY_MODE_TYPE::of(Army::MODE_PUBLIC, badge, 3));
    ask<CHANGE_ARMY_NOTICE>({.army_notice = "Mind the mines."});
    // Moves the hall to 30 seconds before the timed part expires. useful_life is in hours, and
    // from 1,194 hours on the milliseconds would no longer fit into 32 bits, hence the cast.
    game.hall().advance(int64_t{timed->info->useful_life} * 3'600'000 - 30'000);
    game.restart();
    game.settle();
    const ArmyInfo& info = *corps().info;
    EXPECT_EQ(std::tie(info.army_name, info.army_notice, info.army_mode, info.icon_info.background,
                       info.army_color->id),
              std::tuple("Test Tubes", "Mind the mines.", Army::MODE_PUBLIC, 127u, 3u));
    EXPECT_TRUE(Corps::isLegionFounder());

    // Fetches the manager and the part again, because the pointers from above date from before the
    // restart.
    EXPECT_TRUE(LegionIconManager::instance()->getIconInfo(127)->can_use);
    game.skip(30'000);
    EXPECT_FALSE(LegionIconManager::instance()->getIconInfo(127)->can_use);
    EXPECT_TRUE(LegionIconManager::instance()->getIconInfo(111)->can_use);
}

TEST_F(Legion, AnApplicantIsRefusedThenAcceptedAndAtLastKicked) {
    quit();
    Ref<XMO_Army_List> list;
    GameDataManager::requestData<ARMY_SEARCH_TYPE>(
        ARMY_SEARCH_TYPE::of("granite"), {&me(), [&](const Ref<XMO_Army_List>& reply) { list = reply; }});
    game.settle();
    const auto& found = list->armies;
    const auto choosy =
        std::ranges::find(found, Army::MODE_NEED_REQUEST, &XMO_Army_List_armies_info::army_mode);
    ASSERT_NE(choosy, found.end());

    // The first application has to be refused and the second one accepted, so the bots' answer is
    // switched between the two.
    legions().botsAccept = false;
    join((*choosy)->army_id);
    game.until([] { return newest(REFUSE_JOIN) != nullptr; });
    legions().botsAccept = true;
    join((*choosy)->army_id);
    // Applying doesn't make the player a member yet; he has no legion until a bot accepts him.
    EXPECT_EQ(Corps::id(), 0u);
    game.until([] { return !corps().members.empty(); });
    expectTheHallsMembers();

    int kicks = 0;
    corps().signalKickedOut.add(this, [&] { ++kicks; });
    // Must be looked up before the kick, since own() finds the legion through the player's
    // membership.
    hall::Role& founder = *legions().rolesOf(own())[0];
    legions().kick(founder, game.role());
    game.settle();
    EXPECT_EQ(kicks, 1);
    // Leaving clears the list, so the notice of the kick is the one entry in it.
    ASSERT_EQ(corps().legion_messages.size(), 1u);
    // In this notice the sender is the one who kicks and `oper_id` is the one who is kicked.
    EXPECT_EQ(std::tie(newest(KICK_OUT)->sender_id, newest(KICK_OUT)->oper_id),
              std::tuple(founder.id(), game.role().id()));
}

TEST_F(Legion, MembersGiveAndGetHelp) {
    const auto wish = assist(Corps::ASSIST_TYPE_TECH_PART);
    // Copied as plain numbers, because the entry in the list changes once the player has helped.
    const uint32_t tech = wish->blue_print_type, given = wish->loading_show_cur;
    // Gives the player one part of the wanted kind, so that he certainly has one to give away.
    // `parts` below already includes it.
    game.role().push({game.role().change(REWARD_TYPE::TECH_PART, tech, 1)});
    game.settle();
    const uint32_t parts = me().getTechPart(tech);
    const Amount fund = me().fund();
    AssistManager::AssistTechPart(wish->msg_Guid);
    AssistManager::AssistUpgrarde(assist(Corps::ASSIST_TYPE_UPGRADE)->msg_Guid);
    game.settle();
    EXPECT_EQ(assist(Corps::ASSIST_TYPE_TECH_PART)->loading_show_cur, given + 1);
    EXPECT_EQ(me().getTechPart(tech), parts - 1);
    EXPECT_GT(me().fund(), fund);

    // Asks until the client says that the limit is reached. The reply is awaited each time so that
    // the request is counted, and the assertion ends the loop if the limit never comes.
    for (int asked = 0; AssistManager::instance()->canRequestAssistTech(); ++asked) {
        ASSERT_LT(asked, 10);
        AssistManager::requestAssistTechPart(tech);
        game.settle();
    }
    EXPECT_GT(AssistManager::instance()->cd(), 0);
    // One part was given away above, so the stock is at `parts` - 1 until another member answers a
    // request.
    game.until([&] { return me().getTechPart(tech) >= parts; });

    // After cd(), the limit on requests starts anew, so the client must count them from 0 again.
    game.skip(AssistManager::instance()->cd() + 1000);
    EXPECT_EQ(AssistManager::instance()->curryRequestTechPart(), 0u);
    EXPECT_GT(AssistManager::instance()->cd(), 0);

    // Whenever another member helps with a research, its remaining time drops.
    constexpr uint32_t CriticalStrike = 1, Minute = 60'000;
    const auto left = [] { return techs().getThisTechnologyInfo(CriticalStrike)->leftTime(); };
    techs().upgradeTech(CriticalStrike, 4);
    game.settle();
    const int64_t before = left();
    AssistManager::requestAssistTechPartUpgrade(CriticalStrike);
    game.wait(3 * legions().answerMs);
    // The times are in milliseconds, so the drop must be more than 600,000, which sets real help
    // apart from a little time passing.
    EXPECT_LT(left(), before - 10 * Minute);
}

TEST_F(Legion, ItsNewsAreCappedOrderedAndNeverDoubled) {
    const auto request = newest(REQUEST_JOIN);
    const hall::Role& talker = *legions().rolesOf(own())[0];
    for (int i = 0; i < 60; ++i) legions().post(own(), CHITCHAT, talker, "chatter");
    // Has the same id as the request but another type, as when an officer has accepted it.
    XMO_LegionMsg accepted = *request;
    accepted.msg_type = num(RESPONSED_JOIN);
    game.role().send(accepted);
    // The first text doesn't begin with a number and must have no effect. The second sets the mode
    // to 1 and the shape to 111; it has no value for the pattern, which must then read as 0.
    legions().post(own(), MODE_CHANGED, talker, "x,1,1,1,1");
    legions().post(own(), MODE_CHANGED, talker, "1,3,111");
    game.settle();
    EXPECT_EQ(corps().messages.size(), 50u);
    // The request is still found, though `messages` no longer contains it.
    EXPECT_EQ(newest(RESPONSED_JOIN)->msg_id, request->msg_id);
    const ArmyInfo& info = *corps().info;
    EXPECT_EQ(std::tie(info.army_mode, info.icon_info.shape, info.icon_info.pattern),
              std::tuple(1u, 111u, 0u));

    XMO_LegionTeamMsg invitation;
    // An hour before now, so the invitation belongs in front of the chat lines that have just been
    // posted.
    invitation.msg_time_stamp = game.hall().now() - 3600;
    legions().post(own(), invitation);
    legions().post(own(), invitation);  // replaces the first invitation
    // Requests both lists although the client already has their entries, to see whether any of
    // them gets doubled.
    ops::post(XMO_LegionMsgList_Request());
    ops::post(XMO_Army_Assist_Chat_Msg_List_Req());
    game.settle();
    // 50 chat lines, two calls for help and one invitation.
    EXPECT_EQ(corps().legion_messages.size(), 50u + 2 + 1);
    EXPECT_EQ(corps().legion_messages.front().getNewMsgID(), invitation.msg_id);

    for (int i = 0; i < 100; ++i) legions().post(own(), CHITCHAT, talker, "chatter");
    corps().sendChatMessage("last word");
    game.settle();
    // This list has a limit of its own, 120, whereas `messages` is limited to 50. The oldest
    // entries are dropped, so the player's last line is still at the end.
    EXPECT_EQ(corps().legion_messages.size(), 120u);
    EXPECT_EQ(corps().legion_messages.back().legionNews->msg_matter, "last word");
}

TEST_F(Legion, ItsBotsTalkAskAndInviteAndTheClientKeepsUp) {
    game.hall().part<hall::Chat>().smallTalkMs = 100;
    // Counts the roles without a legion, whose army_id is 0. The same count must be lower later,
    // which shows that somebody has joined.
    const auto strangers =
        std::ranges::count(game.hall().roles(), 0u, [](auto* role) { return role->profile.army_id; });
    // Strangers can join an open legion without waiting for an officer's approval.
    own().army_mode = hall::Legions::Open;
    game.wait(15'000);
    // The talk has to stop before the comparison, or the hall could change again before the client
    // has caught up.
    game.hall().part<hall::Chat>().smallTalkMs = 0;
    game.settle();
    EXPECT_LT(std::ranges::count(game.hall().roles(), 0u, [](auto* role) { return role->profile.army_id; }),
              strangers);
    expectTheHallsMembers();
    EXPECT_EQ(std::ranges::count(corps().legion_messages, LegionNewsXMO::LEGION_ARENA_NEWS_TYPE,
                                 &LegionNewsXMO::getNewType),
              1);
}

TEST_F(Legion, TakesANewNameOnlyOnceItIsPaid) {
    const std::string before = corps().info->army_name;
    ask<LEGIONNAME_CHANGE_TYPE>({.legion_name = "Paid For"});
    EXPECT_EQ(corps().info->army_name, before);
    const auto good = GameTables::MERCHANDISE_INFO().find(&DB_MERCHANDISE_INFO::merchandise_type,
                                                          num(MERCHANDISE_TYPE::CHANGE_LEGION_NAME_TYPE));
    // Reports the payment to the hall directly, without going through the store. The request above
    // has merely noted the wanted name.
    game.hall().part<hall::Economy>().onPaid.tell(game.role(), *good);
    game.settle();
    EXPECT_EQ(corps().info->army_name, "Paid For");
    EXPECT_NE(newest(LEGION_NAME_CHANGED), nullptr);
}

TEST_F(Legion, HasAHistoryAndMedalsThatMove) {
    corps().getLegionTeamResult({});
    game.settle();
    // The number of old results is also the index of the next one, which is how the new result is
    // found below.
    const size_t fought = corps().legion_history_messages->msg_list.size();
    EXPECT_GT(fought, 5u);
    XMO_NewLegionTeamResultMsg result;
    result.armys = {make<XMO_NewLegionTeamResultMsgElement>()};
    legions().post(own(), result);
    game.settle();
    // at() throws if the result wasn't added. The element was sent as constructed, and the client
    // must have given it an icon.
    EXPECT_EQ(corps().legion_history_messages->msg_list.at(fought)->armys[0]->new_match_army_icon.size(), 1u);

    LegionMedalManager& medals = *LegionMedalManager::instance();
    const uint32_t type = num(LEGION_MEDAL_TYPE::TERRITORY), shown = medals.getReadMedalValue(type);
    const auto highest = LegionMedalManager::getLegionMedal(type).back();
    EXPECT_FALSE(LegionMedalManager::hasLegionMedalByMedalId(highest->id));
    // Adds the whole target of the highest medal, so it is reached however many points the legion
    // had before.
    legions().addMedalPoints(own(), LEGION_MEDAL_TYPE::TERRITORY, highest->medal_level_target);
    medals.sendGetLegionMedal({});
    game.settle();
    EXPECT_TRUE(LegionMedalManager::hasLegionMedalByMedalId(highest->id));
    EXPECT_EQ(Corps::getLegionMedals(type)->medal_target, shown + highest->medal_level_target);
    // The read value stays at the old amount when new points arrive, so the increase can still be
    // shown to the player.
    EXPECT_EQ(medals.getReadMedalValue(type), shown);
}

TEST(LegionNews, ReportWhatHappenedWhileThePlayerWasAway) {
    enum { Refused, KickedOut };
    for (const auto& [fate, type] : {std::pair(Refused, REFUSE_JOIN), {KickedOut, KICK_OUT}}) {
        // Declared before the game because `prepare` writes the name into it.
        std::string officer;
        Game game({.prepare = [&, fate = fate](Game& game) {
            hall::Legions& legions = game.hall().part<hall::Legions>();
            // The player must be out of his own legion before he can join or apply to another one.
            legions.leave(game.role());
            hall::Legion& other = *legions.find(3);
            hall::Role& founder = *game.hall().find(
                (*std::ranges::find(other.members, num(ARMY_ACCESS::FOUNDER), &hall::Member::access))
                    ->role_id);
            officer = founder.profile.nickname;
            // Keeps the bots from answering the application before the founder refuses it below.
            legions.botsAccept = false;
            if (fate == KickedOut) {
                legions.enrol(other, game.role());
                return legions.kick(founder, game.role());
            }
            legions.askToJoin(other, game.role());
            // The application is the last entry in the other legion's news, as long as nothing is
            // posted between these two calls.
            legions.settleRequest(founder, legions.newsOf(other).back()->msg_id, false);
        }});
        ASSERT_EQ(corps().legion_messages.size(), 1u);
        const XMO_LegionMsg& notice = *corps().legion_messages[0].legionNews;
        EXPECT_EQ(notice.msg_type, num(type));
        // The officer is the sender of a kick, but in a refusal he is the `oper`.
        EXPECT_EQ(fate == KickedOut ? notice.sender_nickname : notice.oper_nickname, officer);
    }
}

}  // namespace
