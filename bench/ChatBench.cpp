#include "bench/Bench.h"
#include "net/SessionManager.h"
#include "net/messages/ChatMessages.h"
#include "screens/kit/Kit.h"
#include "tests/fixture/ChatWays.h"
#include "ui/core/UIWindow.h"

namespace {

// Should take less than 3 ms. Baseline: two frames of the chat in which no line arrives.
const Bench line("a line arriving in a full chat feed", [](const Compare& compare) {
    Game game({.prepare = withoutSmallTalk});
    openChat(game, "globle");
    const auto frame = [] {
        uiWindow().update(1);  // long enough for the feed to check for new lines
        views().freeRemovedViews();
    };
    uint32_t id = 100'000;
    const auto arrive = [&] {
        const auto message = make<XMO_Chat_Message>();
        message->msg_id = ++id;
        message->msg_type = 1;
        message->sender_id = 1 + id % 7;
        message->sender_nickname = "Moorhen";
        message->sender_nationality = "de";
        message->sender_rank = 5;
        message->msg_time_stamp = game.hall().now();
        message->msg_matter =
            "Who is up for round " + std::to_string(id) + " in the salt marsh? I bring the big gun.";
        Connection& hall = sessions().gamehallSession;
        hall.signalMessageArrival.execute(hall, message);
        frame(), frame();
    };
    for (int i = 0; i < 60; ++i) arrive();
    game.see("~round " + std::to_string(id));
    game.settle();
    compare([&] { frame(), frame(); }, arrive);
});

}  // namespace
