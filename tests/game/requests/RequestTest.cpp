#include <gtest/gtest.h>

#include "game/requests/GameDataManager.h"
#include "net/messages/PlayerMessages.h"
#include "tests/Game.h"
#include "ui/core/UIViewManager.h"

namespace {

using Fault = hall::Hall::Fault;

struct SIGN : ops::Op<XMO_Sign_Info_Change, XMO_Sign_Info_Change_Succeed, XMO_Sign_Info_Change_Failed> {
    bool isQuiet(const std::string& key) const override { return key == "SERVER_ERROR_NOT_ENOUGH"; }
};

struct Requests : testing::Test, Tracked {
    Game game{{}};
    std::string told;

    Callback<> note(const char* what) {
        return {this, [this, what] { told += what; }};
    }
    Ref<Request> ask(const char* succeeded, const char* failed = "!") {
        return GameDataManager::requestData<SIGN>({}, note(succeeded), note(failed));
    }
};

TEST_F(Requests, OfOneTypeShareTheOneInFlightWhichIsIdleInItsCallbacks) {
    ask("a");
    GameDataManager::whenAnswered<SIGN>(note("b"));
    GameDataManager::requestData<SIGN>({}, {this, [this] { ask("c"); }});
    game.settle();
    EXPECT_EQ(told, "abc");
    EXPECT_EQ(game.heard<XMO_Sign_Info_Change>().size(), 2u);

    GameDataManager::whenAnswered<SIGN>(note("d"));
    EXPECT_EQ(told, "abcd");
}

TEST_F(Requests, ShowARefusalUnlessItIsQuietAndReleaseTheWaitingSignEitherWay) {
    game.hall().fault<XMO_Sign_Info_Change>(Fault::Refuse, 1, hall::Refusal("SERVER_ERROR_NOT_ENOUGH"));
    ask("a")->behindWaiting();
    game.settle();
    EXPECT_FALSE(UIViewManager::instance()->haveDialog());

    game.hall().fault<XMO_Sign_Info_Change>(Fault::Refuse);
    ask("a")->behindWaiting();
    ask("b")->behindWaiting();
    game.see("SERVER_ERROR_REFUSED");
    game.settle();
    EXPECT_EQ(told, "!!!");
}

TEST_F(Requests, ThatAreCancelledStillTakeTheirOwnReply) {
    game.hall().fault<XMO_Sign_Info_Change>(Fault::Refuse);
    ops::send<SIGN>({}, note("a"), note("!"))->cancelAll();
    ops::send<SIGN>({}, note("b"), note("!"));
    game.settle();
    EXPECT_EQ(told, "b");
}

}  // namespace
