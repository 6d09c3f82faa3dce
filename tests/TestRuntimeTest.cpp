/*
 * Checks that the fake network delivers events in order and falls silent once the client closes,
 * and that fake HTTP answers wait for the event loop.
 */
#include "tests/TestRuntime.h"

#include <gtest/gtest.h>

namespace {

TEST(TestRuntime, DeliversDataBeforeTheCloseAndNothingAfterAnOwnClose) {
    TestRuntime runtime;
    std::string events;
    const auto socket = runtime.network.socket();
    const auto connect = [&](const char* host) {
        socket->connect(host, 1,
                        {[&] { events += "connected "; },
                         [&](Span bytes) {
                             events += std::string(view(bytes)) + " ";
                             if (view(bytes) == "stop") socket->close();
                         },
                         [&] { events += "closed "; }, [&](const std::string& error) { events += error; }});
    };
    runtime.network.onConnect = [](FakePeer& peer) {
        peer.onData = [&peer](Span bytes) {
            peer.send(bytes);
            peer.close();
        };
    };
    connect("echo");
    // The accept is only queued, so the socket is not connected yet and refuses the bytes.
    EXPECT_FALSE(socket->write(span("early")));
    runtime.loop.runFor(0);
    socket->write(span("ab"));
    socket->write(span("cd"));
    runtime.loop.runFor(0);
    EXPECT_EQ(events, "connected ");
    socket->flush();
    // A single run covers the whole chain: the bytes reach the peer, which posts its echo and then
    // its close.
    runtime.loop.runFor(0);
    EXPECT_EQ(events, "connected abcd closed ");

    events.clear();
    connect("other");
    runtime.network.peers.back()->send("stop");
    runtime.network.peers.back()->send("more");
    runtime.network.peers.back()->close();
    runtime.loop.runFor(0);
    // "more" and the peer's close were queued too, but the client closed its socket on "stop",
    // which drops them.
    EXPECT_EQ(events, "connected stop ");
}

TEST(TestRuntime, AnswersRequestsFromPagesOrByHand) {
    TestRuntime runtime;
    std::string answers;
    const auto ask = [&](const char* url) {
        return runtime.http.get(
            url, [&](const HttpAnswer& a) { answers += a.ok() ? std::string(view(a.body)) : a.error; });
    };
    runtime.http.pages["a"] = {.body = {'A'}, .status = 200};
    ask("a");
    // The page's answer is already on its way here, yet cancelling takes the request out of
    // `waiting`, so "A" comes once.
    runtime.http.cancel(ask("a"));
    ask("b");
    runtime.http.answer("b", {.error = "lost"});
    EXPECT_EQ(answers, "");
    runtime.loop.runFor(0);
    EXPECT_EQ(answers, "Alost");
}

}  // namespace
