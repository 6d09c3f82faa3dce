/*
 * Checks how requests are merged, refused, cancelled and timed out. The tests start requests
 * through GameDataManager::requestData, use faults to change how the hall treats the coming
 * messages of a type, and then compare the order in which the callbacks ran with the number of
 * messages that were really sent. Their fixture supplies the game and a string that collects the
 * callbacks' marks.
 */
#include <gtest/gtest.h>

#include "data/RewardCodes.h"
#include "game/player/PlayerProfile.h"
#include "game/player/PlayerRequests.h"
#include "game/requests/Request.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/PlayerMessages.h"
#include "tests/Game.h"
#include "ui/core/UIViewManager.h"

namespace {

using Fault = hall::Hall::Fault;

struct SIGN : ops::Op<XMO_Sign_Info_Change, XMO_Sign_Info_Change_Succeed, XMO_Sign_Info_Change_Failed> {
    bool hidesRefusal(const std::string& key) const override { return key == "SERVER_ERROR_NOT_ENOUGH"; }
};

// Gives up after 1,000 ms, so that a test can pass the limit quickly, and uses the same messages
// as the usual state request.
struct PATIENT : ops::BackgroundOp<XMO_State_Get_Data, XMO_State_Data> {
    int64_t timeoutMs() const override { return 1000; }
};

struct Requests : testing::Test, Tracked {
    Game game{{}};
    std::string told;

    Callback<> note(const char* what) {
        return {this, [this, what] { told += what; }};
    }
    void ask(const char* succeeded) { GameDataManager::requestData<SIGN>({}, note(succeeded), note("!")); }
};

TEST_F(Requests, OfOneKindAreSentOnceUntilTheReplyHasArrived) {
    ask("a");
    ask("b");
    // By the time a callback runs, its request must no longer count as pending, or "?" would be
    // added. So three callers share the first message, and "c" needs the second.
    GameDataManager::requestData<SIGN>({}, {this, [this] { ask(ops::pending<SIGN>() ? "?" : "c"); }});
    game.settle();
    EXPECT_EQ(told, "abc");
    EXPECT_EQ(game.requestsOf<XMO_Sign_Info_Change>().size(), 2u);
}

TEST_F(Requests, WithDifferentArgumentsGetTheirOwnReplies) {
    hall::Role& other = game.hall().create(hall::Role::Veteran);
    other.profile.nickname = "Somebody else";
    const std::string own = game.role().profile.nickname;
    std::vector<std::string> shown;
    const auto ask = [&](uint32_t role_id) {
        GameDataManager::requestData<ops::STATE_REQUEST_TYPE>(
            {.role_id = role_id},
            {this, [&](const XMO_State_Data& state) { shown.push_back(state.nickname); }});
    };
    for (const uint32_t role_id : {game.role().id(), other.id(), game.role().id()}) ask(role_id);
    game.settle();
    // The third question equals the first, which is still on its way, so it shares that reply and
    // is answered before the second one.
    EXPECT_EQ(shown, (std::vector<std::string>{own, own, other.profile.nickname}));
    EXPECT_EQ(game.requestsOf<XMO_State_Get_Data>().size(), 2u);
}

TEST_F(Requests, ShowARefusalUnlessItIsQuietAndReleaseTheWaitingSignEitherWay) {
    game.hall().fault<XMO_Sign_Info_Change>(Fault::Refuse, 1, hall::Refusal("SERVER_ERROR_NOT_ENOUGH"));
    ask("a");
    EXPECT_TRUE(views().haveWaitingView());
    game.settle();
    EXPECT_FALSE(views().haveDialog());

    game.hall().fault<XMO_Sign_Info_Change>(Fault::Refuse);
    ask("a");
    ask("b");
    game.see("SERVER_ERROR_REFUSED");
    game.settle();
    // The hidden refusal adds the first mark, and the two merged requests add one each: hiding the
    // dialog doesn't spare the caller his failure callback.
    EXPECT_EQ(told, "!!!");
}

TEST_F(Requests, ThatLackMoneyShowADialogUnlessTheCallerHandlesIt) {
    game.role().profile.money = 0;
    game.role().change(REWARD_TYPE::FUEL, 0, -7);
    GameDataManager::requestData<ops::ENERGY_BUY_TYPE>({}, {}, note("!"));
    game.settle();
    EXPECT_FALSE(views().haveDialog());
    GameDataManager::requestData<ops::ENERGY_BUY_TYPE>();
    game.see(ops::NOT_ENOUGH_OF_MONEY);
    EXPECT_EQ(told, "!");
}

TEST_F(Requests, WithoutAReplyEndTheConnectionAndTheNextProfileShowsTheirEffect) {
    game.role().change(REWARD_TYPE::FUEL, 0, -7);
    game.hall().distort = [lost = false](const XMO_Interface& reply) mutable -> Ref<XMO_Interface> {
        // Null lets a reply pass unchanged. The first confirmation is turned into a ping, so the
        // hall has sold the energy while the client never hears of it.
        if (lost || !dynamic_cast<const XMO_Energy_Buy_Succeed*>(&reply)) return nullptr;
        lost = true;
        return make<XMO_Ping>();
    };
    GameDataManager::requestData<ops::ENERGY_BUY_TYPE>({}, note("paid"), note("!"));
    game.wait(Request::WAIT_MS - 500);
    EXPECT_FALSE(game.sees("NETWORK_ERROR_CONNECTION_TIMEOUT"));
    game.see("NETWORK_ERROR_CONNECTION_TIMEOUT");
    game.press("dialog/yes");
    game.awaitState(StateType::ExhibitionState);
    EXPECT_EQ(me().diamonds(), game.role().profile.money);
    EXPECT_EQ(told, "");
}

TEST_F(Requests, ThatChangeThePlayersGoodsCallBackOnlyTheFirstCaller) {
    game.role().change(REWARD_TYPE::FUEL, 0, -7);
    for (const char* who : {"a", "b"})
        GameDataManager::requestData<ops::ENERGY_BUY_TYPE>({}, note(who), note("!"));
    game.settle();
    EXPECT_EQ(told, "a");
}

TEST_F(Requests, ThatAreCancelledStillConsumeTheirReply) {
    game.hall().fault<XMO_Sign_Info_Change>(Fault::Refuse);
    Request::cancel(GameDataManager::requestData<SIGN>({}, note("a"), note("!")));
    // The refusal answers the cancelled request. If that one no longer waited for its reply, the
    // refusal would be taken for the answer to this one, and "!" would be added.
    ask("b");
    game.settle();
    EXPECT_EQ(told, "b");
}

TEST_F(Requests, AreNotGivenUpBecauseTheDeviceWasAsleep) {
    GameDataManager::requestData<PATIENT>({.role_id = game.role().id()}, note("a"), note("!"));
    ask("b");
    // One jump of the clock, far beyond PATIENT's 1,000 ms, stands for the sleep; it must not
    // count as waiting.
    game.runtime().clock.advance(60'000);
    game.settle();
    EXPECT_EQ(told, "ab");
    EXPECT_FALSE(views().haveDialog());
}

TEST_F(Requests, ThatTimeOutDoNotTakeTheReplyOfTheNextOne) {
    hall::Role& other = game.hall().create(hall::Role::Veteran);
    other.profile.nickname = "Somebody else";
    // Later than PATIENT's limit of 1,000 ms, so the old reply arrives after its request has been
    // given up. The faults mix late and missing replies, because the client can't tell beforehand
    // which it will be.
    game.hall().lateMs = 1500;
    for (const Fault fault : {Fault::Late, Fault::Silent, Fault::Silent, Fault::Late}) {
        game.hall().fault<XMO_State_Get_Data>(fault);
        std::string shown;
        const auto ask = [&](uint32_t role_id) {
            XMO_State_Get_Data question;
            question.role_id = role_id;
            GameDataManager::requestData<PATIENT>(
                question, {this, [&](const XMO_State_Data& state) { shown += state.nickname; }},
                {this, [&](const std::string& key) { shown += key; }});
        };
        ask(game.role().id());
        game.until([&] { return !shown.empty(); });
        ask(other.id());
        game.settle();
        EXPECT_EQ(shown, ops::TIMEOUT + other.profile.nickname);
    }
}

}  // namespace
